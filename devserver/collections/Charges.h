#pragma once
#include "devserver/World.h"

// The game spends charges by itself and reports them (chat, names, clubs, tables …): a service whose price the game
// has consumed takes nothing here.
namespace kivo::devserver {

constexpr int freeChargeLimit = 200; // duplicates fill the balance only up to here

int ChargesOf(Player& player);
void GiveCharges(Player& player, int count);
int GiveFreeCharges(Player& player, int count); // answers how many fitted below the limit
void TakeCharges(Player& player, int count);    // what the player can't pay throws

}
