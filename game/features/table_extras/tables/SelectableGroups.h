#pragma once
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"

namespace kivo {

// A collection as the sheet at the table lists it. No item stands in two groups.
struct SelectableGroups {
    static constexpr std::size_t mostRecent = 3, mostToTry = 3, mostLocked = 5;
    using Items = std::vector<CollectablePtr>;

    SelectableGroups(const ICollectableList& list, const ICollectableManager& owned,
                     const ICollectableUsageTracker& usage, int activeId);

    CollectablePtr standard; // may be none
    Items recentlyUsed;      // the latest first
    Items toTry;             // some that are new to the player
    Items unlocked;          // the active one, those used before, then the rarest
    Items locked;            // those nearest to being complete
    bool hasMoreLocked = false;
};

}
