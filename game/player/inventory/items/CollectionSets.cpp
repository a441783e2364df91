/*
 * Groups the items of a collection into sets by their SetId and adds one artificial set of
 * favourites. Real sets are worked out from the item list on every call, while the favourites are
 * computed once and cached, since they need usage data, two sorts and a merge. Whoever changes
 * what the favourites depend on must call ResetMostRecentUsed, or the old selection stays visible.
 * The list, the manager and the usage tracker are fetched from the container under the
 * collection's id.
 */
#include "game/player/inventory/items/CollectionSets.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"

#include <chrono>

namespace kivo {

const std::vector<CollectablePtr>& CollectionSets::Items() const {
    return container->Get<ICollectableList>(collectionId)->GetAllItems();
}

SetInfo CollectionSets::GetSet(int setId) {
    // The artificial id matches no SetId search; it leads to the cached favourites instead.
    if (setId == FakeSetId)
        return GetMostRecentMostUsedSet();
    SetInfo set{setId};
    // Keeps the list's order. An id that no item carries gives a set without items, not an error.
    std::ranges::copy_if(Items(), std::back_inserter(set.Items),
                         [setId](const CollectablePtr& item) { return item->SetId == setId; });
    return set;
}

// Ids come in order of first appearance, not sorted: items with set ids 2, 0, 2, 1 give 2, 0, 1.
std::vector<int> CollectionSets::GetValidSetIds() {
    std::vector<int> ids;
    for (const CollectablePtr& item : Items())
        if (std::ranges::find(ids, item->SetId) == ids.end())
            ids.push_back(item->SetId);
    return ids;
}

std::vector<SetInfo> CollectionSets::GetAllRealSets() {
    std::vector<SetInfo> sets;
    for (const int id : GetValidSetIds())
        sets.push_back(GetSet(id));
    return sets;
}

std::vector<SetInfo> CollectionSets::GetAllSets() {
    std::vector<SetInfo> sets = GetAllRealSets();
    // The favourites always come last, even if they are empty.
    sets.push_back(GetMostRecentMostUsedSet());
    return sets;
}

SetInfo CollectionSets::GetMostRecentMostUsedSet() {
    if (!favourites)
        favourites = SetInfo{FakeSetId, Favourites(), false};
    return *favourites;
}

void CollectionSets::ResetMostRecentUsed() {
    // The cache is emptied before the event, so a listener that asks for the favourites gets a
    // fresh selection.
    favourites.reset();
    OnMostRecentMostUsedReset.RaiseGuarded("change of the favourites");
}

// The last used, the most used and the new ones take turns.
std::vector<CollectablePtr> CollectionSets::Favourites() const {
    const auto began = std::chrono::steady_clock::now();
    const auto& usage = *container->Get<ICollectableUsageTracker>(collectionId);
    const auto& manager = *container->Get<ICollectableManager>(collectionId);
    std::vector<CollectablePtr> recent, mostUsed, fresh;
    for (const CollectablePtr& item : Items()) {
        // The three lists may overlap. Every unlocked item enters this one, even if it was never
        // used; a single use isn't enough for the next.
        if (manager.IsUnlocked(item->Id))
            recent.push_back(item);
        if (usage.GetUseCountFor(item->Id) > 1)
            mostUsed.push_back(item);
        if (usage.IsNew(item->Id))
            fresh.push_back(item);
    }
    // Items without a recorded activation share one default time, and the stable sort leaves them
    // in list order among themselves.
    std::ranges::stable_sort(recent, std::greater(), [&](const CollectablePtr& item) {
        return usage.GetLastActivationTimeFor(item->Id).value_or(DateTime());
    });
    std::ranges::stable_sort(mostUsed, std::greater(),
                             [&](const CollectablePtr& item) { return usage.GetUseCountFor(item->Id); });

    std::vector<CollectablePtr> merged;
    // Takes place 0 of each list, then place 1, and so on to the end of the longest. With recent
    // A, B, C, most used B, A and new D, the result is A, B, D, C. Comparing pointers is enough to
    // spot repeats because all three lists draw on the same items.
    for (std::size_t place = 0; place < std::max({recent.size(), mostUsed.size(), fresh.size()}); ++place)
        for (const auto* list : {&recent, &mostUsed, &fresh})
            if (place < list->size() && std::ranges::find(merged, (*list)[place]) == merged.end())
                merged.push_back((*list)[place]);
    std::string lines;
    for (const CollectablePtr& item : merged)
        lines += Format("{0}Id={1}, Tier={2}, isNew={3}, lastActivationTime={4}, useCount={5}",
                        lines.empty() ? "" : "\n", item->Id, item->Tier, usage.IsNew(item->Id),
                        usage.GetLastActivationTimeFor(item->Id).value_or(DateTime()), usage.GetUseCountFor(item->Id));
    // Read after the log lines are built, so the time reported includes them.
    const auto took = std::chrono::steady_clock::now() - began;
    LogUtil::Log_OnlyDebugBuilds("final ordered: (took {0}ms)\n{1}",
                                 std::chrono::duration_cast<std::chrono::milliseconds>(took).count(), lines);
    return merged;
}

}
