/*
 * Holds the preset chosen for the table and the path it began with. When a chosen preset can't be
 * loaded, Room falls back to the default.
 */
#include "game/table/board/GameSceneSetup.h"
#include "game/table/board/RoomResourceMap.h"

namespace kivo {

std::shared_ptr<RoomViewPreset> GameSceneSetup::SetRoomByResourcePath(const std::string& path,
                                                                      bool resetOriginalTableResourcePath) {
    // Without the flag the first path is kept when the table changes.
    if (resetOriginalTableResourcePath || !OriginalTableResourcePath)
        OriginalTableResourcePath = path;
    return _room = RoomViewPreset::Load(path);
}

const std::shared_ptr<RoomViewPreset>& GameSceneSetup::Room() {
    if (!_room)
        _room = RoomViewPreset::Load(RoomResourceMap::DEFAULT_ROOM_RESOURCE);
    return _room;
}

}
