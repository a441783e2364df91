/*
 * Describes one collection's items as numbered sets, with the favourites offered as one more set
 * under a reserved number. Sets are handed out by value, so a caller's list of items is its own.
 * The usage statistics call ResetMostRecentUsed after each save, and the client-only selectable
 * manager takes its starting item from the most recent and most used set.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/player/inventory/items/Collectable.h"

#include <limits>

namespace kivo {

struct SetInfo {
    // The lowest int, so it can't meet a set number of zero or above.
    static constexpr int FakeSetId = std::numeric_limits<int>::min(); // the favourites

    int Id = 0;
    std::vector<CollectablePtr> Items;
    bool IsRealSet = true;
};

// The sets of one collection, and beside them the player's favourites as if they were one.
class ICollectionSets {
public:
    virtual ~ICollectionSets() = default;
    virtual SetInfo GetSet(int setId) = 0;
    virtual std::vector<int> GetValidSetIds() = 0;
    virtual std::vector<SetInfo> GetAllRealSets() = 0;
    virtual std::vector<SetInfo> GetAllSets() = 0; // the favourites last
    virtual SetInfo GetMostRecentMostUsedSet() = 0;
    virtual void ResetMostRecentUsed() = 0;

    Event<> OnMostRecentMostUsedReset;
};

class CollectionSets : public ICollectionSets {
public:
    using Implements = Interfaces<ICollectionSets>;
    static constexpr int FakeSetId = SetInfo::FakeSetId;

    explicit CollectionSets(std::string collectionId)
        : collectionId(std::move(collectionId)) {}
    void Inject(Container& c) { container = &c; }

    SetInfo GetSet(int setId) override;
    std::vector<int> GetValidSetIds() override;
    std::vector<SetInfo> GetAllRealSets() override;
    std::vector<SetInfo> GetAllSets() override;
    SetInfo GetMostRecentMostUsedSet() override;
    void ResetMostRecentUsed() override;

private:
    const std::vector<CollectablePtr>& Items() const;
    std::vector<CollectablePtr> Favourites() const;

    // Borrowed, and null until Inject has run.
    Container* container = nullptr;
    std::string collectionId;
    std::optional<SetInfo> favourites;
};

}
