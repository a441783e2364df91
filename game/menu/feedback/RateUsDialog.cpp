/*
 * Asks for a rating and leads the player on to the store or to a letter. ShouldShow decides from
 * stored stats and remote settings; once the dialog is open, star clicks move selectedIndex and
 * the submit button fixes the choice. A low rating queues WriteUsDialog, a high one swaps the main
 * panel for a store panel. When the dialog has faded out, the number of launches to wait is
 * written back to the stats, where the next ShouldShow reads it.
 */
#include "game/menu/feedback/RateUsDialog.h"

#include "engine/core/Time.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/phone/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/menu/feedback/RateUsStar.h"
#include "game/menu/feedback/WriteUsDialog.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(RateUsDialog)

// Leads whoever gives all the stars to the store.
class RateUsOnStorePanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("canvasGroup", canvasGroup).Required()("rateOnStoreOKButton", rateOnStoreOKButton).Required();
        f("rateOnStoreNotNowButton", rateOnStoreNotNowButton).Required();
    }
    void Start() override {
        // The lambdas read the callbacks at the press, so Show may fill them before or after this
        // Start has run.
        rateOnStoreOKButton->OnClick(this, [this] { OnRateOnStore(); });
        rateOnStoreNotNowButton->OnClick(this, [this] { OnNotNow(); });
    }
    void Show(Callback<> onRate, Callback<> onNotNow) {
        OnRateOnStore = std::move(onRate);
        OnNotNow = std::move(onNotNow);
        SetActive(true);
        Tween::Fade(canvasGroup, 1, 0.25f).From(0.0f).Ease(Ease::OutSine);
    }

private:
    Ref<CanvasGroup> canvasGroup;
    Ref<Button> rateOnStoreOKButton, rateOnStoreNotNowButton;
    Callback<> OnRateOnStore, OnNotNow;
};
KIVO_COMPONENT(RateUsOnStorePanel)

bool RateUsDialog::ShouldShow(LocalStatsService& service, bool freshLaunch) {
    using Keys = FirebaseRemoteKeys;
    const LocalStats& stats = service.Stats();
    // The default is true, so a player who has rated may be asked again, after a wait of 250
    // launches unless configured otherwise.
    if (stats.RateUsAppRated && !FirebaseRemote::Bool(Keys::RateUsShowWhenRated, true))
        return false;
    // This question has a side effect: each call with freshLaunch takes one off the countdown, so
    // it should be true once per launch. The countdown stops at 0. The return above comes first,
    // so it stands still for players who have rated while the setting excludes them.
    if (freshLaunch && stats.RateUsShowAppStartCountdown > 0)
        service.Modify([](LocalStats& changed) {
            changed.RateUsShowAppStartCountdown = static_cast<std::int16_t>(changed.RateUsShowAppStartCountdown - 1);
        });
    // All three must hold. With the defaults, 6 wins and 4 losses are enough games, provided that
    // the last two were won.
    return stats.RateUsShowAppStartCountdown <= 0 &&
        stats.TotalWinCount + stats.TotalLoseCount >= FirebaseRemote::Int(Keys::RateUsMinPlayedGames, 10) &&
        stats.ConsecutiveWinCount >= FirebaseRemote::Int(Keys::RateUsConsecutiveWinCount, 2);
}

int RateUsDialog::NextCountdown(bool ratedOnStore, int stars, int earlierShows) {
    using Keys = FirebaseRemoteKeys;
    // A rated app has its own fixed wait, in which neither stars nor earlier shows count.
    if (ratedOnStore)
        return std::clamp(FirebaseRemote::Int(Keys::RateUsRatedAppStartCountdown, 250), 0, 500);
    // One to three stars wait from the longer base; four, five or none sent from the shorter. By
    // default 2 stars after one earlier show give 100 + 15 = 115 launches, and no stars after
    // three give 5 + 45 = 50.
    const std::int64_t base = stars >= 1 && stars <= 3
        ? FirebaseRemote::Int(Keys::RateUsWriteToUsAppStartCountdown, 100)
        : FirebaseRemote::Int(Keys::RateUsBaseAppStartCountdown, 5);
    const std::int64_t perShow = FirebaseRemote::Int(Keys::RateUsPerShowAppStartCountdown, 15);
    // The sum is formed in 64 bits so that a large show count does not overflow an int before the
    // clamp. By default 2 stars after 20 shows would give 400 and are cut to 300. The limits here
    // and above also keep the result within the int16 that stores it.
    return static_cast<int>(std::clamp<std::int64_t>(base + perShow * earlierShows, 0, 300));
}

