#include "game/table/board/RoomResourceMap.h"

namespace kivo {

// Bet rooms and arenas of a group share their table.
static constexpr const char* tablesOfGroups[] = {"RoomA", "RoomB", "RoomC", "RoomD", "RoomE"};

std::string RoomResourceMap::TableOfGroup(int groupId) {
    if (groupId >= 0 && groupId < static_cast<int>(std::size(tablesOfGroups)))
        return tablesOfGroups[groupId];
    Log::Warning("Mapping doesn't contain key: " + std::to_string(groupId) + ". Returned default id.");
    return DEFAULT_ROOM_ID;
}

std::string RoomResourceMap::GetByRoomId(const std::string& roomId) const {
    std::string lower = roomId;
    std::transform(lower.begin(), lower.end(), lower.begin(),
                   [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return lower.find("justgin") != std::string::npos ? ROOM_JUSTGIN : GetById(GetRoomIdByRoomId(roomId));
}

std::string RoomResourceMap::GetRoomIdByRoomId(const std::string& roomId) const {
    if (!catalogue)
        return DEFAULT_ROOM_ID;
    if (const auto group = catalogue->BetRoomGroup(roomId))
        return GetBetRoomRoomId(*group);
    if (const auto group = catalogue->ArenaRoomGroup(roomId))
        return GetArenaRoomId(*group);
    if (const auto rank = catalogue->TournamentRank(roomId))
        return catalogue->TournamentBoardId(*rank);
    return DEFAULT_ROOM_ID;
}

int RoomResourceMap::GetGroupId(const std::string& boardResPath) const {
    for (std::size_t group = 0; group < std::size(tablesOfGroups); ++group)
        if (boardResPath == tablesOfGroups[group])
            return static_cast<int>(group);
    Log::Error("Didnt find groupid for boardResPath " + boardResPath + ",, no group has this table");
    return -1;
}

}
