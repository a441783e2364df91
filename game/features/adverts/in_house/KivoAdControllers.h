/*
 * Declares the two controllers that offer in-house adverts through the common interstitial and
 * rewarded interfaces. They keep no state of their own: readiness and choice lie with the shared
 * fetcher, so showing an advert through one changes what the other shows next.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/features/adverts/AdControllers.h"

namespace kivo {

class DialogManagerBridgeProject;
class KivoAdDataFetcher;

class InterstitialAdControllerKivo : public InterstitialAdController {
public:
    void Inject(Container& c);
    bool IsLoaded() const override;
    /* The location isn't used: the same advert is shown wherever it is asked for. */
    void ShowAd(const std::string& location, Callback<> onShown, Callback<> onClosed) override;

private:
    DialogManagerBridgeProject* _dialogManagerBridge = nullptr;
    KivoAdDataFetcher* _kivoAdDataFetcher = nullptr;
};

class RewardedAdControllerKivo : public RewardedAdController {
public:
    void Inject(Container& c);
    bool IsLoaded() const override;
    void ShowAd(const std::string& locationId, Callback<> onReward, Callback<> onCancelled) override;

private:
    DialogManagerBridgeProject* _dialogManagerBridge = nullptr;
    KivoAdDataFetcher* _kivoAdDataFetcher = nullptr;
};

}
