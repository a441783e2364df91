#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/RoomInfos.h"

namespace kivo::devserver {

// Every place where a match can be played.
const DataMainServer::RoomInfosNS::RoomInfos& Rooms();

enum class RoomKind { Bet, JustGin, Arena, Tournament };
struct Room {
    std::string id;
    std::int64_t bet;
    int minLevel;
    int number; // of its group; in the tournament, of its rank
};
Room FindRoom(const std::string& roomId, RoomKind kind); // throws for an unknown one

// What opens all rooms whatever the level:  const RoomOpener bought([](Player& player) { return …; });
struct RoomOpener {
    explicit RoomOpener(bool (*opens)(Player&)) { All().push_back(opens); }
    static std::vector<bool (*)(Player&)>& All();
};

// These throw for a player who may not play there.
void CheckLevel(Player& player, int minLevel);
void CheckCoins(const Player& player, const Room& room);
void CheckIsInRank(Player& player, int rankNo);
void CheckIsInArena(Player& player, int groupId);

}
