#include "engine/core/SceneServices.h"
#include "game/features/adverts/AdNames.h"
#include "game/features/adverts/consent/AdGdprConsentRequesterAdmob.h"
#include "game/features/adverts/consent/KivoGoogleUMP.h"
#include "game/features/adverts/in_house/KivoAdControllers.h"
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/features/adverts/interstitial/AdInterstitialShowCoordinator.h"
#include "game/features/adverts/interstitial/NoMoreAds.h"
#include "game/features/adverts/network/AdManagerAdmob.h"
#include "game/features/adverts/network/AudioAndOrientationLimiter.h"
#include "game/features/adverts/network/NetworkAdControllers.h"
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/foundation/content/WebContentLoaderDisk.h"

namespace kivo::install {

// Fills one slot, the unnamed or the fallback, with controllers that report nothing loaded and
// ignore ShowAd. Callers can then ask IsLoaded without checking the platform first.
static void NoAdverts(Container& project, const BindingId& id) {
    project.Bind<RewardedAdControllerUnsupported>().Only<RewardedAdController>().WithId(id);
    project.Bind<InterstitialAdControllerUnsupported>().Only<InterstitialAdController>().WithId(id);
}

static void NetworkAdverts(Container& project) {
    const Device& device = Device::Current();
    // The editor is tested first, so it gets its own manager whatever platform it reports. Each
    // branch binds an IAdManager, so code that announces the accepted privacy dialog finds one
    // everywhere.
    if (device.isEditor) {
        project.Bind<AdManagerEditor>().Only<IAdManager>().Eager();
        return NoAdverts(project, {});
    }
    if (!device.IsMobilePlatform() || AdManagerAdmob::IsProblematicDeviceForAdmob()) {
        project.Bind<AdManagerUnsupported>().Only<IAdManager>().Eager();
        return NoAdverts(project, {});
    }
    project.Bind<AdManagerAdmob>().As<IAdManager>().Eager();
    project.Bind<RewardedAdControllerAdmob>().Only<RewardedAdController>();
    project.Bind<InterstitialAdControllerAdmob>().Only<InterstitialAdController>();
    // The consent form is bound only on this path, as the early returns above leave no network
    // that would need it.
    if (device.platform == Platform::Android)
        project.Bind<KivoGoogleUMPAndroid>().As<IKivoGoogleUMP>().Eager();
    else
        project.Bind<KivoGoogleUMPDefault>().As<IKivoGoogleUMP>().Eager();
}

static void OwnAdverts(Container& project) {
    // Leaves before the caches and the data fetcher are bound, so none of them exists in a
    // browser.
    if (Device::Current().platform == Platform::Browser)
        return NoAdverts(project, AdInjectIds::AdControllerFallback);
    const auto cache = [&](const char* id, WebContentLoaderDisk::ConstructorOptions options) {
        // Both caches have the same type and interface, so only the id tells them apart when they
        // are injected.
        project.Bind<WebContentLoaderDisk>().As<IWebContentLoaderDisk>().WithId(id).With(options).Eager();
    };
    cache(AdInjectIds::KivoVideoAdsContentLoader, {"KivoVideoAds", 5, 10'000'000, false});
    cache(AdInjectIds::KivoAdIconLoader, {"KivoAdIcons", 20, 1'048'576, false});
    project.Bind<RewardedAdControllerKivo>().Only<RewardedAdController>().WithId(AdInjectIds::AdControllerFallback);
    project.Bind<InterstitialAdControllerKivo>().Only<InterstitialAdController>().WithId(
        AdInjectIds::AdControllerFallback);
    project.Bind<KivoAdDataFetcher>().OnNewObject("KivoAdDataFetcher").Eager();
}

void Adverts(Container& project) {
    project.Bind<AudioAndOrientationLimiter>();
    project.Bind<NoMoreAdsOffer>();
    // The two calls don't depend on each other: a phone unfit for the network still gets the
    // game's own adverts through the second.
    NetworkAdverts(project);
    OwnAdverts(project);
    project.Bind<RewardedAdRequestFilter>().As<IRewardedAdRequestFilter>();
    project.Bind<AdInterstitialShowCoordinator>().As<IAdInterstitialShowPredicate>();
    project.Bind<WatchAdToDoubleDialogStateCacher>().Eager();

    ForEveryScene(project, [](Container& scene) {
        scene.Bind<WaitForAdManager>().Eager();
        scene.Bind<AdInterstitialHelper>().As<IInterstitialAdverts>().Eager();
        scene.Bind<CrossPromoOffer>();
        scene.Bind<AdRewardedHelper>().Eager();
    });
    // Eager because it acts from its own LateUpdate, without another object having to ask for it.
    ForScene(project, "MainMenu",
             [](Container& scene) { scene.Bind<AdGdprConsentRequesterAdmob>().OnNewObject().Eager(); });
    ForScene(project, "Game", [](Container& scene) { scene.Bind<AdInterstitialGameHandler>(); });
}

}
