/*
 * Shows a running battle and keeps it current while the view is enabled. Show puts the own club on
 * the left, sets the scores without animation and subscribes to the battle's news. Each new log
 * passes through HandleNewLogEvt, which feeds the banner and the log list and sends the points
 * flying. The score changes when the flight hits, through DisplayScoreAndRelatedUI, which keeps
 * the last set points; from these Update derives the bar, while ShowTexts writes numbers and
 * markers. Show has to come first, since it sets the battle state and the sides.
 */
#include "game/features/clubs/clash/ClubClashDialogBattlePhaseView.h"

#include "engine/core/Random.h"
#include "game/features/clubs/clash/MockClubData.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/table/game/GameController.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(ClubClashDialogBattlePhaseView)

float ClubClashDialogBattlePhaseView::BarFill(std::int64_t lead, int knockoutLead, float margin, float hitOffset) {
    // At least 1, so that the division below has a positive divisor and a draw never counts as
    // domination.
    knockoutLead = std::max(1, knockoutLead);
    // From domination on the bar is full or empty, and neither margin nor hit offset applies.
    if (std::abs(lead) >= knockoutLead)
        return lead > 0 ? 1.0f : 0.0f;
    // A draw gives 0.5. With a lead of 30, a knockout lead of 100, a margin of 0.05 and no hit,
    // share is 0.5 + 30 / 200 = 0.65 and the result is 0.05 + 0.9 * 0.65 = 0.635.
    const float share = 0.5f + static_cast<float>(lead) / (2.0f * static_cast<float>(knockoutLead));
    return margin + (1 - 2 * margin) * std::clamp(share + hitOffset, 0.0f, 1.0f);
}

void ClubClashDialogBattlePhaseView::Side::Describe(Fields& f) {
    f("club", club)("score", score)("lead", lead)("knockoutPoints", knockoutPoints)("winning", winning);
    f("dominating", dominating)("hex", hex)("anim", anim)("color", color);
}

void ClubClashDialogBattlePhaseView::Describe(Fields& f) {
    f("left", left)("right", right)("_fadeInOut", _fadeInOut)("_endBattleTimer", _endBattleTimer)("_scoreBar",
                                                                                                  _scoreBar);
    f("_availableWhenDraw", _availableWhenDraw)("_knot", _knot)("_battleLogsView", _battleLogsView);
    f("_recentLogFade", _recentLogFade)("_recentLogView", _recentLogView)("_hitOffsetAnimLeftEarned",
                                                                          _hitOffsetAnimLeftEarned);
    f("_allowSubscribingForLogEvts", _allowSubscribingForLogEvts)("OpenOpponent",
                                                                  &ClubClashDialogBattlePhaseView::OpenOpponent);
}

void ClubClashDialogBattlePhaseView::Inject(Container& c) {
    container = &c;
    c(_clubInfoRepresentation, _clubClashRepStorage, _eventBroadcastSubscriber, _frameRateControl);
}

// Uses default-made rules while the storage has none. The lower bound of 1 keeps ShowTexts from
// marking both clubs as dominating at a draw, when both leads are 0.
int ClubClashDialogBattlePhaseView::KnockoutPoints() const {
    const auto& rules = _clubClashRepStorage->ClubClashGeneralFeatureInfo();
    return std::max<int>(
        1, (rules ? *rules : ClashWire::ClubClashGeneralFeatureInfo()).ClashPointsLeadRequiredForKnockout);
}

void ClubClashDialogBattlePhaseView::Show(const ClashWire::ClubClashStateOfClub_FullInfo& info) {
    // The old subscription and flights end before the new state is set, so that a late hit cannot
    // write the previous battle's score over it.
    StopListening();
    _fadeInOut->FadeIn(0.25f);
    StopAnimations();
    if (_recentLogFade)
        _recentLogFade->FadeOut(0);
    const auto& battle = *(_currentClashBattleState = info.MediumInfo->CurrentClashBattleState);
    _endBattleTimer->SetTimestampUTC(battle.EndTimeTicksUtc);
    // Club1 goes left unless Club2 is the own club, so it also stands left when neither is. Later
    // logs name their scores by Club1 and Club2 and are turned round by this flag.
    const bool first = _leftClubIsClub1 = info.Club2->Id != OwnClub::Id(*_clubInfoRepresentation);
    left.club->Set(first ? info.Club1 : info.Club2);
    right.club->Set(first ? info.Club2 : info.Club1);
    _opponentClubId = (first ? info.Club2 : info.Club1)->Id;
    for (const Side* side : {&left, &right})
        side->knockoutPoints->SetText(std::to_string(KnockoutPoints()));
    DisplayScoreAndRelatedUI(first ? battle.ScoreClub1 : battle.ScoreClub2,
                             first ? battle.ScoreClub2 : battle.ScoreClub1, false);
    if (_battleLogsView)
        _battleLogsView->Set(first, info.ClubClashBattleContributionLogs);
    // Listen builds its channel name from the battle state stored above. Only Show starts
    // listening, so after OnDisable another Show is needed before news arrives again.
    if (_allowSubscribingForLogEvts && IsActiveAndEnabled())
        Listen();
}

