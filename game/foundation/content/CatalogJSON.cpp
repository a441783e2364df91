/*
 * Translates the catalogue of bundles, and its cached form, between JSON text and structs.
 * ReadCatalog and WriteCatalog handle the part both forms share, so a change to one needs the
 * matching change to the other. The two Parse functions differ in how they fail: the plain one
 * returns nothing, the cached one throws.
 */
#include "game/foundation/content/CatalogJSON.h"
#include "engine/core/Log.h"
#include "engine/storage/Digest.h"

#include <nlohmann/json.hpp>

namespace kivo {

using Json = nlohmann::ordered_json;

std::string ContentHash(std::string_view bytes) {
    // Cut before the conversion: 16 raw bytes become 32 hex digits.
    return ToHex(Sha256(bytes).substr(0, 16));
}

static CatalogJSON ReadCatalog(const Json& document) {
    CatalogJSON catalog;
    if (document.contains("Bundles"))
        for (const auto& [name, item] : document["Bundles"].items())
            catalog.BundlesByAssetBundleName[name] = {
                item.value("Hash", std::string()),
                item.contains("Assets") ? item["Assets"].get<std::vector<std::string>>() : std::vector<std::string>()};
    return catalog;
}

static Json WriteCatalog(const CatalogJSON& catalog) {
    Json bundles = Json::object();
    // The map hands out names in sorted order and the JSON type keeps that order, so equal
    // catalogues give equal text.
    for (const auto& [name, item] : catalog.BundlesByAssetBundleName)
        bundles[name] = {{"Hash", item.Hash}, {"Assets", item.AssetPaths}};
    return {{"Bundles", bundles}};
}

std::optional<CatalogJSON> CatalogJSON::Parse(std::string_view text) {
    try {
        const Json document = Json::parse(text);
        // Valid JSON such as a list is refused here; an object with fields of the wrong type
        // throws and ends below.
        return document.is_object() ? std::optional(ReadCatalog(document)) : std::nullopt;
    } catch (const Json::exception& problem) {
        Log::Warning(std::string("The catalogue of bundles can't be read: ") + problem.what());
        return std::nullopt;
    }
}

std::string CatalogJSON::ToText() const {
    return WriteCatalog(*this).dump(1);
}

CatalogCacheJSON CatalogCacheJSON::Parse(std::string_view text) {
    const Json stored = Json::parse(text);
    return {stored.at("Hash"), DateTime(stored.at("Timestamp").get<std::int64_t>(), DateKind::Utc),
            ReadCatalog(stored.at("CatalogData"))};
}

std::string CatalogCacheJSON::ToText() const {
    return Json{{"Hash", Hash}, {"Timestamp", Timestamp.Ticks()}, {"CatalogData", WriteCatalog(CatalogData)}}.dump();
}

}