void RateUsDialog::Mood::Describe(Fields& f) {
    f("button", button)("animator", animator)("sound", sound)("minDelay", minDelay)("volume", volume);
}

void RateUsDialog::Describe(Fields& f) {
    f("stars", stars)("happy", happy)("sad", sad)("hostessHeySound", hostessHeySound);
    f("submitButton", submitButton)
        .Required()("closeButton", closeButton)
        .Required()("mainPanel", mainPanel)
        .Required();
    f("rateUsOnStoreV1", rateUsOnStoreV1).Required()("rateUsOnStoreV2", rateUsOnStoreV2).Required();
}

void RateUsDialog::Inject(Container& c) {
    container = &c;
    c(dialogBase, tutorialHand, localStatsService);
}

void RateUsDialog::Start() {
    rateUsOnStoreV1->SetActive(false);
    rateUsOnStoreV2->SetActive(false);
    // Any value other than 2 selects the first version. Both were hidden above, and Show activates
    // the chosen one.
    const bool second = FirebaseRemote::Int(FirebaseRemoteKeys::RateUsOnStoreDialogVersion, 1) == 2;
    rateUsOnStore = second ? rateUsOnStoreV2 : rateUsOnStoreV1;

    // The faces are shortcuts for the last and the first star and take the same path as a click on
    // those, so `stars` must not be empty.
    happy.button->OnClick(this, [this] { Star_OnClick(*stars.back()); });
    sad.button->OnClick(this, [this] { Star_OnClick(*stars.front()); });
    for (int index = 0; const Ref<RateUsStar>& star : stars) {
        // The position in the list becomes the Index. Star_OnClick uses it to address `stars`, so
        // it has to match the list.
        star->Index = index++;
        star->OnCLick.Subscribe(this, &RateUsDialog::Star_OnClick);
        star->SetGlowActive(false);
        // The glows light up 0.1 seconds apart: the star with index 3 follows after 0.3 seconds.
        // The lambda holds its own Ref, as the loop variable is gone by then.
        RunAfter(0.1f * static_cast<float>(star->Index), [star] { star->SetGlowActive(true); });
    }
    submitButton->OnClick(this, &RateUsDialog::OnSubmitClick);
    // Stays off until a star is chosen, so OnSubmitClick can count on a valid selectedIndex.
    submitButton->SetInteractable(false);
    closeButton->OnClick(this, [this] { Leave(AnalyticsEvents::RateUsDialog_AskLater); });

    dialogBase->OnFadeInComplete.Subscribe(this, [this] { SoundManager2D::playOneShotSound(hostessHeySound); });
    dialogBase->OnFadingOut.Subscribe(this, [this] { tutorialHand->Stop(); });
    // Tied to the end of the fade and not to single buttons, so the wait is stored whichever of
    // them closed the dialog.
    dialogBase->OnFadeOutComplete.Subscribe(this, &RateUsDialog::SetAppStartCountdown);

    // Keeps the count from before this showing, because NextCountdown wants earlier shows: the
    // first time it is 0 while 1 is stored. The stored count rises at once, so a dialog that is
    // cut short still counts.
    rateUsShowCount = localStatsService->Stats().RateUsShowCount;
    localStatsService->Modify(
        [this](LocalStats& stats) { stats.RateUsShowCount = static_cast<std::int16_t>(rateUsShowCount + 1); });
}

