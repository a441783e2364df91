/*
 * Sorts a collection into the groups shown at the table. Unlocked items start in one list, from
 * which the recently used and then the new ones are taken out, which is why no item appears twice.
 * Locked items that no giftbox can drop are left out.
 */
#include "game/features/table_extras/tables/SelectableGroups.h"

#include "game/foundation/helpers/Collections.h"

namespace kivo {

SelectableGroups::SelectableGroups(const ICollectableList& list, const ICollectableManager& owned,
                                   const ICollectableUsageTracker& usage, int activeId) {
    for (const CollectablePtr& item : list.GetAllItems())
        if (item->Id == owned.DefaultCollectableId())
            standard = item;
        else if (item->IsKnownToClient() && owned.IsUnlocked(item->Id))
            unlocked.push_back(item);
        else if (item->IsKnownToClient() && item->CanDropFromGiftbox)
            locked.push_back(item);

    const auto lastUse = [&](const CollectablePtr& item) { return usage.GetLastActivationTimeFor(item->Id); };
    const auto moveInto = [this](Items& group, std::size_t most, const auto& belongs) {
        // The loop runs over a copy, because items are erased from unlocked on the way.
        for (const CollectablePtr& item : Items(unlocked))
            if (group.size() < most && belongs(item)) {
                group.push_back(item);
                std::erase(unlocked, item);
            }
    };
    std::ranges::stable_sort(unlocked, std::greater(), lastUse);
    // Here lastUse serves as the test, so items without a recorded use stay behind. The sort
    // before it makes the three taken the latest ones.
    moveInto(recentlyUsed, mostRecent, lastUse);
    // Shuffling varies which new items are offered. It destroys the order by use, so it must
    // follow the step above.
    ListExtensions::Shuffle(unlocked, Random::Shared());
    moveInto(toTry, mostToTry, [&](const CollectablePtr& item) { return usage.IsNew(item->Id); });

    const auto rank = [&](const CollectablePtr& item) {
        return std::tuple(item->Id == activeId, lastUse(item), item->Tier);
    };
    std::ranges::sort(unlocked, [&](const CollectablePtr& a, const CollectablePtr& b) {
        if (rank(a) != rank(b))
            return rank(a) > rank(b);
        return a->CompareName(*b) < 0;
    });

    std::ranges::stable_sort(locked, {}, [&](const CollectablePtr& item) { return owned.GetCardsToUnlock(item->Id); });
    // This must be read before the cut: of 7 locked items 5 remain, and the flag is true.
    hasMoreLocked = locked.size() > mostLocked;
    locked.resize(std::min(locked.size(), mostLocked));
}

}
