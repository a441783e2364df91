#pragma once
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

// Where the carousel's pages send a player. Both answer none only where there is no room to choose from.
struct AdvertRooms {
    // The dearest that the player can enter, else the cheapest.
    static Shared<RoomInfoArena> FindBestArena(const std::vector<Shared<RoomInfoArena>>& rooms, std::int64_t coins,
                                               int level);
    // The dearest within a quarter of the coins or within `minimumCoins`, else the cheapest; of those up to the level.
    static Shared<RoomInfoBet> FindBetRoom(const std::vector<Shared<RoomInfoBet>>& rooms, std::int64_t coins, int level,
                                           std::int64_t minimumCoins);
};

}