void RateUsDialog::Star_OnClick(RateUsStar& star) {
    if (star.Index == selectedIndex || dialogBase->CurrentState() == DialogState::FADING_OUT)
        return;
    // The hand points at the submit button on the first choice only; later ones find an index
    // already set.
    if (selectedIndex == NOT_SELECTED) {
        const Transform& button = submitButton->GetTransform();
        tutorialHand->PlayClick(RectTransformUtils::GetRectScreenPosition(button, button.TransformPoint({0, -45, 0})),
                                0.35f, nullptr);
    }

    float delay = 0;
    // At most one of the loops runs, and it leaves selectedIndex at the clicked star. From no
    // choice to index 3, four stars light up at 0, 0.2, 0.4 and 0.6 seconds and delay ends at 0.8.
    // From 3 back to 1, stars 3 and 2 go out at 0 and 0.1 and delay ends at 0.2.
    for (; selectedIndex < star.Index; delay += 0.2f)
        stars[++selectedIndex]->Select(delay);
    for (; selectedIndex > star.Index; delay += 0.1f)
        stars[selectedIndex--]->Deselect(delay);

    submitButton->SetInteractable(true);
    const bool isHappy = &star == stars.back().Get(), isSad = selectedIndex == 0;
    // Both flags are written on each change, so moving away from an end star also clears its mood.
    happy.animator->SetBool("IsHappy", isHappy);
    sad.animator->SetBool("IsSad", isSad);
    if (isHappy || isSad)
        Voice(isHappy ? happy : sad, delay);
}

void RateUsDialog::Voice(Mood& mood, float delay) {
    // The mood is held by reference so that the new time lands in the member itself; a local copy
    // must not be passed here.
    RunAfter(delay, [&mood] {
        // Tested when the sound is due, not at the click. With a minDelay of 2, a sound at 10.0
        // silences one at 11.5, and one at 12.0 plays again. A silenced sound does not extend the
        // pause.
        if (Time::UnscaledNow() - mood.lastSoundTime < mood.minDelay)
            return;
        mood.lastSoundTime = Time::UnscaledNow();
        SoundManager2D::playOneShotSound(mood.sound, mood.volume);
    });
}

void RateUsDialog::OnSubmitClick() {
    // The first submit is final. The flag also tells SetAppStartCountdown that the stars were sent
    // and not merely touched.
    if (std::exchange(selectionMade, true))
        return;
    const int rating = selectedIndex + 1;
    // With the default of 5, index 3 is a rating of 4 and leads to the letter; only index 4
    // reaches the store.
    if (rating < FirebaseRemote::Int(FirebaseRemoteKeys::RateUsStarsToAllowSubmit, 5)) {
        Leave(AnalyticsEvents::RateUsDialog_WriteToUs);
        // Before whatever else the menu has to show, or that would slide over the letter.
        container->Get<StartSequence>()->InsertDialog(0, std::string(WriteUsDialog::resource));
    } else {
        // The dialog itself stays open behind the store panel until one of that panel's buttons
        // calls Leave.
        mainPanel->SetActive(false);
        rateUsOnStore->Show({this, &RateUsDialog::RateOnStore},
                            {this, [this] { Leave(AnalyticsEvents::RateUsDialog_RateOnStore_NotNow); }});
        Analytics::Event(AnalyticsEvents::RateUsDialog_SubmitToStore);
    }
    Analytics::Event(AnalyticsEvents::RateUsDialog_Submit, {{"rating", rating}});
    tutorialHand->Stop();
}

void RateUsDialog::RateOnStore() {
    // Must come before SetAppStartCountdown, which reads this flag to choose the wait for a rated
    // app. The end of the fade stores the countdown once more.
    localStatsService->Modify([](LocalStats& stats) { stats.RateUsAppRated = true; });
    SetAppStartCountdown(); // the player may never come back from the store to see this dialog close
    Leave(AnalyticsEvents::RateUsDialog_RateOnStore_OK);

    const Device& device = Device::Current();
    // Tested before the platform, so the editor just logs, whatever platform it reports.
    if (device.isEditor)
        LogUtil::Log("Would ask for review by OS.");
    else if (device.platform == Platform::iOS)
        iOSReviewRequest::Request();
    else if (device.platform == Platform::Android)
        container->Get<INativeAppStoreUrlOpener>()->OpenStorePage();
    else
        LogUtil::LogWarning("Unsupported platform.");
}

void RateUsDialog::Leave(const char* event) {
    Analytics::Event(event);
    dialogBase->CloseDialog();
}

void RateUsDialog::SetAppStartCountdown() {
    localStatsService->Modify([this](LocalStats& stats) {
        // Stars that were chosen but not submitted count as 0, so closing the dialog then gives
        // the shorter base wait.
        stats.RateUsShowAppStartCountdown = static_cast<std::int16_t>(
            NextCountdown(stats.RateUsAppRated, selectionMade ? selectedIndex + 1 : 0, rateUsShowCount));
    });
}

}
