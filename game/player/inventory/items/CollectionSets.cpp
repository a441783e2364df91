#include "game/player/inventory/items/CollectionSets.h"

#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"

namespace kivo {

const std::vector<CollectablePtr>& CollectionSets::Items() const {
    return container->Get<ICollectableList>(collectionId)->GetAllItems();
}

SetInfo CollectionSets::GetSet(int setId) {
    if (setId == FakeSetId)
        return GetMostRecentMostUsedSet();
    SetInfo set{setId};
    std::ranges::copy_if(Items(), std::back_inserter(set.Items),
                         [setId](const CollectablePtr& item) { return item->SetId == setId; });
    return set;
}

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
    sets.push_back(GetMostRecentMostUsedSet());
    return sets;
}

SetInfo CollectionSets::GetMostRecentMostUsedSet() {
    if (!favourites)
        favourites = SetInfo{FakeSetId, Favourites(), false};
    return *favourites;
}

void CollectionSets::ResetMostRecentUsed() {
    favourites.reset();
    OnMostRecentMostUsedReset.RaiseGuarded("change of the favourites");
}

// The last used, the most used and the new ones take turns.
std::vector<CollectablePtr> CollectionSets::Favourites() const {
    const auto& usage = *container->Get<ICollectableUsageTracker>(collectionId);
    const auto& manager = *container->Get<ICollectableManager>(collectionId);
    std::vector<CollectablePtr> recent, mostUsed, fresh;
    for (const CollectablePtr& item : Items()) {
        if (manager.IsUnlocked(item->Id))
            recent.push_back(item);
        if (usage.GetUseCountFor(item->Id) > 1)
            mostUsed.push_back(item);
        if (usage.IsNew(item->Id))
            fresh.push_back(item);
    }
    std::ranges::stable_sort(recent, std::greater(), [&](const CollectablePtr& item) {
        return usage.GetLastActivationTimeFor(item->Id).value_or(DateTime());
    });
    std::ranges::stable_sort(mostUsed, std::greater(),
                             [&](const CollectablePtr& item) { return usage.GetUseCountFor(item->Id); });

    std::vector<CollectablePtr> merged;
    for (std::size_t place = 0; place < std::max({recent.size(), mostUsed.size(), fresh.size()}); ++place)
        for (const auto* list : {&recent, &mostUsed, &fresh})
            if (place < list->size() && std::ranges::find(merged, (*list)[place]) == merged.end())
                merged.push_back((*list)[place]);
    return merged;
}

}
