/*
 * Drives the button of the hourly bonus: its countdown, its bars of stages and the claim with its
 * flights. RefreshState picks between claimable and waiting whenever the info changes, and Update
 * counts down until it can switch back. A click leads to a claim, a choice dialog or the wheel. A
 * claim holds the displayed coins and charges, reports spent charges, asks the server and then
 * animates the answer; the button stays locked until the charges have landed or the claim has
 * failed.
 */
#include "game/features/rewards/hourly_bonus/HourlyBonusInfoUI.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusDialogs.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/motion/Wobbles.h"

namespace kivo {

KIVO_COMPONENT(HourlyBonusInfoUI)

void HourlyBonusInfoUI::Describe(Fields& f) {
    f("DelayBetweenDoubleEarningSecs", DelayBetweenDoubleEarningSecs)("WindowHideTimeSecs", WindowHideTimeSecs);
    f("InitialChargesDelaySecs", InitialChargesDelaySecs)("progressBarColorTarget", progressBarColorTarget);
    f("claimPanel", claimPanel)("nextRewardPanel", nextRewardPanel)("coinRewardContainer", coinRewardContainer);
    f("chargesTag", chargesTag)("progressBarTemplate", progressBarTemplate)("coinsIcon", coinsIcon);
    f("claimButton", claimButton)("waitingButton", waitingButton)("glowImage", glowImage)("wheelIcon", wheelIcon);
    f("spinRewardTimerText", spinRewardTimerText)("coinText", coinText)("chargesText", chargesText);
    f("coinRewardTimerText", coinRewardTimerText);
}

void HourlyBonusInfoUI::Inject(Container& c) {
    instantiator = &c;
    c(bonus, claim, chargesManager, tutorialState, dialogManager);
    flights.Inject(c);
}

void HourlyBonusInfoUI::Start() {
    bonus->OnInfoChanged.Subscribe(this, &HourlyBonusInfoUI::RefreshState);
    claimButton->OnClick(this, &HourlyBonusInfoUI::ClaimClicked);
    if (waitingButton)
        waitingButton->OnClick(this, &HourlyBonusInfoUI::WaitingForNextHourlyClicked);
    // The info may have arrived before the subscription, and then no event would follow to show
    // it.
    RefreshState();
    Tween::Fade(glowImage, 0.6f, 1.5f).Ease(Ease::Linear).Loops(-1, LoopType::Yoyo);
}

void HourlyBonusInfoUI::OnDestroy() {
    // Lets go of what a claim still holds if the view disappears in the middle of it.
    flights.Release();
}

void HourlyBonusInfoUI::BuildBars() {
    constexpr int mostThatFit = 12;
    // Stages count from 0, so a final stage of 4 gives 5 bars. A final stage of 20 is cut to 12
    // bars, and a negative one still gives 1.
    const int count = std::clamp<int>(bonus->HourlyBonusInfo->FinalStageId, 0, mostThatFit - 1) + 1;
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> bar =
            instantiator->Instantiate(progressBarTemplate, progressBarTemplate->GetTransform().Parent());
        bar->SetActive(true);
        bars.push_back(bar->GetComponentInChildren<KivoFillableImage>(true));
    }
}

void HourlyBonusInfoUI::RefreshState() {
    if (!bonus->HourlyBonusInfo)
        return;
    if (bars.empty())
        BuildBars();
    waiting = !bonus->IsReady();
    claimPanel->SetActive(!waiting);
    nextRewardPanel->SetActive(waiting);
    // The answer to a claim changes the info while its flights are still under way, so claiming
    // has to be asked as well.
    claimButton->SetInteractable(!waiting && !claiming);
    // No countdown has -1 seconds left, so the next Update is sure to call ShowWait.
    lastTotalSeconds = -1;
    SetProgressBar();
}

void HourlyBonusInfoUI::Update() {
    if (!waiting || !bonus->HourlyBonusInfo)
        return;
    const TimeSpan left = bonus->TimeUntilReward();
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    // The texts are rebuilt only when the whole second changes: 59.9 and 59.1 both count as 59.
    if (std::exchange(lastTotalSeconds, seconds) != seconds)
        ShowWait(left);
    if (left == TimeSpan())
        RefreshState();
}

