/*
 * Takes stock of the coins and of the pieces in the project's collections, and turns the
 * difference between two such counts into reward items. Now is called once before a change and
 * once after it; GainedSince runs on the later count and gets the earlier one.
 */
#include "game/player/inventory/giftboxes/Belongings.h"

#include "game/services/account/UserRepStorage.h"

namespace kivo {

using DataMainServer::Giftboxes::BoxRewardItem;
using DataMainServer::Giftboxes::GiftboxRewardType;

Belongings Belongings::Now(Container& project) {
    Belongings now;
    now.coins = project.Get<UserRepStorage>()->UserRepData()->Coins;
    for (const auto* collection : project.Get<AllCollectionResolver>()->ResolveAll<ICollectableManager>())
        now.pieces[collection->CollectionId()] = collection->OwnedCardCount();
    return now;
}

std::vector<Shared<BoxRewardItem>> Belongings::GainedSince(const Belongings& before) const {
    std::vector<Shared<BoxRewardItem>> gained;
    // Tells whether an item was added, for only then is gained.back() the one of this call, to be
    // filled in further. Zero and losses add nothing.
    const auto add = [&gained](GiftboxRewardType type, std::int64_t count) {
        BoxRewardItem item;
        item.Type = type;
        item.Count = static_cast<int>(count);
        if (count > 0)
            gained.push_back(item);
        return count > 0;
    };
    add(GiftboxRewardType::COINS, coins - before.coins);
    for (const auto& [collection, items] : pieces)
        for (const auto& [id, count] : items) {
            const auto owned = before.pieces.find(collection);
            // A collection or item missing from the earlier count had 0: 7 now gives 7, while 7
            // after 4 gives 3.
            const int had = owned != before.pieces.end() && owned->second.contains(id) ? owned->second.at(id) : 0;
            if (add(GiftboxRewardType::COLLECTABLE, count - had)) {
                gained.back()->CollectionId = collection;
                gained.back()->TypeItemId = std::to_string(id);
            }
        }
    return gained;
}

}
