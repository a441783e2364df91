#pragma once
#include "engine/core/Container.h"
#include "game/net/NetworkGameData.h"
#include "protocol/records/shared/RoomInfos.h"

namespace kivo {

// Whether the player has so many coins. One who hasn't is told so, and shown the store.
bool HasCoinsOrOpenStore(Container& scene, std::int64_t coins, const std::string& origin);

// A game in this room between two who have agreed on it.
inline MatchData PrivateMatchIn(const DataMainServer::RoomInfosNS::RoomInfoBet& room) {
    return {room.RoomId, MatchType::BET, room.BetCoins, {}, true, {}};
}

}