void HourlyBonusInfoUI::ShowWait(TimeSpan left) {
    const auto& info = *bonus->HourlyBonusInfo;
    spinRewardTimerText->SetActive(bonus->IsAtWheel());
    coinRewardContainer->SetActive(!bonus->IsAtWheel());
    spinRewardTimerText->SetText(Translator::T("MEGA_BONUS_BUTTON_TEXT", left.Hours(), left.Minutes(), left.Seconds()));
    coinRewardTimerText->SetText(
        Translator::T("BONUS_BUTTON_TIMER_TEXT", left.Hours(), left.Minutes(), left.Seconds()));
    coinText->SetText(GameUtil::FormatWithCommas(info.ClaimRewardCoins));
    chargesText->SetText("+" + GameUtil::FormatWithCommas(info.ClaimRewardDiceCharges));
    chargesTag->SetActive(info.ClaimRewardDiceCharges > 0);
    if (advertOffer)
        advertOffer->SetTimerText(left);

    // With 900 of 3600 seconds left the bar is at 0.75. The stage can lie beyond the bars, whose
    // number is capped, and then no bar is touched.
    const int whole = info.CurrentStageTotalTimeSeconds, stage = info.CurrentStage;
    if (stage >= 0 && stage < std::ssize(bars))
        bars[stage]->Set(whole > 0 ? 1 - static_cast<float>(left.TotalSeconds()) / whole : 0, 0);
}

void HourlyBonusInfoUI::SetProgressBar() {
    const int stage = bonus->HourlyBonusInfo->CurrentStage;
    for (int i = 0; i < std::ssize(bars); ++i) {
        const Ref<Image> fill = bars[i]->GetComponent<Image>();
        // The pulse of a ready stage loops without end, so it must be stopped and its colour reset
        // before the bar is used for another state.
        Tween::Kill(fill);
        fill->SetColor(Color::White());
        fill->SetActive(i <= stage);
        // At stage 2, bars 0 and 1 are full and those after 2 hidden. Bar 2 is full and pulses
        // when ready; while waiting, ShowWait fills it.
        if (i < stage)
            bars[i]->Set(1, 0);
        else if (i == stage && !waiting) {
            bars[i]->Set(1, 1);
            Tween::Color(fill, progressBarColorTarget, 0.7f).Delay(1).Loops(-1, LoopType::Yoyo);
        }
    }
    const bool mega = bonus->IsAtWheel();
    coinsIcon->SetActive(!mega);
    wheelIcon->BurstInterval = mega ? 0.15f : 0.2f;
    wheelIcon->GetTransform().SetLocalScale(Vec3(mega ? 1.3f : 1));
}

void HourlyBonusInfoUI::ClaimClicked() {
    // During the tutorial the plain bonus is claimed without a dialog or a wheel in between.
    if (tutorialState->HasSteps())
        return ClaimHourlyReward(false);
    if (bonus->IsAtWheel()) {
        SpinTheWheelContainerDialog::Open(*dialogManager)->ShowBasicWheel();
        return Analytics::Event("HourlyBonus_WheelShown");
    }
    const int version = FirebaseRemote::Int(FirebaseRemoteKeys::HourlyBonusVersion, 1);
    // Only versions 1 and 2 have a dialog; with another number the click claims at once.
    if (version != 1 && version != 2)
        return ClaimHourlyReward(false);
    const auto& info = *bonus->HourlyBonusInfo;
    dialogManager
        ->CreateDialog<HourlyBonusDialog>(version == 1 ? "UI/HourlyBonusChoiceDialog" : "UI/HourlyBonusNoChoiceDialog")
        ->Set(info.ClaimRewardCoins, info.ClaimRewardDiceCharges, bonus->BonusMultiplier(),
              {this, &HourlyBonusInfoUI::ClaimHourlyReward});
}

