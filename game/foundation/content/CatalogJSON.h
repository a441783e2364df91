#pragma once
#include "engine/core/DateTime.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// How published content is recognised: 128 bits of its SHA-256, as text.
std::string ContentHash(std::string_view bytes);

struct CatalogueBundleItemJSON {
    std::string Hash;                    // of the bundle's bytes
    std::vector<std::string> AssetPaths; // in lower case, with their extensions
};

// What is published: every bundle by its name.
struct CatalogJSON {
    std::map<std::string, CatalogueBundleItemJSON> BundlesByAssetBundleName;

    static std::optional<CatalogJSON> Parse(std::string_view text); // none for what is no catalogue
    std::string ToText() const;
};

// The catalogue as it is kept from run to run.
struct CatalogCacheJSON {
    std::string Hash; // of the text that was downloaded
    DateTime Timestamp;
    CatalogJSON CatalogData;

    static CatalogCacheJSON Parse(std::string_view text); // throws for what can't be read
    std::string ToText() const;
};

}
