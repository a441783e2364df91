#pragma once

// The names under which the parts of the adverts are bound, and those of their values in the remote configuration.
namespace kivo {

struct AdInjectIds {
    static constexpr const char *KivoVideoAdsContentLoader = "KivoVideoAdsContentLoader",
                                *AdControllerFallback = "AdControllerSecondary", *KivoAdIconLoader = "KivoAdIconLoader";
};

struct FirebaseRemoteKeysExternal {
    static constexpr const char *KivoInterstitialAdAccIncrement = "KivoInterstitialAdAccIncrement",
                                *RewardedAdPrimaryLoadMinTime = "RewardedAdPrimaryLoadMinTime",
                                *VideoAdMaxSize = "VideoAdMaxSize";
};

}