// Only fades: the subscription ends in OnDisable or at the next Show.
void ClubClashDialogBattlePhaseView::Hide() {
    _fadeInOut->FadeOut(0.25f);
}

void ClubClashDialogBattlePhaseView::Listen() {
    using News = ClashWire::NewClashBattleLogAppearedEvt;
    // Logs handed over as a batch and those that arrive singly take the same way through
    // HandleNewLogEvt.
    _subscription = _eventBroadcastSubscriber->Subscribe<News>(
        "ClubClashBattleContributions_" + _currentClashBattleState->ClashId, 0,
        [this](const auto& recent) {
            for (const Shared<News>& news : recent)
                HandleNewLogEvt(*news);
        },
        [this](const News& news) { HandleNewLogEvt(news); }, CancellationTarget::Create(this));
    if (MockClubData::ShouldShowMockData())
        inventing = StartRoutine(InventContributions());
}

void ClubClashDialogBattlePhaseView::StopListening() {
    std::exchange(_subscription, {}).Unsubscribe();
    inventing.Stop();
}

// Runs until StopListening. Each round passes on the current battle state, which HandleNewLogEvt
// then replaces with the one in the event.
Routine ClubClashDialogBattlePhaseView::InventContributions() {
    for (;;) {
        co_await Seconds(Random::Shared().Range(2.0f, 5.0f));
        HandleNewLogEvt(MockClubData::MockBattleLog(*container->Get<FakeUserRep>(), *_currentClashBattleState));
    }
}

void ClubClashDialogBattlePhaseView::HandleNewLogEvt(const ClashWire::NewClashBattleLogAppearedEvt& event) {
    if (!IsActiveAndEnabled())
        return;
    const auto contribution = std::make_shared<ClashContribution>(_leftClubIsClub1, event.ContributionLog);
    if (_recentLogFade && _recentLogView) {
        _recentLogFade->FadeOut(0);
        _recentLogFade->FadeIn(0.25f);
        _recentLogView->SetState(contribution);
        // The pending fade-out belongs to the previous log; left running, it would hide this one
        // before its 2.5 seconds are over.
        bannerEnd.Stop();
        bannerEnd = RunAfter(2.5f, [this] { _recentLogFade->FadeOut(0.25f); });
    }
    if (_battleLogsView)
        _battleLogsView->AddSortedByTime(_leftClubIsClub1, event.ContributionLog);
    // The event carries whole scores, not differences, so a flight cut short by the next log loses
    // no points: the next hit sets the full score.
    const auto& after = *(_currentClashBattleState = event.BattleStateAfterContribution);
    FlyPoints(contribution->IsForLeft(), event.ContributionLog->ContributorUserRep,
              _leftClubIsClub1 ? after.ScoreClub1 : after.ScoreClub2,
              _leftClubIsClub1 ? after.ScoreClub2 : after.ScoreClub1);
}

void ClubClashDialogBattlePhaseView::Replay(const ClashWire::ClashBattleContributionEvt& own,
                                            const Shared<DataMainServer::UserRep>& user) {
    if (!IsActiveAndEnabled())
        return;
    StopAnimations();
    // With 120 points before and 15 contributed, the view jumps back to 120 and reaches 135 when
    // the points hit.
    DisplayScoreAndRelatedUI(own.PointsBeforeContributorsClub, own.PointsOpponentClub, false);
    RunAfter(0.5f, [this, own, user] {
        FlyPoints(true, user, own.PointsBeforeContributorsClub + own.ContributedPoints, own.PointsOpponentClub);
    });
}

// Also clears the offset, so that a hit cut short does not leave the bar shifted.
void ClubClashDialogBattlePhaseView::StopAnimations() {
    left.anim->Stop();
    right.anim->Stop();
    hit.Kill();
    _hitOffset = 0;
}

