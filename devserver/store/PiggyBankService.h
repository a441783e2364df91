#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// What a match puts into a player's piggy bank, while there is room.
inline std::int64_t PiggyShare(std::int64_t bet, bool hasWon) {
    return bet / (hasWon ? 10 : 20);
}

void FillPiggy(Player& player, std::int64_t coins);

// The most coins that this product may hold as one of the finer piggies which follow a broken one; else 0.
std::int64_t FullestPremiumPiggy(Player& player, const std::string& productId);

}
