#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/CoinChangeReason.h"

namespace kivo::devserver {

// Changes a balance and tells the player's game. Never below zero: what a player can't pay throws.
void ChangeCoins(Player& player, std::int64_t difference, DataMainServer::CoinChangeReason reason);

// Experience, and as many levels as it is worth. The game may hear of it some seconds later.
void EarnXp(Player& player, int amount, double toldAfter = 0);

}
