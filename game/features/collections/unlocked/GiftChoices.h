#pragma once
#include "game/player/inventory/items/Collectable.h"

namespace kivo {

class Container;

// What a player may pick from: some items of a rarity, drawn by lot. Only new ones, unless there are none left.
struct GiftChoices {
    GiftChoices(Container& container, const std::string& collectionId, SelectableItemTier tier, std::size_t most);

    std::vector<CollectablePtr> items;
    bool areNew;
};

}
