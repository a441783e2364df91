#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// In the running season; the game hears of it with its next answer about the pass.
void EarnPassPoints(Player& player, int points);

}
