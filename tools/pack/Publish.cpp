/*
 * Reads the files below the bundles folder into memory, packs those of each folder into one bundle
 * and lists the bundles with their hashes in a catalog. A content file that can't be read
 * therefore stops the run before the target is touched. Bundles are written before the catalog
 * that names them, and old ones are removed last.
 */
#include "tools/pack/Publish.h"
#include "engine/core/Utf.h"
#include "engine/storage/Files.h"
#include "game/foundation/content/AssetBundle.h"
#include "game/foundation/content/CatalogJSON.h"

namespace kivo {

namespace fs = std::filesystem;

static std::string Read(const fs::path& file) {
    std::optional<std::string> bytes = ReadFile(file);
    if (!bytes)
        throw std::runtime_error("can't read " + file.string());
    return std::move(*bytes);
}

static void Write(const fs::path& file, std::string_view bytes) {
    if (!WriteFile(file, bytes))
        throw std::runtime_error("can't write " + file.string());
    // Adds to the rights the file has, so that a web server running as another user can read it.
    fs::permissions(file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
}

std::size_t PublishBundles(const fs::path& content, const std::string& bundlesPath, const fs::path& target) {
    const fs::path source = content / ToLower(bundlesPath, "en");      // folders of the content are in lower case
    // Sorted maps make the order of bundles and assets independent of the order in which the
    // directory is walked, so it can't change the hashes.
    std::map<std::string, std::map<std::string, std::string>> bundles; // bundle, then asset path: bytes
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const fs::path folder = entry.path().parent_path().lexically_relative(source);
        if (!entry.is_regular_file() || folder == ".")
            continue; // what lies above all bundles is about them
        // With bundlesPath "Bundles", the file bundles/UI/Icons/a.png goes into bundle "ui_icons"
        // under the path "bundles/ui/icons/a.png". A subfolder is a bundle of its own, not part of
        // its parent's.
        std::string bundle = ToLower(folder.generic_string(), "en");
        std::replace(bundle.begin(), bundle.end(), '/', '_');
        const std::string asset = ToLower(entry.path().lexically_relative(content).generic_string(), "en");
        bundles[bundle][asset] = Read(entry.path());
    }

    CatalogJSON catalog;
    for (const auto& [name, assets] : bundles) {
        std::vector<AssetBundle::File> files;
        CatalogueBundleItemJSON& item = catalog.BundlesByAssetBundleName[name];
        for (const auto& [path, bytes] : assets) {
            files.push_back({path, bytes});
            item.AssetPaths.push_back(path);
        }
        const std::string packed = AssetBundle::Pack(files);
        item.Hash = ContentHash(packed);
        Write(target / name, packed);
    }

    const fs::path list = target / "catalog.json";
    // The old catalog must be read before the new one overwrites it. On a first run there is none,
    // and nothing is removed.
    const std::optional<CatalogJSON> before = fs::exists(list) ? CatalogJSON::Parse(Read(list)) : std::nullopt;
    const std::string text = catalog.ToText();
    Write(list, text);
    Write(target / "catalog.json.hash", ContentHash(text));
    // fs::remove doesn't throw if the file is already gone.
    if (before)
        for (const auto& [name, item] : before->BundlesByAssetBundleName)
            if (!bundles.contains(name))
                fs::remove(target / fs::path(name).filename());
    return bundles.size();
}

}
