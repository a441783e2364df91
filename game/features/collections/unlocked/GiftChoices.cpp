/*
 * Draws the items for a gift: filters by tier and by whether they can drop, prefers those not
 * owned, then shuffles and cuts to the wanted number.
 */
#include "game/features/collections/unlocked/GiftChoices.h"

#include "engine/core/Random.h"
#include "game/foundation/helpers/Collections.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/player/inventory/items/CollectableManager.h"

namespace kivo {

GiftChoices::GiftChoices(Container& container, const std::string& collectionId, SelectableItemTier tier,
                         std::size_t most)
    : items(container.Get<ICollectableList>(collectionId)->GetItemByTier(tier)) {
    const auto isOwned = [owned = container.Get<ICollectableManager>(collectionId)](const CollectablePtr& item) {
        return owned->IsUnlocked(item->Id);
    };
    std::erase_if(items, [](const CollectablePtr& item) { return !item->DisplayAsIfCanDropFromGiftbox(); });
    // With four candidates and three owned, only the fourth stays; with all four owned, all stay.
    // An empty list counts as all owned, so areNew is false.
    areNew = !std::ranges::all_of(items, isOwned);
    if (areNew)
        std::erase_if(items, isOwned);
    ListExtensions::Shuffle(items, Random::Shared());
    // Cutting after the shuffle is what makes the draw random; min keeps resize from adding empty
    // entries.
    items.resize(std::min(items.size(), most));
}

}
