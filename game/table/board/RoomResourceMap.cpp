/*
 * Works out the preset path for a match or a room. A room id is sought among bet rooms, then
 * arenas, then tournament ranks; the group or rank found there gives a table id, which GetById
 * turns into a path.
 */
#include "game/table/board/RoomResourceMap.h"
#include "game/net/NetworkGameData.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/services/rooms/TournamentRepresentation.h"

namespace kivo {

// Bet rooms and arenas of a group share their table.
static constexpr const char* tablesOfGroups[] = {"RoomA", "RoomB", "RoomC", "RoomD", "RoomE"};

void RoomResourceMap::Inject(Container& c) {
    c(rooms, tournament);
}

std::string RoomResourceMap::TableOfGroup(int groupId) {
    // A group outside the list still gets a table: group 5 is logged and answered with RoomA.
    if (groupId >= 0 && groupId < static_cast<int>(std::size(tablesOfGroups)))
        return tablesOfGroups[groupId];
    Log::Warning("Mapping doesn't contain key: " + std::to_string(groupId) + ". Returned default id.");
    return DEFAULT_ROOM_ID;
}

std::string RoomResourceMap::GetBoardString(const MatchData& matchData) const {
    // An empty override counts as none.
    const std::string board = matchData.OverrideBoardId.value_or("");
    return board.empty() ? GetByRoomId(matchData.RoomId) : GetById(board);
}

std::string RoomResourceMap::GetByRoomId(const std::string& roomId) const {
    std::string lower = roomId;
    std::transform(lower.begin(), lower.end(), lower.begin(),
                   [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    // Tested before the lookup, so such a room needs no entry in the lists. ROOM_JUSTGIN is a full
    // path already and skips GetById.
    return lower.find("justgin") != std::string::npos ? ROOM_JUSTGIN : GetById(GetRoomIdByRoomId(roomId));
}

std::string RoomResourceMap::GetRoomIdByRoomId(const std::string& roomId) const {
    if (const auto room = rooms->FindBetRoomInfo(roomId))
        return GetBetRoomRoomId(room->GroupId);
    if (const auto arena = rooms->FindArenaInfo(roomId))
        return GetArenaRoomId(arena->GroupId);
    if (const auto rank = rooms->FindTournamentRankInfo(roomId))
        return tournament->GetBoardId(rank->RankNo);
    return DEFAULT_ROOM_ID;
}

int RoomResourceMap::GetGroupId(const std::string& boardResPath) const {
    // Compares with bare table ids, as TableOfGroup gives them: RoomC yields 2.
    for (std::size_t group = 0; group < std::size(tablesOfGroups); ++group)
        if (boardResPath == tablesOfGroups[group])
            return static_cast<int>(group);
    Log::Error("Didnt find groupid for boardResPath " + boardResPath + ",, no group has this table");
    return -1;
}

}
