#pragma once
#include "engine/core/Enum.h"
#include "game/net/Neighbours.h"
#include "protocol/records/shared/GameJoinData.h"
#include "protocol/records/shared/User.h"

#include <map>
#include <optional>

namespace kivo {

class Container;

KIVO_ENUM(MatchType, BET, RANKED_TOURNAMENT, ARENA, JUST_GIN)

// What a match is played for.
struct MatchData {
    std::string RoomId;
    kivo::MatchType MatchType = kivo::MatchType::BET;
    std::int64_t BetCoins = 0;
    std::optional<std::string> OverrideBoardId; // a table look instead of the room's own
    bool FromInvite = false;
    std::optional<std::string> CustomMatchName; // shown instead of the room's

    bool operator==(const MatchData&) const = default;
};

// The running network game: what was asked for, how to get back into it, and who plays.
class NetworkGameData {
public:
    using JoinData = DataMainServer::Matchmaking::GameJoinData;
    using SpectateData = DataMainServer::Matchmaking::GameSpectateData;
    using UserRep = DataMainServer::UserRep;

    std::optional<kivo::MatchData> MatchData;
    std::int32_t OpponentUserSeatId = 0;

    const Shared<JoinData>& GameJoinData() const { return joinData; }
    void SetGameJoinData(Shared<JoinData> data); // who joins doesn't watch
    Shared<SpectateData> GameSpectateData;
    std::optional<std::string> EndToldOf; // the game whose end has reached those who count games

    std::int32_t MySeatId() const { return joinData->SeatId; }
    std::map<std::int32_t, Shared<UserRep>>& SeatUserReps(); // by seat
    Shared<UserRep> OpponentUserRep() const;                 // throws where there is no entry for that seat

    // The stored form. Reading throws for what can't be read.
    std::string ToJson() const;
    static NetworkGameData FromJson(const std::string& text);

private:
    Shared<JoinData> joinData;
    std::optional<std::map<std::int32_t, Shared<UserRep>>> seatUserReps;
};

// Keeps the record, and a copy on the device with which a restarted game finds back to the table.
class NetworkGameDataProvider {
public:
    NetworkGameData Data;

    std::string NetworkGameDataKey() const;
    void SaveRestorationData();
    // False for a record that can't be read; it is deleted, so that it spoils no later start.
    [[nodiscard]] bool RestoreData();
    void RemoveRestorationData(); // Data stays
    bool HasRestorationData() const;

    void Inject(Container& c);

private:
    ILocalUser* localUser = nullptr;
};

}
