/*
 * Declares the page of one set, whose members come from three places: Describe binds the scene
 * parts, Inject the shared services, and Set the managers of one collection. The rest is state of
 * the page, built at the first Show and kept while it is hidden and shown again.
 */
#pragma once
#include "game/features/collections/sets/ISetView.h"
#include "game/features/collections/sets/SetPurchase.h"
#include "game/features/collections/sets/SetRewardView.h"
#include "game/player/inventory/items/SelectableManager.h"

namespace kivo {

class BattlePassRepresentation;
class ICollectableUsageTracker;
class ScrollRectPosition;

// The tiles of one set, with its reward beside them. A tap on what the player owns picks it; the choice is sent when
// the set is left.
class SetView : public KivoBehaviour, public ISetView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Update() override;
    // Sends a waiting choice even if the view is switched off without Hide.
    void OnDisable() override { ReportChoice(); }

    void Set(const std::string& collectionId, int setId) override;
    void Show() override;
    void Hide() override;
    void Ping() override;

    const std::string& CollectionId() const { return _collectionId; }
    int SetId() const { return _setId; }
    bool SupportsSelecting() const;
    void ActAsIfClicked(int itemId);
    void ScrollToSelectedItem();

    // The order on the page: what everybody has, then the rarest first.
    static bool ComesBefore(const Collectable& first, const Collectable& second);

private:
    std::vector<CollectablePtr> ItemsToShow() const;
    void HoldTilesThatFit();
    void EnsureItemsSpawned();
    // True from the moment itemsToShow is filled until the last tile is spawned; Update does
    // nothing else in that time.
    bool LacksTiles() const { return _spawnedItems.size() < itemsToShow.size(); }
    void SpawnNextTile();
    void ShowActiveItem();
    void ArrangeAroundGrid();
    void Fill(CollectableMenuItem& tile, const CollectablePtr& item) const;
    void RefreshUI();
    void RefreshActiveItemUI();
    void Highlight(const Ref<CollectableMenuItem>& tile);
    void ReportChoice();
    void OnItemClick(const Ref<CollectableMenuItem>& tile);
    void ExplainLocked(const CollectablePtr& item);
    Ref<CollectableMenuItem> TileOf(int itemId) const;

    Container* container = nullptr;
    ISetRewards* setRewards = nullptr;
    ISetsNewMark* newMarks = nullptr;
    BattlePassRepresentation* battlePass = nullptr;
    // These three stay null until Set is called. Show and Hide test owned on behalf of all three.
    ICollectableManager* owned = nullptr;
    ISelectableManager* active = nullptr;
    ICollectableUsageTracker* usage = nullptr;

    Ref<CollectableMenuItem> _itemTemplate;
    Ref<FadeInOut> _fade;
    Ref<SetRewardView> _setRewardView;
    Ref<RectTransform> _leftPanelRt, _itemContainerRoot;
    Ref<ScrollRectPosition> _scrollRectPosition;
    Ref<SetIapPurchasingBtn> _setIapPurchasingBtn;
    Ref<SceneObject> _clickItemToUnlockInfo;
    float sidePanelWidth = 0;

    std::string _collectionId;
    int _setId = -1;
    // Tile number n shows item number n, so the order here must not change once spawning has
    // begun.
    std::vector<CollectablePtr> itemsToShow;
    std::vector<Ref<CollectableMenuItem>> _spawnedItems;
    // Null while the active item has no tile here; Update then keeps looking for it.
    Ref<CollectableMenuItem> _highlightedItem;
    std::optional<int> choice; // of the player, still to be sent
    // spawned means that the list is built, not that all its tiles exist. arrives is set at each
    // enabling and used up by Update.
    bool spawned = false, arrives = false, _everScrollToSelectedItem = false;
};

}
