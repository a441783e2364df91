/*
 * Declares the lookup from board name to miniature, with the board to fall back on.
 */
#pragma once
#include "engine/draw/Sprite.h"

namespace kivo {

// Small pictures of the tables.
class RoomMiniatureLoader {
public:
    static constexpr char DEFAULT_ROOM_NAME[] = "Table_Tournament_1";
    std::shared_ptr<Sprite> Get(const std::string& boardName, bool desaturated) const;
};

}
