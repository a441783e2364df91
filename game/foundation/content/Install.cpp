#include "game/foundation/configuration/Constants.h"
#include "game/foundation/content/AssetBundleCatalog.h"

namespace kivo::install {

// What comes from the web, and how much of it stays on the device: a folder for each kind.
void WebContent(Container& project) {
    constexpr std::int64_t picture = Constants::MAX_FILE_SIZE_SAVABLE_ON_DISK_BYTES;
    constexpr std::int64_t film = 10'000'000, bundle = 300'000'000;
    const struct {
        const char* id;
        WebContentLoaderDisk::ConstructorOptions options;
    } caches[] = {
        {"WebContentLoaderDiskWebOffers",
         {Constants::WEB_OFFERS_RELATIVE_PATH, Constants::WEB_OFFERS_IMAGE_COUNT, picture, true}},
        {"ChatMessagesContentLoaderDiskWebOffers",
         {Constants::CHAT_IMAGES_RELATIVE_PATH, Constants::CHAT_IMAGES_COUNT, picture, true}},
        {AssetBundleCatalog::InjectId_WebContentLoaderDiskAssetBundles, {"AssetBundlesCache", 100, bundle, false}},
        {"KivoVideoAdsContentLoader", {"KivoVideoAds", 5, film, false}},
        {"KivoAdIconLoader", {"KivoAdIcons", 20, picture, false}},
    };
    project.Bind<WebContentLoader>().OnNewObject().Eager();
    for (const auto& cache : caches)
        if (Device::Current().platform != Platform::Browser || &cache >= caches + 3) // the others: see services/device
            project.Bind<WebContentLoaderDisk>().With(cache.options).As<IWebContentLoaderDisk>().WithId(cache.id);
    project.Bind<AssetBundleCatalog>().OnNewObject().Eager();
}

}
