/*
 * Defines how the game asks what a player owns of a collection, and how server data gets there.
 * Screens and other services use the interface, bound under a collection id; the standard manager
 * answers from a map of piece counts plus the item definitions in the collection's list. The
 * provider feeds the managers through SetAuthInfo, after which the change event tells listeners to
 * ask again. A manager needs Inject before it is questioned about items.
 */
#pragma once
#include "game/player/inventory/items/CollectableConfig.h"
#include "game/player/inventory/items/CollectableList.h"
#include "protocol/records/shared/Collectables.h"

namespace kivo {

class MainServerConnection;
using PiecesByItemId = std::map<int, int>;

// What the player owns of one collection. Four pieces make an item.
class ICollectableManager {
public:
    virtual ~ICollectableManager() = default;
    virtual const std::string& CollectionId() const = 0;
    virtual const PiecesByItemId& OwnedCardCount() const = 0; // only items with pieces
    virtual int DefaultCollectableId() const = 0;
    virtual bool IsFeatureActive() const = 0;
    // None if the collection has no Config file; CollectableList checks for this when it makes a
    // placeholder.
    virtual const CollectableConfigData* Config() const = 0;
    virtual bool IsDefault(int itemId) const = 0; // everybody has it
    virtual bool IsUnlocked(int itemId) const = 0;
    // Items that everybody has don't count, so this can be false while IsUnlocked is true for the
    // standard item.
    virtual bool IsAnyUnlocked() const = 0; // by pieces
    virtual int GetCardsToUnlock(int itemId) const = 0;
    virtual void SetAuthInfo(const DataMainServer::CollectablesService::CollectionUserState& state) = 0;
    virtual std::optional<int> TryFindFirstLockedId_PreferLowTier() const = 0;

    // Carries no data: listeners read the new state from the manager itself.
    Event<> OnOwnedCollectableInfoChange;
};

class CollectableManager : public ICollectableManager, public Mortal {
public:
    static constexpr int CARDS_TO_UNLOCK = 4, DEFAULT_COLLECTABLE_ID = 0;
    // Both ids are negative, so IsKnownToClient and ContainsItem are false for them. Real items
    // must use ids from 0 up.
    static constexpr int COLLECTABLE_FROM_UNKNOWN_COLLECTION_ID = -1, UNKNOWN_COLLECTABLE_FROM_KNOWN_COLLECTION_ID = -2;

    explicit CollectableManager(std::string collectionId)
        : _collectionId(std::move(collectionId)) {}
    virtual void Inject(Container& c);

    const std::string& CollectionId() const override { return _collectionId; }
    const PiecesByItemId& OwnedCardCount() const override { return _ownedCardCount; }
    int DefaultCollectableId() const override { return DEFAULT_COLLECTABLE_ID; }
    // The feature counts as active once at least one item has its four pieces.
    bool IsFeatureActive() const override { return IsAnyUnlocked(); }
    const CollectableConfigData* Config() const override { return config.get(); }
    // The result can be dereferenced at once because GetItemById gives a placeholder, never none,
    // for an id it doesn't hold.
    bool IsDefault(int itemId) const override { return _collectableList->GetItemById(itemId)->IsUnlockedByDefault; }
    // True for items unlocked by default as well as for those with four or more pieces, since both
    // need 0 more.
    bool IsUnlocked(int itemId) const override { return GetCardsToUnlock(itemId) == 0; }
    bool IsAnyUnlocked() const override;
    int GetCardsToUnlock(int itemId) const override;
    void SetAuthInfo(const DataMainServer::CollectablesService::CollectionUserState& state) override;
    std::optional<int> TryFindFirstLockedId_PreferLowTier() const override;

protected:
    // Not owned; Inject fills it from the container.
    ICollectableList* _collectableList = nullptr;

private:
    std::string _collectionId;
    std::shared_ptr<const CollectableConfigData> config;
    // Holds positive counts only. SetAuthInfo rebuilds it as a whole, and an absent id means no
    // pieces.
    PiecesByItemId _ownedCardCount;
};

// Hands what the server says of the collections to their managers.
class CollectableManagerAuthInfoProvider : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    void Set(const Shared<DataMainServer::CollectablesService::CollectablesAuthInfo>& info);
    void Set(const Shared<DataMainServer::CollectablesService::GetCollectionRes>& stateAfter,
             const std::string& collectionId);

    // None until the first full answer arrives. Changes to single collections are written into it
    // afterwards.
    Shared<DataMainServer::CollectablesService::CollectablesAuthInfo> CollectableAuthInfo; // kept current

private:
    void Apply(const DataMainServer::CollectablesService::CollectionUserState& state);

    Container* container = nullptr;
    MainServerConnection* mainServer = nullptr;
};

}
