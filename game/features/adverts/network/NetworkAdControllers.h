#pragma once
#include "engine/core/Container.h"
#include "engine/phone/Adverts.h"
#include "game/features/adverts/AdControllers.h"

namespace kivo {

class AdManagerAdmob;
class AudioAndOrientationLimiter;
class ConfirmationDialogSimple;
class DialogManagerBridgeProject;

// The one advert of a kind that is kept ready. It outlives scenes, and the game is silent while it is on the screen.
class NetworkAdvert : public Mortal {
public:
    explicit NetworkAdvert(Adverts::Kind kind)
        : kind(kind) {}
    void Inject(Container& c);

    void Load(); // once the network has started, unless one is ready or on its way
    bool IsLoaded() const { return advert && advert->CanShow(); }
    bool IsLoading() const { return loading; }
    void Show(Callback<> onReward = {}) { advert->Show(std::move(onReward)); }

    Callback<const std::string&> OnLoadFailed;
    Callback<> OnClosed;

private:
    std::string UnitId() const;
    void Loaded(std::shared_ptr<Adverts::Advert> loaded, const std::string& problem);

    Adverts::Kind kind;
    AdManagerAdmob* adManager = nullptr;
    AudioAndOrientationLimiter* limiter = nullptr;
    std::shared_ptr<Adverts::Advert> advert;
    bool loading = false;
};

class InterstitialAdControllerAdmob : public InterstitialAdController {
public:
    void Inject(Container& c);
    void LoadAd() override { advert.Load(); }
    bool IsLoaded() const override { return advert.IsLoaded(); }
    void ShowAd(const std::string& location, Callback<> onShown, Callback<> onClosed) override;

private:
    void Finish();

    NetworkAdvert advert{Adverts::Kind::Interstitial};
    DialogManagerBridgeProject* _dialogManagerBridgeProject = nullptr;
    Callback<> _onClosedInternal;
    Ref<ConfirmationDialogSimple> _backupContinueDialog; // beneath the advert, should its end never be reported
};

class RewardedAdControllerAdmob : public RewardedAdController {
public:
    void Inject(Container& c);
    void RequestAd() override { advert.Load(); }
    bool IsLoaded() const override { return advert.IsLoaded(); }
    bool IsLoading() const override { return advert.IsLoading(); }
    void ShowAd(const std::string& locationId, Callback<> onReward, Callback<> onCancelled) override;

private:
    void Closed();

    NetworkAdvert advert{Adverts::Kind::Rewarded};
    Callback<> _onRewardCallback, _onCancelledCallback;
    bool _onAdRewardedWasCalled = false;
};

}
