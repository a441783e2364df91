/*
 * Binds the web loader, three disk caches with their own folders and limits, and the asset bundle
 * catalog. The caches share one interface, so whoever wants one has to ask for it by its id.
 */
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/content/AssetBundleCatalog.h"

namespace kivo::install {

// What comes from the web, and how much of it stays on the device: a folder for each kind.
void WebContent(Container& project) {
    constexpr std::int64_t picture = Constants::MAX_FILE_SIZE_SAVABLE_ON_DISK_BYTES;
    constexpr std::int64_t bundle = 300'000'000;
    // This comes to 2,097,152 bytes. It is given only to the chat cache, whose downloads may thus
    // be larger than what it stores.
    constexpr std::size_t fromOtherPlayers = 2 << 20; // twice the longest voice message
    const struct {
        const char* id;
        WebContentLoaderDisk::ConstructorOptions options;
    } caches[] = {
        {"WebContentLoaderDiskWebOffers",
         {Constants::WEB_OFFERS_RELATIVE_PATH, Constants::WEB_OFFERS_IMAGE_COUNT, picture, true}},
        {"ChatMessagesContentLoaderDiskWebOffers",
         {Constants::CHAT_IMAGES_RELATIVE_PATH, Constants::CHAT_IMAGES_COUNT, picture, true, fromOtherPlayers}},
        {AssetBundleCatalog::InjectId_WebContentLoaderDiskAssetBundles, {"AssetBundlesCache", 100, bundle, false}},
    };
    // Everything here is created eagerly, not at its first use.
    project.Bind<WebContentLoader>().OnNewObject().Eager();
    // In a browser another class stands behind the same ids, and the options from the table are
    // not passed to it.
    for (const auto& cache : caches)
        if (Device::Current().platform == Platform::Browser)
            project.Bind<WebContentLoaderDiskWebGL>().As<IWebContentLoaderDisk>().WithId(cache.id).Eager();
        else
            project.Bind<WebContentLoaderDisk>()
                .With(cache.options)
                .As<IWebContentLoaderDisk>()
                .WithId(cache.id)
                .Eager();
    project.Bind<AssetBundleCatalog>().OnNewObject().Eager();
}

}
