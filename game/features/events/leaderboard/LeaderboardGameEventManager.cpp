/*
 * Takes the player through the leaderboard event: wins are counted in the preferences, enough of
 * them ask the server for a room, and the room's list gives his rank. A won game leads through
 * GameWon and TryIncrementQualificationWinCount to TryJoinRoom, which a log-in also calls.
 * LeaderboardEventInfoRepresentation holds the event and the room and raises OnInfoChanged when
 * either is replaced. The times and CurrentKind read the event info unchecked, so callers first
 * make sure that an event is active.
 */
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/LeaderboardGameEventService.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace brawl_records = DataMainServer::LeaderboardEvent;

void LeaderboardEventInfoRepresentation::Inject(Container& c) {
    c(user);
}

void LeaderboardEventInfoRepresentation::SetEventInfo(const Shared<Info>& info) {
    LeaderboardEventInfo = info;
    OnInfoChanged.RaiseGuarded("change of the leaderboard event");
}

void LeaderboardEventInfoRepresentation::SetRoomInfo(const Shared<Room>& room) {
    LeaderboardEventRoomInfo = room;
    OnInfoChanged.RaiseGuarded("change of the leaderboard event");
}

// The rank is the place in the list, not worked out from scores, so the list must arrive sorted.
// Participants without a UserRep are passed over but still take up their place.
int LeaderboardEventInfoRepresentation::CurrentRankInRoom() const {
    if (!LeaderboardEventRoomInfo)
        return -1;
    const auto& players = LeaderboardEventRoomInfo->ParticipantsSortedByPoints;
    for (int i = 0; i < std::ssize(players); ++i)
        if (players[i]->UserRep && players[i]->UserRep->UserId == user->UserId())
            return i + 1;
    return 0;
}

// Takes the first step that reaches the position, so the steps must ascend. With steps at 0, 2 and
// 9, position 1 gets the step at 2, and position 10 gets an empty reward. The event info must be
// set.
brawl_records::RewardStep LeaderboardEventInfoRepresentation::RewardAt(int position) const {
    for (const auto& step : LeaderboardEventInfo->SortedRewardSteps)
        if (step->MinimalRequiredRank >= position)
            return *step;
    return {};
}

void LeaderboardGameEventManager::Inject(Container& c) {
    project = &c;
    c(state, notifications, user, mainServer, calendar);
}

void LeaderboardGameEventManager::Initialize() {
    project->Get<UserWinCountTracker>()->OnGameWonByPlayer.Subscribe(this, &LeaderboardGameEventManager::GameWon);
}

void LeaderboardGameEventManager::LoggedIn() {
    // Forgets the score of the earlier session, so AddPoints reads it from the room again.
    lastKnownScore = -1;
    mainServer->RunAfterAuthentication({this, &LeaderboardGameEventManager::TryJoinRoom});
}

bool LeaderboardGameEventManager::IsActiveStageNow() const {
    // Exactly at the end of the qualification its remaining time is zero, which no longer counts
    // there but does count here, so the stages neither overlap nor leave a gap.
    return IsAnyEventActiveNow() && !IsQualificationStageNow() && TimeUntilActiveEnd() >= TimeSpan();
}

TimeSpan LeaderboardGameEventManager::TimeUntilQualificationEnd() const {
    return UtcMoment(state->LeaderboardEventInfo->QualificationEndTimeTicks) - DateTime::UtcNow();
}

TimeSpan LeaderboardGameEventManager::TimeUntilActiveEnd() const {
    return UtcMoment(state->LeaderboardEventInfo->EventEndTimeTicks) - DateTime::UtcNow();
}

const char* LeaderboardGameEventManager::DialogOf(GameEventId kind) {
    return kind == GameEventId::PEACE_AND_ROLL ? "UI/PeaceAndRollMenuDialog" : "UI/BoardBrawlMenuDialog";
}

// Wins count only if they were saved since this event began: a record saved at tick 900 gives 0
// for an event that started at 1000. A missing or mistyped entry throws and also ends in 0, and a
// stored 5 is cut to 2.
int LeaderboardGameEventManager::QualificationWins() const {
    try {
        const auto stored = nlohmann::json::parse(KivoPlayerPrefs::GetString(QUALIFICATION_DATA_PREFS_KEY));
        if (state->LeaderboardEventInfo &&
            stored.at("SaveTimeUtcTicks").get<std::int64_t>() >= state->LeaderboardEventInfo->EventStartTimeTicks)
            return std::clamp(stored.at("QualificationData").at("Wins").get<int>(), 0, QUALIFICATION_REQUIRED_WINS);
    } catch (const nlohmann::json::exception&) { // none was stored, or it is damaged
    }
    return 0;
}

