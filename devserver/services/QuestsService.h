#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/Quests.h"

namespace kivo::devserver {

// Puts a challenge into a slot, in place of the one that is there, and tells the player's game.
void GiveQuest(Player& player, int slot, DataMainServer::Quests::QuestType type, int target, int progress = 0);

void SetWeeklyQuestPoints(Player& player, int points);

}