void HourlyBonusInfoUI::ClaimHourlyReward(bool multiplyReward, Ref<Transform> animationOrigin,
                                          Callback<> onClaimComplete, Callback<> onFail) {
    if (multiplyReward && claim->Tickets.Count() == 0)
        return Log::Error("No tickets when trying to claim hourly with multiplier. This should never happen.");
    claiming = true;
    claimButton->SetInteractable(false);
    // Holding starts before the request, so it has to end on each way out: failed releases both,
    // and AnimateCharges releases the charges itself when none were earned.
    flights.HoldCoins();
    flights.HoldCharges();

    // Shared by a failed report of spent charges, a failed request and an answer other than
    // SUCCESS.
    const Callback<> failed(this, [this, onFail] {
        flights.Release();
        EndClaim();
        onFail();
    });
    const Callback<const HourlyBonusClaim::Answer&> answered(this, [=, this](const HourlyBonusClaim::Answer& answer) {
        if (answer.Result != DataMainServer::HourlyBonus::ClaimBonusResult::SUCCESS)
            return failed();
        // Kept as a point, because the second flights start later, when the dialog with the
        // clicked button may be closed.
        const Vec2 from = RewardFlights::PointOf(animationOrigin ? *animationOrigin : GetTransform());
        if (onClaimComplete)
            RunAfter(multiplyReward ? WindowHideTimeSecs : WindowHideTimeSecs / 2, onClaimComplete);
        StartRoutine(AnimateCoins(multiplyReward, from, answer.ClaimedRewardCoins));
        StartRoutine(
            AnimateCharges(multiplyReward, from, answer.ClaimedDiceCharges, answer.ClaimedDiceChargesAfterFreeLimit));
        Analytics::Event("HourlyBonus_ClaimedNormal", {{"Coins", answer.ClaimedRewardCoins}});
    });
    // How many charges fit depends on those that were spent.
    chargesManager->RunAfterReportingConsumedCharges(
        {this, [=, this] { claim->ClaimBonus(multiplyReward, answered, failed); }}, failed);
}

void HourlyBonusInfoUI::EndClaim() {
    claiming = false;
    // A claim that succeeded has usually brought a new waiting time by now, and then the button
    // stays off.
    claimButton->SetInteractable(!waiting);
}

// What the advert added flies by itself, a moment later.
Routine HourlyBonusInfoUI::AnimateCoins(bool multiplied, Vec2 from, std::int64_t coins) {
    // The split is always in halves, whatever the multiplier was: 1001 coins fly as 501 and then
    // 500.
    const std::int64_t later = multiplied ? coins / 2 : 0;
    flights.FlyCoins(from, {.count = coins - later, .isLast = !multiplied, .shape = RewardFlights::From::Panel});
    if (!multiplied)
        co_return;
    co_await Seconds(DelayBetweenDoubleEarningSecs);
    flights.FlyCoins(from, {.count = later});
}

Routine HourlyBonusInfoUI::AnimateCharges(bool multiplied, Vec2 from, int earned, int added) {
    // Without charges there is no last flight to call EndClaim, so it is called here or the button
    // would stay locked.
    if (earned < 1) {
        flights.ReleaseCharges();
        EndClaim();
        co_return;
    }
    co_await Seconds(InitialChargesDelaySecs);
    if (multiplied) {
        // With 10 earned and 7 added, the first flight carries 5 for 5 earned and the second 2 for
        // 5. With only 3 added, the first takes all 3 and the second 0.
        const int first = std::min(added, earned / 2);
        flights.FlyCharges(from, {.count = first, .isLast = false, .earned = earned / 2});
        added -= first;
        earned -= earned / 2;
        co_await Seconds(DelayBetweenDoubleEarningSecs);
    }
    // This flight ends the claim even if its count is 0, as EndClaim hangs on its onDone.
    flights.FlyCharges(from, {.count = added, .onDone = {this, &HourlyBonusInfoUI::EndClaim}, .earned = earned});
}

void HourlyBonusInfoUI::WaitingForNextHourlyClicked() {
    advertOffer = dialogManager->CreateDialog<WatchAdEarnCoinsDialog>("UI/Dialogs/HourlyBonusInfoDialog");
    advertOffer->SetEarningAnimatorSource(&GetTransform());
    // Set at once, since ShowWait passes on the time only when the next second begins.
    advertOffer->SetTimerText(bonus->TimeUntilReward());
}

}
