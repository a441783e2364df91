/*
 * Shows who brought points to a battle, as rows in a log and as a flight of points to the bar. The
 * pool keeps its rows sorted by rebuilding them from the raw logs, and each row turns the scores
 * to the own club's side. The animation runs as a routine with a separate tween and reports the
 * moment of impact through a callback. Stop has to come before another Play, as it alone puts the
 * flying particle back to its start.
 */
#include "game/features/clubs/clash/ContributionViews.h"

#include "engine/motion/Tween.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/views/UserView.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(ClubClashBattleContributionLogView)
KIVO_COMPONENT(ClashBattleContributionLogsPool)
KIVO_COMPONENT(ClubClashScoreContributionAnim)

void ClubClashBattleContributionLogView::Describe(Fields& f) {
    f("_userThatEarnedPointsView", _userThatEarnedPointsView)("_earnedPointsText", _earnedPointsText);
    f("_sentAtDateText", _sentAtDateText)("_leadText", _leadText)("_background", _background);
    f("_ownBackground", _ownBackground)("_rivalBackground", _rivalBackground);
    f("_ownColor", _ownColor)("_rivalColor", _rivalColor)("_drawColor", _drawColor);
}

void ClubClashBattleContributionLogView::SetState(std::shared_ptr<ClashContribution> newData) {
    ObjectPoolItemView::SetState(newData);
    const auto& log = *newData->log;
    // Turned to the left club's view: a lead of -40 for Club1 is +40 when Club2 stands left. The
    // text shows 40 either way, and only the colour tells whose lead it is.
    const std::int64_t ownLead = std::int64_t{log.LeadForClub1After} * (newData->leftClubIsClub1 ? 1 : -1);
    _userThatEarnedPointsView->Set(log.ContributorUserRep);
    _earnedPointsText->SetText(std::to_string(log.ContributedPoints));
    _background->SetColor(newData->IsForLeft() ? _ownBackground : _rivalBackground);
    _leadText->SetText(std::to_string(std::abs(ownLead)));
    _leadText->SetColor(ownLead > 0 ? _ownColor : ownLead < 0 ? _rivalColor : _drawColor);
    ShowAge();
}

void ClubClashBattleContributionLogView::Update() {
    // Once in 60 frames is enough for a text that counts in minutes. A row that has no data yet is
    // skipped.
    if (Time::Frame() % 60 == 0 && Data())
        ShowAge();
}

void ClubClashBattleContributionLogView::ShowAge() {
    const TimeSpan age = TimeGetter::UtcNow() - UtcMoment(Data()->log->TimestampUtc);
    // The two largest units: 26 hours give "1d 2h", 90 minutes "1h 30m". A log stamped slightly
    // ahead of the clock has a negative age and also ends at "<1m".
    const std::string time = age.TotalDays() >= 1 ? Format("{0}d {1}h", age.Days(), age.Hours())
        : age.TotalHours() >= 1                   ? Format("{0}h {1}m", age.Hours(), age.Minutes())
        : age.TotalMinutes() >= 1                 ? Format("{0}m", age.Minutes())
                                                  : "<1m";
    _sentAtDateText->SetText(Translator::T(LocKey::X_TIME_AGO, time));
}

void ClashBattleContributionLogsPool::Set(bool leftClubIsClub1, std::vector<ClashContribution::Log> logs) {
    // Stable, so logs with the same timestamp keep the order in which they were passed.
    std::ranges::stable_sort(logs, std::greater(),
                             [](const ClashContribution::Log& log) { return +log->TimestampUtc; });
    Clear();
    for (const ClashContribution::Log& log : logs)
        PushTail(std::make_shared<ClashContribution>(leftClubIsClub1, log));
    ForceRefreshView();
}

void ClashBattleContributionLogsPool::AddSortedByTime(bool leftClubIsClub1, const ClashContribution::Log& log) {
    // The new log goes in front, so among equal timestamps the stable sort leaves it on top.
    std::vector<ClashContribution::Log> logs{log};
    for (const auto& item : GetAll())
        logs.push_back(item->log);
    Set(leftClubIsClub1, std::move(logs));
}

void ClubClashScoreContributionAnim::Describe(Fields& f) {
    f("_earningPointParticleExplode", _earningPointParticleExplode)("_flyParticleRt", _flyParticleRt)("_targetPos",
                                                                                                      _targetPos);
    f("_earningPointContributor", _earningPointContributor)("_fadeUser", _fadeUser)("_fadeFlying", _fadeFlying);
}

void ClubClashScoreContributionAnim::Play(const Shared<DataMainServer::UserRep>& contributor, Callback<> onHit) {
    _earningPointParticleExplode->GetTransform().SetPosition(_targetPos->Position());
    _fadeUser->FadeIn(0.25f);
    _earningPointContributor->Set(contributor);
    StartRoutine(Fly(std::move(onHit)));
}

// The flight starts after 0.4 seconds and lasts 1. InOutBack overshoots its goal and comes back,
// so the particle has already reached the target when the explosion and onHit come at 1.1 seconds;
// the explosion ends at 1.7.
Routine ClubClashScoreContributionAnim::Fly(Callback<> onHit) {
    co_await Seconds(0.3f);
    _fadeFlying->FadeIn(0.3f);
    co_await Seconds(0.1f);
    Tween::Move(_flyParticleRt, _targetPos->Position(), 1).Ease(Ease::InOutBack).OnComplete(this, [this] {
        _fadeFlying->FadeOut(0);
    });
    co_await Seconds(0.7f);
    _earningPointParticleExplode->SetActive(true);
    onHit();
    co_await Seconds(0.6f);
    _earningPointParticleExplode->SetActive(false);
    _fadeUser->FadeOut(0.25f);
}

void ClubClashScoreContributionAnim::Stop() {
    // Ends Fly before its next step, so an onHit still due is never called. The tween is not part
    // of the routine and has to be killed separately.
    StopRoutines();
    Tween::Kill(_flyParticleRt);
    _earningPointParticleExplode->SetActive(false);
    _fadeUser->FadeOut(0);
    _fadeFlying->FadeOut(0);
    _flyParticleRt->SetAnchoredPosition(_initFlyParticlePos);
}

}
