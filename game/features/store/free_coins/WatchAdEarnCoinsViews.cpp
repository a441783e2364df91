/*
 * Connects adverts for coins with the screen. The buttons start an advert through
 * WatchAdEarnCoinsManager, and the enabler and the store panel show whether one may be watched.
 * Payment is separate from them: the processor polls the manager for a due claim, has it paid and
 * flies the coins to the counter. So an advert can be paid wherever the processor runs, whichever
 * button started it.
 */
#include "game/features/store/free_coins/WatchAdEarnCoinsViews.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(WatchAdEarnCoinsProcessor)
KIVO_COMPONENT(WatchAdEarnCoinsButton)
KIVO_COMPONENT(WatchAdEarnCoinsButtonEnabler)
KIVO_COMPONENT(StoreDialogWatchAdOfferPanel)

void WatchAdEarnCoinsProcessor::Describe(Fields& f) {
    f("coinAnimSourceTransform", coinAnimSourceTransform).Required();
}

void WatchAdEarnCoinsProcessor::Inject(Container& c) {
    c(watchAdEarnCoinsManager);
    flights.Inject(c);
}

void WatchAdEarnCoinsProcessor::Update() {
    // Looks every thirtieth frame. While a claim is under way IsClaimDue is false, so two claims
    // can't overlap.
    if (Time::Frame() % 30 != 0 || !watchAdEarnCoinsManager->IsClaimDue())
        return;
    // Runs just before the payment is requested, so the hold is in place before the balance can
    // change.
    const auto pause = [this] { flights.HoldCoins(); };
    const auto failed = [this] {
        flights.Release();
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
    };
    watchAdEarnCoinsManager->Claim({this, pause}, {this, &WatchAdEarnCoinsProcessor::ShowCoins}, {this, failed});
}

void WatchAdEarnCoinsProcessor::ShowCoins(std::int64_t coinsEarned) {
    // There is nothing to fly, so the hold taken by pause is given back here.
    if (coinsEarned <= 0)
        return flights.Release();
    // A store item may have set its own button as the source; when it has gone with the store, the
    // processor's transform serves.
    const Ref<Transform>& chosen = watchAdEarnCoinsManager->OverrideEarningSource;
    // Captures the amount alone, so the delayed notice needs nothing of the processor, which may
    // be gone by then.
    const auto thank = [coinsEarned] {
        Run::After(0.5f, [coinsEarned] {
            Banners::DisplayNotification(Translator::T(LocKey::REWARDED_AD_COMPLETE, coinsEarned));
        });
    };
    flights.FlyCoins(RectTransformUtils::GetRectAnchorScreenPosition(chosen ? *chosen : *coinAnimSourceTransform),
                     {.count = coinsEarned, .onDone = thank});
}

void WatchAdEarnCoinsButton::Describe(Fields& f) {
    f("analyticsLocationId", analyticsLocationId);
}

void WatchAdEarnCoinsButton::Start() {
    StoreButtonAction::Start();
    // An id that is empty or made of spaces counts as unset. The button still works then, under a
    // fallback id, and the log names the mistake.
    if (analyticsLocationId.find_first_not_of(' ') != std::string::npos)
        return;
    analyticsLocationId = "WatchAdEarnCoinsButton?";
    LogUtil::LogError("Set a correct and unique string for WatchAdEarnCoinsButton's analyticsLocationId property!");
}

void WatchAdEarnCoinsButton::OnButtonClick() {
    scene->Get<WatchAdEarnCoinsManager>()->Watch(*scene, analyticsLocationId);
}

void WatchAdEarnCoinsButtonEnabler::Describe(Fields& f) {
    f("watchAdButton", watchAdButton).Required();
}

void WatchAdEarnCoinsButtonEnabler::Inject(Container& c) {
    c(watchAdEarnCoinsManager);
}

void WatchAdEarnCoinsButtonEnabler::Awake() {
    // Decides once whether the button is there at all; after that it can only be taken away.
    watchAdButton->SetActive(watchAdEarnCoinsManager->CanShow());
    watchAdEarnCoinsManager->OnAdWatched.Subscribe(this, [this] {
        // An advert doesn't always bring a wait: with an interval of 0 minutes and the daily limit
        // not reached, the button stays.
        if (!watchAdEarnCoinsManager->CanShow())
            watchAdButton->SetActive(false);
    });
}

void StoreDialogWatchAdOfferPanel::Describe(Fields& f) {
    f("watchAdPanel", watchAdPanel)("watchAdButton", watchAdButton)("timeLimitText", timeLimitText)("watchAdText",
                                                                                                    watchAdText);
}

void StoreDialogWatchAdOfferPanel::Inject(Container& c) {
    c(watchAdEarnCoinsManager);
}

void StoreDialogWatchAdOfferPanel::Awake() {
    UpdateState();
    // The remote switch is read once, so a change shows when the panel is next created.
    watchAdPanel->SetActive(FirebaseRemote::Bool(FirebaseRemoteKeys::ShowWatchAdOfferInStore, false));
}

void StoreDialogWatchAdOfferPanel::Update() {
    // The countdown shows seconds, so a refresh every sixtieth frame is enough, about once a
    // second at 60 frames.
    if (Time::Frame() % 60 == 0)
        UpdateState();
}

void StoreDialogWatchAdOfferPanel::UpdateState() {
    const bool can = watchAdEarnCoinsManager->CanShow();
    watchAdButton->SetInteractable(can);
    watchAdText->SetActive(can);
    timeLimitText->SetActive(!can);
    // The backslashes make the colons literal parts of the time format: 75 minutes reads 01:15:00.
    // The text is set also while hidden, as 00:00:00.
    timeLimitText->SetText(Format("{0:hh\\:mm\\:ss}", watchAdEarnCoinsManager->RemainingTimeForAd()));
}

}