// The bar gives way under the hit before it moves on.
void ClubClashDialogBattlePhaseView::FlyPoints(bool fromLeft, const Shared<DataMainServer::UserRep>& contributor,
                                               int leftAfter, int rightAfter) {
    StopAnimations();
    (fromLeft ? left : right).anim->Play(contributor, {this, [=, this] {
                                                           hit = Tween::Progress(
                                                                     [=, this](float t) {
                                                                         // One curve serves both sides: its sign is turned
                                                                         // when the left club earned the points.
                                                                         _hitOffset =
                                                                             _hitOffsetAnimLeftEarned.Evaluate(t) *
                                                                             (fromLeft ? -1.0f : 1.0f);
                                                                     },
                                                                     1, this)
                                                                     .OnComplete(this, [this] { _hitOffset = 0; });
                                                           // Runs at the hit, not at the start of the flight,
                                                           // so the old score stands until the points arrive.
                                                           DisplayScoreAndRelatedUI(leftAfter, rightAfter, true);
                                                       }});
}

void ClubClashDialogBattlePhaseView::DisplayScoreAndRelatedUI(int leftPoints, int rightPoints, bool animate) {
    counting.Kill();
    // The new points are stored at once, so Update moves the bar straight away while the texts are
    // still counting.
    const int leftBefore = std::exchange(_lastSetPointsLeft, leftPoints),
              rightBefore = std::exchange(_lastSetPointsRight, rightPoints);
    // A contribution changes one side's score. When both differ from what was shown, the texts
    // jump to the new values instead of counting.
    if (!animate || (leftBefore != leftPoints && rightBefore != rightPoints))
        return ShowTexts(leftPoints, rightPoints);
    const auto between = [](int from, int to, float t) {
        // Halfway from 120 to 135 this is 127.5, shown as 128.
        return static_cast<int>(std::lround(std::lerp(double(from), double(to), double(t))));
    };
    counting = Tween::Progress(
        [=, this](float t) { ShowTexts(between(leftBefore, leftPoints, t), between(rightBefore, rightPoints, t)); },
        0.5f, this);
}

void ClubClashDialogBattlePhaseView::ShowTexts(int leftPoints, int rightPoints) {
    const int knockout = KnockoutPoints();
    // Called once for each side with the lead as that side sees it. At 250 to 130 with a knockout
    // lead of 100, the left club gets 120 and is dominating; the right gets -120, so its lead is
    // hidden and its hex takes the left club's colour.
    const auto show = [&](const Side& side, int points, std::int64_t lead, const Side& other) {
        side.score->SetText(std::to_string(points));
        side.lead->SetText(std::to_string(lead));
        side.lead->SetActive(lead > 0);
        side.winning->SetActive(lead > 0 && lead < knockout);
        side.dominating->SetActive(lead >= knockout);
        side.hex->SetColor(-lead >= knockout ? other.color : side.color);
    };
    // Widened before subtracting, so that the difference of two int scores cannot overflow.
    const std::int64_t lead = std::int64_t{leftPoints} - rightPoints;
    show(left, leftPoints, lead, right);
    show(right, rightPoints, -lead, left);
    _availableWhenDraw->SetActive(lead == 0);
    _knot->SetActive(std::abs(lead) < knockout);
}

void ClubClashDialogBattlePhaseView::Update() {
    constexpr float marginUnits = 15;
    _frameRateControl->BurstToHighFPS(0.3f);
    // At least 60 units, so that a parent without width causes no division by zero and the margin
    // stays at 0.25 or less.
    const float width = std::max(_scoreBar->GetTransform().Parent()->GetRect().GetRect().Width(), 4 * marginUnits);
    const float fill = BarFill(std::int64_t{_lastSetPointsLeft} - _lastSetPointsRight, KnockoutPoints(),
                               marginUnits / width, _hitOffset);
    _scoreBar->Set(fill, 0);
    // Measured from the middle of the bar: a fill of 0.635 on a width of 300 puts the knot at
    // 40.5.
    _knot->SetAnchoredPosition({(fill - 0.5f) * width, 0});
}

void ClubClashDialogBattlePhaseView::OpenOpponent() {
    // Does nothing before Show has set an opponent, or while the container has a GameController.
    if (!_opponentClubId.empty() && !container->Has<GameController>())
        ClubDialog::Open(*container->Get<DialogManager>())->OpenClubPanel(_opponentClubId);
}

}
