#pragma once
#include "engine/core/DateTime.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "protocol/records/shared/LeaderboardEvent.h"

namespace kivo {

class NetworkGameData;

// The event's rules, and the room in which the player competes.
class LeaderboardEventInfoRepresentation {
public:
    using Info = DataMainServer::LeaderboardEvent::LeaderboardEventInfo;
    using Room = DataMainServer::LeaderboardEvent::LeaderboardEventRoomInfo;
    void Inject(Container& c);

    Shared<Info> LeaderboardEventInfo; // either may be none
    Shared<Room> LeaderboardEventRoomInfo;
    Event<> OnInfoChanged;

    void SetEventInfo(const Shared<Info>& info);
    void SetRoomInfo(const Shared<Room>& room);

    int CurrentRankInRoom() const; // from 1; 0 in a room without him, -1 without a room
    bool IsInAnyRoom() const { return CurrentRankInRoom() > 0; }
    DataMainServer::LeaderboardEvent::RewardStep RewardAt(int position) const; // from 0

private:
    UserRepStorage* user = nullptr;
};

// Board Brawl, and Peace and Roll: two wins against strangers qualify for a room, whose best are paid at the end.
class LeaderboardGameEventManager : public Initializable, public Mortal {
public:
    static constexpr const char* QUALIFICATION_DATA_PREFS_KEY = "QUALIFICATION_DATA_PREFS_KEY";
    static constexpr int QUALIFICATION_REQUIRED_WINS = 2;
    void Inject(Container& c);
    void Initialize() override;

    bool IsBoardBrawlActiveNow() const { return Runs(GameEventId::BOARD_BRAWL); }
    bool IsPeaceAndRollActiveNow() const { return Runs(GameEventId::PEACE_AND_ROLL); }
    bool IsAnyEventActiveNow() const { return IsBoardBrawlActiveNow() || IsPeaceAndRollActiveNow(); }
    bool IsQualificationStageNow() const { return IsAnyEventActiveNow() && TimeUntilQualificationEnd() > TimeSpan(); }
    bool IsActiveStageNow() const;
    bool ShouldPlayerSeeEventAsActive() const {
        return IsQualificationStageNow() || (IsActiveStageNow() && state->IsInAnyRoom());
    }
    TimeSpan TimeUntilQualificationEnd() const;
    TimeSpan TimeUntilActiveEnd() const;
    GameEventId CurrentKind() const { return state->LeaderboardEventInfo->GameEventId; }
    static const char* DialogOf(GameEventId kind);

    int QualificationWins() const; // in this event
    bool HasEnoughWinsToJoin() const { return QualificationWins() >= QUALIFICATION_REQUIRED_WINS; }
    void TryIncrementQualificationWinCount();
    void TryJoinRoom();
    void LoggedIn(); // a join that failed is tried again
    bool DidQualifyRecently = false;

    Shared<PersistentNotification> GetUnclaimedRewardsPersistentNotifcation() const;
    bool HasUnclaimedRewards() const { return static_cast<bool>(GetUnclaimedRewardsPersistentNotifcation()); }

    void AddPoints(int points);     // for testers; the server counts the games
    Event<int, int> OnPointsEarned; // before, earned

private:
    bool Runs(GameEventId kind) const { return state->LeaderboardEventInfo && calendar->IsEventActive(kind); }
    void GameWon(const std::string& winnerId, const NetworkGameData& game);

    Container* project = nullptr;
    LeaderboardEventInfoRepresentation* state = nullptr;
    PersistentNotificationsManager* notifications = nullptr;
    UserRepStorage* user = nullptr;
    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
    int lastKnownScore = -1;
};

}
