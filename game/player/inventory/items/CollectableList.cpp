/*
 * Builds the items of a collection from content and answers lookups by id, with a placeholder
 * wherever the item can't be found. The constructor makes private copies of the definitions and
 * sets aside the one that serves as placeholder. A failed lookup then passes through several
 * fallbacks: the collection's own placeholder, an altered copy of its standard item, and at last a
 * generic item. Placeholders depend on the container, so Inject must come before such lookups.
 */
#include "game/player/inventory/items/CollectableList.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/items/CollectableManager.h"

namespace kivo {

namespace {

// A missing file gives an empty list, not a failure.
std::vector<CollectablePtr> LoadDefinitions(const std::string& collectionId) {
    const auto file = Asset::Load<CollectionItems>("Collections/" + collectionId + "/Items");
    return file ? file->items : std::vector<CollectablePtr>();
}

// The result is a plain Collectable without a CollectionId, so ItemAs gives none for it whatever
// kind the caller hoped for.
CollectablePtr ItemFromUnknownCollection(Container& container) {
    const auto item = std::make_shared<Collectable>();
    item->Id = CollectableManager::COLLECTABLE_FROM_UNKNOWN_COLLECTION_ID;
    item->NameKey = "UNKNOWN_ITEM";
    item->CanDropFromGiftbox = false;
    item->_overrideIcon = container.Get<EasilyAccessableImages>()->UnknownCollectableFromUnknownCollectionIcon;
    return item;
}

}

// The id is copied, not moved: the order in which arguments are evaluated is unspecified, and a
// move could empty it before LoadDefinitions reads it.
CollectableList::CollectableList(std::string id)
    : CollectableList(id, LoadDefinitions(id)) {}

CollectableList::CollectableList(std::string id, const std::vector<CollectablePtr>& definitions)
    : collectionId(std::move(id)) {
    for (const CollectablePtr& definition : definitions) {
        // The definitions are constant and shared, so the collection id can only be written to a
        // copy.
        const auto item = definition->Copy();
        item->CollectionId = collectionId;
        // An item with id -2 never joins the normal items. The first such item becomes the
        // placeholder and later ones are dropped.
        if (item->Id != CollectableManager::UNKNOWN_COLLECTABLE_FROM_KNOWN_COLLECTION_ID)
            items.push_back(item);
        else if (!unknownItem)
            unknownItem = item;
    }
}

// If two items share an id, the first in file order wins.
CollectablePtr CollectableList::Find(int itemId) const {
    const auto found = std::ranges::find(items, itemId, &Collectable::Id);
    return found == items.end() ? nullptr : *found;
}

CollectablePtr CollectableList::GetItemById(int itemId) const {
    const CollectablePtr item = Find(itemId);
    return item ? item : UnknownItemFromCollection();
}

std::vector<CollectablePtr> CollectableList::GetItemByTier(SelectableItemTier tier) const {
    // Copying the vector copies only pointers, so erasing from it leaves the collection untouched
    // and the order is kept.
    std::vector<CollectablePtr> found = items;
    std::erase_if(found, [tier](const CollectablePtr& item) { return item->Tier != tier; });
    return found;
}

// A copy of the standard item, so that whoever expects this collection's kind gets one.
CollectablePtr CollectableList::UnknownItemFromCollection() const {
    // Without a manager even a placeholder defined by the collection is passed over.
    const auto* manager = container->TryGet<ICollectableManager>(collectionId);
    if (!manager)
        return ItemFromUnknownCollection(*container);
    if (unknownItem)
        return unknownItem;
    // The call to front further down relies on this check.
    if (items.empty()) {
        LogUtil::LogError("Collection is empty");
        return ItemFromUnknownCollection(*container);
    }
    // Find is used because GetItemById would come back to this method and recurse without end if
    // the standard item were missing.
    CollectablePtr original = Find(manager->DefaultCollectableId());
    if (!original) {
        LogUtil::LogError("Collection has no default item! Will try to use first item as default");
        original = items.front();
    }
    const CollectableConfigData* config = manager->Config();
    const auto item = original->Copy();
    item->Id = CollectableManager::UNKNOWN_COLLECTABLE_FROM_KNOWN_COLLECTION_ID;
    // The standard item may be unlocked by default. If the copy kept that flag, the manager would
    // report an unknown item as owned.
    item->CanDropFromGiftbox = item->IsUnlockedByDefault = false;
    item->Tier = SelectableItemTier::Common;
    // Without an override, Icon falls back to the delayed icon copied from the original.
    item->_overrideIcon = config ? config->UnknownCollectableIcon() : nullptr;
    const bool named = config && !config->UnknownCollectableNameKey.empty();
    item->NameKey = named ? config->UnknownCollectableNameKey : "UNKNOWN_ITEM";
    return item;
}

CollectablePtr CollectableProvider::Get(int itemId, const std::string& collectionId) const {
    const auto* list = container->TryGet<ICollectableList>(collectionId);
    return list ? list->GetItemById(itemId) : ItemFromUnknownCollection(*container);
}

Ref<SceneObject> DiceViewProvider::GetTemplate(int diceId) const {
    // For die 7 this is "Views/Dice/dice_7", used only if the list holds 7 and the .xml exists. A
    // negative placeholder id fails the first test and gets dice_0.
    const std::string own = Format("Views/Dice/dice_{0}", diceId);
    return Templates::Load(list->ContainsItem(diceId) && Content::Exists(own, ".xml") ? own : "Views/Dice/dice_0");
}

}
