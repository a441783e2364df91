#pragma once
#include "game/table/board/RoomViewPreset.h"

namespace kivo {

// Carries the chosen table over the change of scenes.
class GameSceneSetup {
public:
    std::shared_ptr<RoomViewPreset> SetRoomByResourcePath(const std::string& path, bool resetOriginalTableResourcePath);
    const std::shared_ptr<RoomViewPreset>& Room(); // the standard one unless another was chosen
    void SetRoom(std::shared_ptr<RoomViewPreset> room) { _room = std::move(room); }
    void Reset() { _room = nullptr; }

    std::optional<std::string> OriginalTableResourcePath; // of the table with which the game began

private:
    std::shared_ptr<RoomViewPreset> _room;
};

}
