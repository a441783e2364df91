#pragma once
#include "protocol/records/shared/RoomInfos.h"

#include <optional>

namespace kivo::devserver {

// Every place where a match can be played.
const DataMainServer::RoomInfosNS::RoomInfos& Rooms();

struct Room {
    std::string id;
    std::int64_t bet;
    int minLevel;
};
std::optional<Room> FindRoom(const std::string& roomId);

}
