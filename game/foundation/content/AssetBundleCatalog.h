#pragma once
#include "engine/core/Templates.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/content/AssetBundle.h"
#include "game/foundation/content/CatalogJSON.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

// Where bundles are published, and which folder of the content they are packed from.
class AssetBundleProjectSettings : public Asset {
public:
    void Describe(Fields& f) override { f("BaseURL", BaseURL)("AssetBundlesPath", AssetBundlesPath); }

    static std::shared_ptr<AssetBundleProjectSettings> TryLoad();
    static AssetBundleProjectSettings& Load(); // throws without the settings file

    std::string BaseURL;
    std::string AssetBundlesPath = "Assets/AssetBundleAssets";
};

// Knows which published bundle holds which large picture, and gets it: from the bundles loaded already, from the disk,
// from the server. The list of bundles is kept from run to run and looked after every six hours.
//
//   Run::Routine(catalog->LoadAsset("Assets/AssetBundleAssets/Boards/Board_010.png", {this, &Table::Show}, …));
class AssetBundleCatalog : public KivoBehaviour {
public:
    using OnAssetLoadedCallback = Callback<const BundleAsset&>;

    static constexpr const char* InjectId_WebContentLoaderDiskAssetBundles = "WebContentLoaderDiskAssetBundles";
    static constexpr const char* PlayerPrefsKey_CatalogJSONCache = "CatalogJSONCache";

    void Describe(Fields& f) override { f("UseDebugDelay", UseDebugDelay); }
    void Inject(Container& c) override { c.WithId(_webContentLoader, InjectId_WebContentLoaderDiskAssetBundles); }
    void Start() override;

    // One of the two is called, once. The name may come without its extension, or with another one.
    Routine LoadAsset(std::string assetName, OnAssetLoadedCallback OnAssetLoaded, Callback<> OnAssetLoadFailed);
    Routine TryDownloadCatalogJSON(bool forceFetch);

    // Without a server of its own the program takes the bundles that it is delivered with, on phones too.
    static std::string GetPlatformBaseUrl();
    static std::string BaseUrl() { return AssetBundleProjectSettings::Load().BaseURL; }

    using BundleItem = std::pair<const std::string, CatalogueBundleItemJSON>;
    const BundleItem* GetBundleOfAsset(std::string_view assetName) const;

    template <class... Args> static void DebugLog(LogMessage message, const Args&... args) {
        if (KivoDebugCheck::IsDebugWeakCheck())
            LogUtil::Log(message, args...);
    }
    void DEBUG_UnloadAllAndClearCache();
    bool UseDebugDelay = false;

private:
    // The first published path that is the same but for its extension.
    std::string FindFullName(std::string_view assetName) const;
    std::shared_ptr<AssetBundle> FindLoaded(std::string_view assetName) const;
    // The bundle that holds an asset, from memory or the web, and the asset's published name. None, with a line in the
    // log, where it can't be had.
    Routine FindBundle(std::string& name, std::shared_ptr<AssetBundle>& bundle);
    Routine Download(const std::string& name, const BundleItem& published, const std::string& bundleUrl,
                     ContentBytes& bytes);
    // A bundle is opened once: who comes while another load is at it looks every second, and takes what that one made.
    Routine Open(const std::string& name, const std::string& bundleName, const std::string& bundleUrl,
                 const ContentBytes& bytes, std::shared_ptr<AssetBundle>& bundle);
    static Routine Deliver(std::shared_ptr<AssetBundle> bundle, std::string assetName,
                           OnAssetLoadedCallback OnAssetLoaded);

    std::optional<CatalogCacheJSON> _cachedCatalog;
    std::vector<std::shared_ptr<AssetBundle>> loadedBundles;
    std::vector<std::string> _startedLoadOperations; // addresses of bundles that are being loaded from their bytes
    IWebContentLoaderDisk* _webContentLoader = nullptr;
};

}
