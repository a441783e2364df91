#pragma once
#include "devserver/World.h"
#include "devserver/collections/Catalogue.h"
#include "protocol/records/CollectablesService.h"

#include <map>

namespace kivo::devserver {

using DataMainServer::CollectablesService::CollectionModifiedReason;

int PiecesOf(Player& player, const std::string& collection, int itemId); // all four of what everybody has
bool Owns(Player& player, const std::string& collection, int itemId);    // false for what isn't there

// These tell the player's game, and throw for an item or a set that isn't there. Answers how many pieces were needed.
int GivePieces(Player& player, const std::string& collection, int itemId, int pieces = piecesOfAnItem,
               CollectionModifiedReason reason = CollectionModifiedReason::DEFAULT);
void GiveSet(Player& player, const std::string& collection, int setId); // as a purchase

DataMainServer::CollectablesService::CollectablesAuthInfo CollectionsOf(Player& player); // for profiles, too

// How often each trophy was won. Ids are the names in content/trophies: "arena_cup_a" … "_e", "ring_star" …
const std::map<std::string, int>& TrophiesOf(Player& player);
void GiveTrophy(Player& player, const std::string& trophyId);

}
