#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// In the running season; the game hears of it with its next answer about the pass.
void EarnPassPoints(Player& player, int points);

// False for who has bought the ticket, or its boost, for the running season; and between two.
bool CanUsePass(Player& player, bool boost);

}
