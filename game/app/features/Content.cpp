/*
 * Binds the loader for web content, a disk cache for each kind of content and the catalogue of
 * asset bundles. The caches share one class and one interface, so a service tells them apart by
 * id.
 */
#include "game/app/Features.h"
#include "game/foundation/content/AssetBundleCatalog.h"

// What comes from the web, and how much of it stays on the device: a folder for each kind.
void kivo::features::Content(Container& project) {
    constexpr std::int64_t picture = 1'048'576, film = 10'000'000, bundle = 300'000'000;
    // Each row pairs an id with the options of its cache; a further cache needs only another row
    // with an id of its own.
    const struct {
        const char* id;
        WebContentLoaderDisk::ConstructorOptions options;
    } caches[] = {
        {"WebContentLoaderDiskWebOffers", {"WebImageCache", 5, picture, true}},
        {"ChatMessagesContentLoaderDiskWebOffers", {"ChatImagesCache", 20, picture, true}},
        {AssetBundleCatalog::InjectId_WebContentLoaderDiskAssetBundles, {"AssetBundlesCache", 100, bundle, false}},
        {"KivoVideoAdsContentLoader", {"KivoVideoAds", 5, film, false}},
        {"KivoAdIconLoader", {"KivoAdIcons", 20, picture, false}},
    };
    project.Bind<WebContentLoader>().OnNewObject().Eager();
    for (const auto& cache : caches)
        project.Bind<WebContentLoaderDisk>().With(cache.options).As<IWebContentLoaderDisk>().WithId(cache.id);
    project.Bind<AssetBundleCatalog>().OnNewObject().Eager();
}
