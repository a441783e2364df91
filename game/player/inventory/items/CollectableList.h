#pragma once
#include "engine/core/Container.h"
#include "game/player/inventory/items/Collectable.h"

namespace kivo {

// The items of one collection.
class ICollectableList {
public:
    virtual ~ICollectableList() = default;
    virtual CollectablePtr GetItemById(int itemId) const = 0; // never none: a placeholder for what it doesn't hold
    virtual std::vector<CollectablePtr> GetItemByTier(SelectableItemTier tier) const = 0;
    virtual const std::vector<CollectablePtr>& GetAllItems() const = 0;
    virtual bool ContainsItem(int itemId) const = 0;
    virtual CollectablePtr UnknownItem() const = 0; // its own placeholder, if it defines one
};

class CollectableList : public ICollectableList {
public:
    using Implements = Interfaces<ICollectableList>;
    explicit CollectableList(std::string collectionId);
    CollectableList(std::string collectionId, const std::vector<CollectablePtr>& definitions);
    void Inject(Container& c) { container = &c; }

    CollectablePtr GetItemById(int itemId) const override;
    std::vector<CollectablePtr> GetItemByTier(SelectableItemTier tier) const override;
    const std::vector<CollectablePtr>& GetAllItems() const override { return items; }
    bool ContainsItem(int itemId) const override { return itemId >= 0 && Find(itemId); }
    CollectablePtr UnknownItem() const override { return unknownItem; }

private:
    CollectablePtr Find(int itemId) const;
    CollectablePtr UnknownItemFromCollection() const;

    Container* container = nullptr;
    std::string collectionId;
    std::vector<CollectablePtr> items;
    CollectablePtr unknownItem;
};

// Any item of any collection; never none.
class CollectableProvider {
public:
    void Inject(Container& c) { container = &c; }
    CollectablePtr Get(int itemId, const std::string& collectionId) const;

private:
    Container* container = nullptr;
};
class SelectableProvider : public CollectableProvider {};

class AllCollectionResolver {
public:
    void Inject(Container& c) { container = &c; }
    static std::vector<std::string> GetAllCollectionIds() {
        return {CollectionIds::All.begin(), CollectionIds::All.end()};
    }
    // The service of this type of each collection that has one.
    template <class T> std::vector<T*> ResolveAll() const {
        std::vector<T*> found;
        for (const char* id : CollectionIds::All)
            if (T* service = container->TryGet<T>(id))
                found.push_back(service);
        return found;
    }

private:
    Container* container = nullptr;
};

// A die as a thing of the 3D world.
class DiceViewProvider {
public:
    void Inject(Container& c) { c.WithId(list, CollectionIds::Dice); }
    Ref<SceneObject> GetTemplate(int diceId) const; // the standard one where it has none of its own

private:
    ICollectableList* list = nullptr;
};

}
