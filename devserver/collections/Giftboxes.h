#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/Giftbox.h"

namespace kivo::devserver {

// These tell the player's game. Every won match gives a win point by itself.
void GiveTickets(Player& player, DataMainServer::Giftboxes::GiftboxType type, int count = 1);
void GiveWinPoints(Player& player, int count);

}
