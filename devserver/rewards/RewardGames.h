#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/SpinTheWheel.h"

// What the reward games offer to the rest of the server.

namespace kivo::devserver {

// Tickets. Those of cards and boxes are announced to the player's game; those of wheels travel with the purchase.
void GivePaidSpins(Player& player, int tier, int count);
void GiveScratchCards(Player& player, int tier, int count);
void GiveLuckyBoxes(Player& player, int tier, int count);
DataMainServer::SpinTheWheelService::UserWheelInfo WheelsOf(Player& player);

// The product that sells one ticket of a tier; throws for a tier that doesn't exist.
std::string PaidSpinProduct(int tier);
std::string ScratchCardProduct(int tier);
std::string LuckyBoxProduct(int tier);

// --- among the games

struct SpunPrize {
    std::int64_t base, paid;
};
SpunPrize SpinFreeWheel(World& world, Player& player, double multiplier, bool earnsFrenzyPoints);
std::vector<std::int64_t> FreeWheelPrizes();

// A wheel stopped at this place of its list; without a tier it was the hourly one.
void OweFrenzyPoints(World& world, Player& player, int slot, std::optional<int> paidTier);

}
