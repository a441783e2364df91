/*
 * Shows what a win has paid once the claimer reports the claim. PostStart subscribes Display to
 * that event; Display fills the texts and gives the base class a schedule, which starts FlyRewards
 * when it begins. FlyRewards plays the battle pass item if a season runs, then lets the match's
 * own rewards display animate its coins.
 */
#include "game/features/events/hot_board/HotBoardCoinsDisplay.h"
#include "engine/ui/Text.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/match/ending/MatchRewards.h"
#include "game/foundation/helpers/Numbers.h"

namespace kivo {

KIVO_COMPONENT(HotBoardCoinsDisplay)

void HotBoardCoinsDisplay::Describe(Fields& f) {
    GamePointsDisplay::Describe(f);
    f("_coinsText", _coinsText)("_seasonPassPoints", _seasonPassPoints);
    f("_coinsAnimSource", _coinsAnimSource)("_bpPointItem", _bpPointItem);
}

void HotBoardCoinsDisplay::Inject(Container& c) {
    GamePointsDisplay::Inject(c);
    c(claimer, pass);
}

void HotBoardCoinsDisplay::PostStart() {
    claimer->OnClaimed.Subscribe(this, &HotBoardCoinsDisplay::Display);
}

void HotBoardCoinsDisplay::Display(const ClaimWinRes& claim) {
    const bool passRuns = pass->IsSeasonRunning();
    // A claim without a HotBoardState counts as 0 wins; the coins it earned are shown all the
    // same.
    const int wins = claim.HotBoardState ? claim.HotBoardState->SelfCurrentWins : 0;
    _coinsText->SetText("+" + GameUtil::FormatWithCommas(claim.CoinsEarned));
    _seasonPassPoints->SetText("+" + std::to_string(HotBoard::GetBattlePassPoints(wins)));
    // Switches the parent rather than the text, so whatever else sits under that parent goes with
    // it when no season runs.
    _seasonPassPoints->GetTransform().Parent()->SetActive(passRuns);
    ScheduleDisplay({.OldTotalPoints = wins, // as soon as it appears
                     .AddPlusSignToPoints = true,
                     .PlayStandardPointsEarningAnimation = false,
                     .DisableSelfInsteadOfParent = true,
                     .AdditonalStayShownTime = 3,
                     .RunAtStart = {this, [this, passRuns] { StartRoutine(FlyRewards(passRuns)); }}});
}

Routine HotBoardCoinsDisplay::FlyRewards(bool passRuns) {
    co_await Seconds(1);
    if (passRuns) {
        _bpPointItem->SetActive(true);
        _bpPointItem->SetAnchoredPosition({0, 0});
        Tween::Sequence()
            .Append(Tween::AnchoredPosition(_bpPointItem, {50, 50}, 0.3f).Ease(Ease::OutSine))
            .Join(Tween::Scale(_bpPointItem, 2, 0.3f).From(Vec3(0)).Ease(Ease::OutSine))
            .Interval(0.12f)
            .Append(Tween::AnchoredPosition(_bpPointItem, {0, 260}, 0.3f))
            .Join(Tween::Scale(_bpPointItem, 0, 0.3f));
    }
    // The item's flight lasts 0.3 + 0.12 + 0.3 = 0.72 seconds, so it is over before the coins
    // start. Without a season the wait still applies, which keeps the coins at 2.2 seconds.
    co_await Seconds(1.2f);
    // Looked up after the waits, because the rewards display may have gone or been disabled in the
    // meantime.
    if (const auto rewards = World::Current().Find<MatchWinRewardsDisplay>(); rewards && rewards->IsActiveAndEnabled())
        rewards->AnimateCoinsToActualValue(_coinsAnimSource);
}

}
