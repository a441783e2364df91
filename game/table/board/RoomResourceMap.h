/*
 * Translates between a room's group, the id of its table and the path of that table's preset.
 * GetBoardString and GetByRoomId go the whole way to a path, while the others do single steps of
 * it. Lookups by room id need Inject to have run.
 */
#pragma once
#include "engine/core/Container.h"

namespace kivo {

struct MatchData;
class RoomInfosRepresentation;
class TournamentRepresentation;

// Which table stands in which room.
class RoomResourceMap {
public:
    static constexpr char DEFAULT_ROOM_ID[] = "RoomA";
    // Must name the same table as DEFAULT_ROOM_ID; GameSceneSetup loads this path directly.
    static constexpr char DEFAULT_ROOM_RESOURCE[] = "Views/Rooms/RoomA";
    static constexpr char ROOM_JUSTGIN[] = "Views/Rooms/Table_Justgin";

    void Inject(Container& c);

    // Resource paths of presets.
    std::string GetBoardString(const MatchData& matchData) const; // the match's own table, or the room's
    std::string GetByRoomId(const std::string& roomId) const;
    // Only joins the strings; whether the preset exists shows in RoomViewPreset::Load.
    std::string GetById(const std::string& id) const { return "Views/Rooms/" + id; }
    std::string GetByGroupId(int groupId) const { return GetById(GetBetRoomRoomId(groupId)); }

    // Ids of tables.
    std::string GetRoomIdByRoomId(const std::string& roomId) const;
    std::string GetBetRoomRoomId(int groupId) const { return TableOfGroup(groupId); }
    std::string GetArenaRoomId(int groupId) const { return TableOfGroup(groupId); }
    int GetGroupId(const std::string& boardResPath) const; // -1 for none

private:
    static std::string TableOfGroup(int groupId);
    RoomInfosRepresentation* rooms = nullptr;
    TournamentRepresentation* tournament = nullptr;
};

}
