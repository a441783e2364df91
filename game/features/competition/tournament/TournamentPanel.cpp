/*
 * Loads the weekly tournament and the player's standing in it, and shows both. Open copies the
 * last match from the record, Ask fetches the week and then the standing, and Fill stores them,
 * sets up the tabs and selects a rank, which Select passes on to rankPanel. Entering a rank loads
 * everything again, as does the passing of the weekly reset, which Update watches while it counts
 * down. OfferResult and IsResumed work on Open's copies and the newest standing, so they need both
 * steps done.
 */
#include "game/features/competition/tournament/TournamentPanel.h"

#include "game/features/competition/tournament/TournamentRanks.h"
#include "game/features/quests/QuestManager.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/Entrances.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/RankedTournamentService.h"

namespace kivo {

KIVO_COMPONENT(TournamentPanel)

static int CompletedRankOf(const PersistentNotification& prize) {
    using RankedUp = DataMainServer::PersistentNotifications::NotificationTournamentRankedUp;
    // Data that can't be read as a rank-up gives rank 0, so the callers need no check of their
    // own.
    const Shared<RankedUp> data = NetworkUtil::TryDeserializeThrift<RankedUp>(prize.Data);
    return data ? +data->CompletedRankNo : 0;
}

void TournamentPanel::Describe(Fields& f) {
    CompetitionPanel::Describe(f);
    f("weekText", weekText).Required()("timeLeftText", timeLeftText).Required()("rankPanel", rankPanel).Required();
    f("completeOverlay", completeOverlay).Required()("rankButtons", rankButtons).Required();
    f("TimeLeftHighlight", TimeLeftHighlight)("RanksHighlight", RanksHighlight)("RewardHighlight", RewardHighlight);
    f("PlayHighlight", PlayHighlight)("EnterRankHighlight", EnterRankHighlight);
}

void TournamentPanel::Inject(Container& c) {
    CompetitionPanel::Inject(c);
    c(tournament, record, rooms);
}

void TournamentPanel::Awake() {
    CompetitionPanel::Awake();
    // Entering changes the standing, so all is fetched anew. The rank number can be ignored,
    // because Fill finds the active rank in the answer.
    rankPanel->OnRankEnter.Subscribe(this, [this](int) { Load(); });
    rankPanel->OnEnterFailed.Subscribe(this, &TournamentPanel::LoadOnceLoggedIn);
    for (const Ref<TournamentRankButton>& tab : rankButtons)
        tab->OnSelect.Subscribe(this, &TournamentPanel::Select);
}

void TournamentPanel::Open() {
    // Copied before the server is asked, since Fill writes the new standing into this same record.
    // Without an earlier standing both the points and the rank become 0, and OfferResult then
    // offers nothing.
    const TournamentData& before = record->Data;
    hasLastMatchResult = before.HasLastMatchResult;
    lastMatchWon = before.LastMatchWon;
    lastMatchWeekId = before.LastMatchWeekId;
    lastGameIndex = before.SelfRankData ? +before.SelfRankData->ActiveRankPoints : 0;
    lastActiveRankNo = before.SelfRankData ? +before.SelfRankData->ActiveRankNo : 0;
    music->ChangeToTournamentMusic();
}

void TournamentPanel::Ask(int number) {
    namespace Ranked = DataMainServer::RankedTournament;
    // Each callback first checks that its number is still awaited, so a late answer can't
    // overwrite the content of a newer load.
    const auto failed = [this, number] {
        if (IsAwaited(number))
            LoadFailed();
    };
    const auto onStanding = [this, number](const GetSelfRankDataRes& standing) {
        if (IsAwaited(number))
            Fill(standing);
    };
    connection->RankedTournamentService->GetTournamentInfo(Ranked::GetTournamentInfoReq())
        .SetTarget(this)
        .OnComplete([=, this](const GetTournamentInfoRes& week) {
            if (!IsAwaited(number))
                return;
            tournament->SetTournamentInfo(week);
            // Asked for only after the week is stored, because Fill reads TournamentInfo. Both
            // requests share one failure handler, so it doesn't matter which of them fails.
            connection->RankedTournamentService->GetSelfRankData(Ranked::GetSelfRankDataReq())
                .SetTarget(this)
                .OnComplete(onStanding)
                .OnFailed(failed);
        })
        .OnFailed(failed);
}

void TournamentPanel::Fill(const GetSelfRankDataRes& standing) {
    const Shared<GetTournamentInfoRes> week = tournament->TournamentInfo;
    selfRankDataRes = standing;
    record->Data.SetEnteredTournamentData(week, selfRankDataRes);
    ShowContent(week->RewardTrophyId);
    weekText->SetText(Translator::T(LocKey::TOURNAMENT_BUTTON_WEEK, +week->WeekId));
    // No countdown value is negative, so -1 makes the next Update write the text even if the time
    // left is the same.
    secondsShown = -1;
    reset = week->ResetTimeUTCTicks; // a log-in may already tell of the next

    for (const Ref<TournamentRankButton>& tab : rankButtons)
        tab->SetSelfRankInfo(standing, tournament->GetBoardId(tab->RankNo));
    const int ranks = static_cast<int>(rankButtons.size());
    // Select gets at least 1, so 0 keeps it from returning early. Without this a reload that ends
    // on the same rank would leave the old standing in rankPanel.
    selectedRankNo = 0;
    // The active rank comes first, otherwise the one after the last completed. With five tabs, 2
    // completed and none active this gives 3; with all 5 completed, 6 is clamped to 5. There must
    // be at least one tab, as the upper bound may not fall below 1.
    Select(std::clamp(standing.IsActiveInRank ? +standing.ActiveRankNo : standing.CompletedRankNo + 1, 1, ranks));
    completeOverlay->SetActive(standing.CompletedRankNo >= ranks);
    Loaded();
}

void TournamentPanel::Select(int rankNo) {
    // Stores the new number and compares the old one in a single step, so a click on the selected
    // tab changes nothing.
    if (std::exchange(selectedRankNo, rankNo) == rankNo)
        return;
    for (const Ref<TournamentRankButton>& tab : rankButtons)
        tab->SetSelected(tab->RankNo == rankNo);
    // If the rank has no room info, the tabs change but rankPanel keeps the rank it showed before.
    if (const auto rank = rooms->FindTournamentRankInfo(rankNo))
        rankPanel->Show(tournament->TournamentInfo, rank, selfRankDataRes);
}

void TournamentPanel::Update() {
    if (!isLoaded)
        return;
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // Negative once the reset has passed. The exchange of resetSeen stands last in the condition
    // below, so a reset is marked as seen only when the five seconds are over and the player is
    // logged in; until then the test is repeated.
    const TimeSpan left = UtcMoment(reset) - DateTime::UtcNow();
    // The next week's ladder begins anew. It is asked for once, and late: this clock may be ahead of the server's.
    if (left.TotalSeconds() < -5 && connection->IsAuthenticated() && std::exchange(resetSeen, reset) != reset)
        return Load();
    // Holds the display at zero between the reset and the reload.
    std::int64_t seconds = std::max<std::int64_t>(0, static_cast<std::int64_t>(left.TotalSeconds()));
    // From one day upward only whole days count, so the text changes once a day: 200000 seconds
    // become 172800 and show as 2 days.
    if (seconds >= day)
        seconds -= seconds % day;
    // Runs each frame, but builds a text only when the number to be shown has changed.
    if (std::exchange(secondsShown, seconds) == seconds)
        return;
    // 3725 seconds, for instance, are given as 1, 2 and 5.
    timeLeftText->SetText(seconds >= day ? Translator::T(LocKey::TOURNAMENT_DAYS_LEFT, seconds / day)
                                         : Translator::T(LocKey::TOURNAMENT_TIME_LEFT, seconds / hour,
                                                         seconds % hour / minute, seconds % minute));
}

void TournamentPanel::OfferResult() {
    // The rank of the last match is the one that Open copied, not the one in the new standing.
    // Rank 0 or an unknown rank ends the matter here.
    const Shared<RoomInfoTournamentRank> rank =
        lastActiveRankNo > 0 ? rooms->FindTournamentRankInfo(lastActiveRankNo) : nullptr;
    if (!rank)
        return;
    const GetSelfRankDataRes& now = *selfRankDataRes;
    // It may be offered more than once, and by then the record knows only the points after the loss.
    if (now.CanResume) {
        record->Data.SetLastMatchResult(lastMatchWon, lastMatchWeekId);
        lastGameIndex = now.ResumeActiveRankPoints;
    }
    const int stage = TournamentStage::GetStageNumber(rank->RequiredPoints, now.ActiveRankNo, now.ActiveRankPoints);
    // Kept for IsResumed, which compares later standings with it.
    pointsIfResumed = now.ResumeActiveRankPoints;
    // The price is passed only if the match can be resumed; otherwise the dialog gets none.
    QueueResult(ResumeTournamentDialog::resource, {stage, lastGameIndex, rank->RequiredPoints, lastMatchWon},
                now.CanResume ? std::optional<int>(now.ResumeChargesPrice) : std::nullopt);
}

bool TournamentPanel::IsResumed() const {
    // If 4 points were on offer, this holds once the offer is gone and the active points are 4. An
    // offer that has gone with any other number of points was not taken up.
    return !selfRankDataRes->CanResume && selfRankDataRes->ActiveRankPoints == pointsIfResumed;
}

void TournamentPanel::ForgetResult() {
    record->Data.ClearLastMatchResult();
}

std::string TournamentPanel::PrizeText(const PersistentNotification& prize) const {
    return Translator::T(LocKey::CLAIM_COINS_TOURNAMENT_RANK_COMPLETE, CompletedRankOf(prize));
}

Callback<> TournamentPanel::CountingClaim(const Shared<PersistentNotification>& prize) const {
    // Captures the prize and the two services but not the panel, so it doesn't need the panel to
    // be alive. The coin amount is read when the callback runs, not when it is made.
    return [prize, quests = scene->Get<IQuestEventHandler>(), me = scene->Get<UserRepStorage>()] {
        quests->HandleQuestEvent(QuestType::RANK_UP_IN_TOURNAMENT);
        Analytics::Event(AnalyticsEvents::TournamentClaimCoins,
                         {{"CompletedRankNo", CompletedRankOf(*prize)},
                          {"RewardCoins", CoinsOf(*prize)},
                          {"CurrentCoinAmount", +me->UserRepData()->Coins}});
    };
}

void TournamentPanel::StartTutorial() {
    entrances->TournamentTutorial();
}

}
