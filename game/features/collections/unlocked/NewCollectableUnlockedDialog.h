#pragma once
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/player/inventory/giftboxes/CollectionGiftboxTracker.h"

namespace kivo {

class IDialog;

// The items of one collection that have just become the player's; a tap puts one to use.
class NewCollectableUnlockedDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/DiceDialogs/NewCollectablesUnlockedDialog";
    static bool ShouldShow(const GetChangesRes& changes) { return !changes.UnlockedItems.empty(); }
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void Set(const std::string& collectionId, std::vector<int> itemIds);
    void Set(const std::string& collectionId, int itemId) { Set(collectionId, std::vector{itemId}); }

    // For lessons.
    Ref<CollectableMenuItem> MiddleItem() const { return tiles.empty() ? nullptr : tiles[tiles.size() / 2]; }
    static void AddTutorialTag(const CollectableMenuItem& tile, const std::string& tag);

    std::string CollectionId;

private:
    void AddTile(const CollectablePtr& item);
    void Equip(const CollectablePtr& item);

    Container* scope = nullptr;
    Ref<IDialog> dialog;
    Ref<SceneObject> slotTemplate; // a place for a tile, and a button below it
    Ref<Text> footerText;
    std::vector<int> ids;
    std::vector<Ref<CollectableMenuItem>> tiles;
};

// In every scene: that dialog for one item, if this version knows it.
class SelectableOrCollectableDialogShower {
public:
    void Inject(Container& c) { scene = &c; }
    void Show(int itemId, const std::string& collectionId);

private:
    Container* scene = nullptr;
};

}
