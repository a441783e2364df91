#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// A win in this room on the way to its group's table. Matches count by themselves; other rooms count for nothing.
void CountWinForTable(Player& player, const std::string& roomId);

}