void LeaderboardGameEventManager::GameWon(const std::string& winnerId, const NetworkGameData& game) {
    // Someone else's win, a game from an invitation and a win by a player who already has a room
    // do not count, nor does one against a friend, as tested below.
    if (!IsAnyEventActiveNow() || winnerId != user->UserId() || state->IsInAnyRoom() ||
        (game.MatchData && game.MatchData->FromInvite))
        return;
    if (!project->Get<FriendsManager>()->IsYourFriend(game.OpponentUserRep()->UserId))
        TryIncrementQualificationWinCount();
}

void LeaderboardGameEventManager::TryIncrementQualificationWinCount() {
    if (!IsAnyEventActiveNow())
        return;
    const nlohmann::ordered_json record{
        {"SaveTimeUtcTicks", DateTime::UtcNow().Ticks()},
        {"QualificationData", {{"Wins", std::min(QualificationWins() + 1, QUALIFICATION_REQUIRED_WINS)}}}};
    KivoPlayerPrefs::SetString(QUALIFICATION_DATA_PREFS_KEY, record.dump());
    // Saved before the join is tried, so the wins are still there for another try if the call
    // fails.
    KivoPlayerPrefs::Save();
    TryJoinRoom();
}

// May be called at any time, as it checks every condition itself. Wins after the qualification has
// ended are stored but no longer lead to a room.
void LeaderboardGameEventManager::TryJoinRoom() {
    if (!IsQualificationStageNow() || state->IsInAnyRoom() || !HasEnoughWinsToJoin())
        return;
    mainServer->LeaderboardGameEventService->JoinLeaderboardEvent(brawl_records::JoinLeaderboardEventReq())
        .SetTarget(this)
        .TakeLateAnswer()
        .OnComplete([this](const brawl_records::JoinLeaderboardEventRes& answer) {
            // Set before the room, because SetRoomInfo raises OnInfoChanged and its listeners may
            // already look at this flag.
            DidQualifyRecently = true;
            state->SetRoomInfo(answer.SelfRoomInfo);
            Banners::DisplayNotification(Translator::T(CurrentKind() == GameEventId::PEACE_AND_ROLL
                                                           ? "PEACE_AND_ROLL_QUALIFICATION_SUCCESS"
                                                           : "BOARD_BRAWL_QUALIFICATION_SUCCESS"));
            Analytics::Event("LeaderboardEventPlayerJoined", {{"EventId", CurrentKind()}});
        });
}

Shared<PersistentNotification> LeaderboardGameEventManager::GetUnclaimedRewardsPersistentNotifcation() const {
    for (const auto& notification : notifications->GetAll())
        if (notification->Type == PersistentNotificationType::BoardBrawlReward ||
            notification->Type == PersistentNotificationType::PeaceAndRollReward)
            return notification;
    return nullptr;
}

void LeaderboardGameEventManager::AddPoints(int points) {
    if (!IsAnyEventActiveNow())
        return;
    if (points < 1)
        return Log::Error("Points should be a positive integer.");
    if (!state->IsInAnyRoom())
        return;
    // Below 1 the score is not known yet, or is zero, and is read from the room. IsInAnyRoom has
    // ensured a rank of at least 1, so the index is valid.
    if (lastKnownScore < 1)
        lastKnownScore = static_cast<int>(
            state->LeaderboardEventRoomInfo->ParticipantsSortedByPoints[state->CurrentRankInRoom() - 1]->Score);
    brawl_records::AddLeaderboardEventPointsReq request;
    request.PointsCount = points;
    mainServer->LeaderboardGameEventService->AddLeaderboardEventPoints(request).SetTarget(this).OnComplete(
        [this, points] {
            // The exchange hands out the old score while storing the new one: 5 points on 40 raise
            // (40, 5) and leave 45. This waits for the server's success, so a failed call changes
            // nothing.
            OnPointsEarned.RaiseGuarded("points of the leaderboard event",
                                        std::exchange(lastKnownScore, lastKnownScore + points), points);
        });
}

}
