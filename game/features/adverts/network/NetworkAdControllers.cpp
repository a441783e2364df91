/*
 * Loads and shows the network's adverts. NetworkAdvert handles one advert of either kind: it waits
 * for the network, requests a unit, and mutes the game from the advert's opening to its end. The
 * interstitial controller puts a dialog behind the advert, so the game can go on even if the end
 * is never reported. The rewarded controller notes the reward when it is earned and settles it on
 * closing. Both ask for the next advert once one has closed.
 */
#include "game/features/adverts/network/NetworkAdControllers.h"
#include "engine/phone/Phone.h"
#include "game/features/adverts/network/AdManagerAdmob.h"
#include "game/features/adverts/network/AudioAndOrientationLimiter.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void NetworkAdvert::Inject(Container& c) {
    c(adManager, limiter);
}

std::string NetworkAdvert::UnitId() const {
    const Deployment& d = Deployment::Current();
    const std::string* units[2][2][2] = {
        // rewarded?, for tests?, iOS?
        {{&d.ADMOB_UNIT_INTERSTITIAL_ANDROID, &d.ADMOB_UNIT_INTERSTITIAL_IOS},
         {&d.ADMOB_UNIT_INTERSTITIAL_TEST_ANDROID, &d.ADMOB_UNIT_INTERSTITIAL_TEST_IOS}},
        {{&d.ADMOB_UNIT_REWARDED_ANDROID, &d.ADMOB_UNIT_REWARDED_IOS},
         {&d.ADMOB_UNIT_REWARDED_TEST_ANDROID, &d.ADMOB_UNIT_REWARDED_TEST_IOS}}};
    const Device& device = Device::Current();
    // The three tests serve as indices 0 or 1: a rewarded advert in a release build on iOS reads
    // units[1][0][1], which is ADMOB_UNIT_REWARDED_IOS.
    return *units[kind == Adverts::Kind::Rewarded][device.isDebugBuild][device.platform == Platform::iOS];
}

void NetworkAdvert::Load() {
    adManager->RunAfterInitialized(
        {this, [this] {
             // Checked when the action runs and not when Load is called: several calls may queue
             // up before the network is ready, and the first of them must be the only one to send
             // a request.
             if (loading || IsLoaded())
                 return;
             std::map<std::string, std::string> extras;
             // Asks the network for adverts that are not personalized. The choice is read at the
             // moment of the request, so a later change affects the next advert.
             if (!adManager->MayPersonalize())
                 extras["npa"] = "1";
             loading = true;
             Phone::Current().adverts.Load(kind, UnitId(), extras, {this, &NetworkAdvert::Loaded});
         }});
}

void NetworkAdvert::Loaded(std::shared_ptr<Adverts::Advert> loaded, const std::string& problem) {
    // Cleared on failure too, or no later Load would get past its check.
    loading = false;
    advert = std::move(loaded);
    if (!advert)
        return OnLoadFailed(problem);
    // If the end is never reported, a touch more than ten seconds after this brings the sound
    // back.
    advert->OnOpened.Subscribe(this, [this] { limiter->LimitUntilScreenTouched(10); });
    advert->OnClosed.Subscribe(this, [this] {
        OnClosed.Run("an advert's end");
        limiter->RemoveLimitationsAsap();
    });
}

// --- interstitials

void InterstitialAdControllerAdmob::Inject(Container& c) {
    c(_dialogManagerBridgeProject).InjectInto(advert);
    advert.OnLoadFailed = [](const std::string& problem) { LogUtil::Log("Interstitial Ad load error: {0}", problem); };
    advert.OnClosed = [this] {
        Finish();
        LoadAd();
    };
}

void InterstitialAdControllerAdmob::ShowAd(const std::string& location, Callback<> onShown, Callback<> onClosed) {
    LogUtil::Log_OnlyDebugBuilds("Interstitial at {0}", location);
    // Neither callback is called on this path, so callers have to check IsLoaded first, as
    // TryShowAd does.
    if (!IsLoaded())
        return LoadAd();
    Finish(); // one whose end was never reported
    _onClosedInternal = std::move(onClosed);
    if (const Ref<DialogManager>& dialogs = _dialogManagerBridgeProject->DialogManager()) {
        const Callback<> finish(this, &InterstitialAdControllerAdmob::Finish);
        // Created before the advert opens, so it is there when the player comes back. Its three
        // callbacks all lead to Finish, as does the advert's own end.
        _backupContinueDialog = dialogs->CreateDialog<ConfirmationDialogSimple>("UI/InterstitialAdWatchedContinue");
        _backupContinueDialog->Set(finish, finish, finish);
    } else {
        LogUtil::LogWarning("Null _dialogManagerBridgeProject.DialogManager! Perhaps called during scene change.");
        // Without a dialog nothing could release the caller if the end went unreported, so it is
        // released now.
        Finish();
    }
    advert.Show();
    onShown();
}

void InterstitialAdControllerAdmob::Finish() {
    // The callback is taken out before it runs, so the advert's end and the dialog cannot both
    // bring it about, whichever comes first.
    std::exchange(_onClosedInternal, nullptr)();
    if (const Ref<ConfirmationDialogSimple> backup = std::exchange(_backupContinueDialog, nullptr)) {
        // Cleared before closing, so that the dialog does not call Finish again.
        backup->ClearCallbacks();
        backup->GetComponent<IDialog>()->CloseDialog();
    }
}

// --- rewarded adverts

void RewardedAdControllerAdmob::Inject(Container& c) {
    c.InjectInto(advert);
    advert.OnLoadFailed = [this](const std::string& problem) {
        LogUtil::Log("Rewarded Ad load error: {0}", problem);
        OnAdLoadingFailed.Raise();
    };
    advert.OnClosed = [this] { Closed(); };
}

void RewardedAdControllerAdmob::ShowAd(const std::string&, Callback<> onReward, Callback<> onCancelled) {
    if (!IsLoaded())
        return RequestAd();
    // Forgets a reward noted for an earlier advert, so that this one is settled on its own.
    _onAdRewardedWasCalled = false;
    _onRewardCallback = std::move(onReward);
    _onCancelledCallback = std::move(onCancelled);
    advert.Show({this, [this] { _onAdRewardedWasCalled = true; }}); // paid when the player is back in the game
}

void RewardedAdControllerAdmob::Closed() {
    LogUtil::Log("rewarded_OnAdClosed. _onAdRewardedWasCalled={0}", _onAdRewardedWasCalled);
    Run::After(0.1f, {this, &RewardedAdControllerAdmob::RequestAd});
    // The outcome is copied and both fields are cleared before it runs, so it may call ShowAd
    // itself without its new callbacks being wiped. An advert closed before the reward was earned
    // takes the cancelled path.
    const Callback<> outcome = std::exchange(_onAdRewardedWasCalled, false) ? _onRewardCallback : _onCancelledCallback;
    _onRewardCallback = _onCancelledCallback = nullptr;
    outcome();
}

}
