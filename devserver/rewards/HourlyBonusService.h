#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/HourlyBonus.h"

namespace kivo::devserver {

DataMainServer::HourlyBonus::HourlyBonusInfo HourlyBonusOf(Player& player);
void SetHourlyBonus(Player& player, int stage, double secondsUntilOpen); // past the last stage: the wheel

}
