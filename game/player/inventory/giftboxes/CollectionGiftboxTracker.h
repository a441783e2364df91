#pragma once
#include "engine/core/DateTime.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/player/inventory/items/CollectableManager.h"

namespace kivo {

class ICollectableUsageTracker;

struct GetChangesRes {
    std::vector<int> UnlockedItems;
    PiecesByItemId GainedCards, OwnedCardsBefore;
};

// What the opened boxes have changed in one collection. The server tells a box's contents and the new state apart, in
// either order; so the pieces are counted before it is asked.
class CollectionGiftboxTracker : public Mortal {
public:
    explicit CollectionGiftboxTracker(std::string collectionId)
        : CollectionId(std::move(collectionId)) {}
    void Inject(Container& c);

    GetChangesRes GetChanges(DateTime fromTimeUtc); // marks what was unlocked as new
    GetChangesRes GetChangesFromLastOpening();
    void Forget();      // another account has come
    void Print() const; // to the log, for testers who wonder why an item counts as new

    const std::string CollectionId;

private:
    struct Box {
        DateTime OpeningTime;
        std::int64_t frame;
        PiecesByItemId CardCountsBefore, gained;
        BoxRewards rewards; // of this collection
    };
    void OnRequested(GiftboxManager::BoxId boxId);
    void OnSuccessfullyOpened(GiftboxManager::BoxId boxId, const BoxRewards& rewards);
    GetChangesRes Sum(std::span<const Box> boxes);

    ICollectableManager* manager = nullptr;
    ICollectableUsageTracker* usage = nullptr;
    std::map<GiftboxManager::BoxId, Box> requested;
    std::vector<Box> opened;
    PiecesByItemId present, beforeLastChange;
};

// Of one collection: up to when the player was shown its new items.
struct LastSeenUnlockedDialogTimeProvider {
    DateTime LastSummaryScreenDisplayTimeUtc;
};

}
