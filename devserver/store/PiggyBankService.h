#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// What a match puts into a player's piggy bank, while there is room.
inline std::int64_t PiggyShare(std::int64_t bet, bool hasWon) {
    return bet / (hasWon ? 10 : 20);
}

void FillPiggy(Player& player, std::int64_t coins);

}
