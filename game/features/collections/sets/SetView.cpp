/*
 * Shows one collectable set as a page of tiles and lets the player pick an item from it. Set binds
 * the managers of a collection; Show, which throws without it, builds the item list once and fades
 * the page in. Update then spawns one tile a frame until the list is covered, and afterwards
 * highlights the active item and scrolls to it. A tap on an owned item is highlighted at once but
 * kept in choice, and ReportChoice sends it when the view is hidden or disabled. While a choice
 * waits, changes of the active item leave the highlight alone.
 */
#include "game/features/collections/sets/SetView.h"

#include "game/features/collections/sets/SeasonNotice.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/BattlePassRepresentation.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/player/inventory/items/UsageStatistics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/Appearances.h"
#include "game/ui/widgets/ScrollRectPosition.h"

namespace kivo {

KIVO_COMPONENT(SetView)

void SetView::Describe(Fields& f) {
    f("_itemTemplate", _itemTemplate)("_fade", _fade).Required()("_setRewardView", _setRewardView);
    f("_leftPanelRt", _leftPanelRt)("_itemContainerRoot", _itemContainerRoot)
        .Required()("sidePanelWidth", sidePanelWidth);
    f("_scrollRectPosition", _scrollRectPosition).Required()("_setIapPurchasingBtn", _setIapPurchasingBtn).Required();
    f("_clickItemToUnlockInfo", _clickItemToUnlockInfo)
        .Required()("ScrollToSelectedItem", &SetView::ScrollToSelectedItem);
}

void SetView::Inject(Container& c) {
    container = &c;
    c(setRewards, newMarks, battlePass);
}

// The three managers are looked up by collection id, so this has to run before Show, Hide or
// anything else that reads owned, active or usage.
void SetView::Set(const std::string& collectionId, int setId) {
    _collectionId = collectionId;
    _setId = setId;
    container->WithId(owned, collectionId).WithId(active, collectionId).WithId(usage, collectionId);
}

bool SetView::SupportsSelecting() const {
    return active->SelectableConfig() && active->SelectableConfig()->EnableSelectingInMenuDialog;
}

void SetView::Show() {
    if (!owned)
        throw std::logic_error("Show called before Set");
    _fade->FadeIn(0.25f);
    EnsureItemsSpawned();
    // Comes after EnsureItemsSpawned, which gives the reward view its set; before that IsSet would
    // fail and the first Show would claim nothing.
    Ping();
    newMarks->MarkAsKnown(_collectionId, _setId);
}

void SetView::Hide() {
    if (!owned)
        throw std::logic_error("Hide called before Set");
    ReportChoice();
    _fade->FadeOut(0.25f);
}

void SetView::Ping() {
    if (_setRewardView && _setRewardView->IsSet())
        _setRewardView->TryClaim();
}

void SetView::OnEnable() {
    // Only a flag, because the tiles may not exist yet. Update acts on it once the last one is
    // spawned.
    arrives = true;
}

// Until the first scroll has happened, a claimable reward holds the scrolling back. The highlight
// is refreshed either way. A negative delay in the config counts as zero.
void SetView::ShowActiveItem() {
    RefreshActiveItemUI();
    // A reward that waits has the stage the first time.
    if (_everScrollToSelectedItem ||
        setRewards->GetRewardState(_collectionId, _setId) != ISetRewards::RewardState::CanClaim)
        RunAfter(std::max(0.f, owned->Config()->DelayScrollingSetViewSecs), {this, &SetView::ScrollToSelectedItem});
}

void SetView::Update() {
    if (LacksTiles()) // one a frame: all at once would jolt the page as it slides in
        return SpawnNextTile();
    if (spawned && std::exchange(arrives, false))
        ShowActiveItem();
    HoldTilesThatFit();
    // The upkeep below runs on every 15th frame, about four times a second at 60 frames a second.
    if (!spawned || Time::Frame() % 15 != 0)
        return;
    if (_highlightedItem)
        _highlightedItem->EnsureHighlightAnimationPlays();
    else
        RefreshActiveItemUI();
}

// A swipe over them then turns to the next set.
void SetView::HoldTilesThatFit() {
    const Ref<ScrollView> scroll = _scrollRectPosition->ScrollRect();
    const bool fits = !scroll->IsContentLarger(0);
    // The position is reset only while scrolling is still enabled, so once per change to a fitting
    // page and not on every frame.
    if (fits && scroll->IsEnabled())
        scroll->SetHorizontalNormalizedPosition(0);
    scroll->SetEnabled(!fits);
}

// --- the tiles

bool SetView::ComesBefore(const Collectable& first, const Collectable& second) {
    const auto rank = [](const Collectable& item) {
        return std::tuple(!item.IsUnlockedByDefault, -static_cast<int>(item.Tier), !item.HasIcon(),
                          -item.BoundSeasonPassNumber, !item.CanDropFromGiftbox);
    };
    if (rank(first) != rank(second))
        return rank(first) < rank(second);
    const int order = first.CompareName(second);
    return order != 0 ? order < 0 : first.Id < second.Id;
}

std::vector<CollectablePtr> SetView::ItemsToShow() const {
    SetInfo set = container->Get<ICollectionSets>(_collectionId)->GetSet(_setId);
    // An item of the default set is dropped only if all three tests fail: it isn't displayed as a
    // giftbox drop, isn't owned, and isn't from a season pass up to the highest one played. The
    // erasing touches the local copy of the set.
    if (_setId == Collectable::DefaultSetId) // what can't be had yet stays a surprise
        std::erase_if(set.Items, [this](const CollectablePtr& item) {
            return !item->DisplayAsIfCanDropFromGiftbox() && !owned->IsUnlocked(item->Id) &&
                !item->IsFromOldOrCurrentSeasonPass(battlePass->HighestPlayedSeasonPassNumber);
        });
    // Other sets keep the order in which they were delivered.
    if (set.IsRealSet)
        std::ranges::sort(set.Items,
                          [](const CollectablePtr& a, const CollectablePtr& b) { return ComesBefore(*a, *b); });
    return set.Items;
}

// Runs its body once per view, which also keeps the two subscriptions from doubling. Filling
// itemsToShow is what makes LacksTiles true and starts the spawning in Update. RefreshUI finds no
// tiles yet and settles just the reward and the hint.
void SetView::EnsureItemsSpawned() {
    if (std::exchange(spawned, true))
        return;
    itemsToShow = ItemsToShow();
    owned->OnOwnedCollectableInfoChange.Subscribe(this, &SetView::RefreshUI);
    active->OnActiveSelectableChange.Subscribe(this, &SetView::RefreshActiveItemUI);
    ArrangeAroundGrid();
    _setIapPurchasingBtn->Set(_collectionId, _setId);
    RefreshUI();
}

// The tiles pop in once all have their places in the grid.
void SetView::SpawnNextTile() {
    constexpr float secondsOfAFrame = 1 / 60.f;
    // Taken before the push_back below, so it is the index of the item that the new tile will
    // show.
    const std::size_t place = _spawnedItems.size();
    const auto tile =
        CreateTile(*container, owned->Config()->TemplateForCollectionsMenu_Item, _itemTemplate, *_itemContainerRoot);
    _spawnedItems.push_back(tile);
    tile->Owner().SetName(Format("Item_{0}", itemsToShow[place]->Id));
    tile->DisableNiceLookingCanvasHighlightingAndFixMasking();
    // The first term makes up for spawning one tile a frame. With 10 tiles at 60 frames a second,
    // tile 0 gets 10/60 s and tile 9, made 9 frames later, gets 1/60 + 0.225 s. Counted from the
    // first frame that is 0.167 s and 0.392 s, so neighbours are 0.025 s apart.
    tile->Owner().GetOrAddComponent<ScaleInAtEnable>()->Set(
        secondsOfAFrame * static_cast<float>(itemsToShow.size() - place) + 0.025f * static_cast<float>(place));
    tile->Clicked.Subscribe(this, &SetView::OnItemClick);
    Fill(*tile, itemsToShow[place]);
}

void SetView::ArrangeAroundGrid() {
    const CollectableConfigData& config = *owned->Config();
    const bool hasReward =
        _setRewardView && _leftPanelRt && config.CollectionDialog_ShouldDisplayRewardView && _setId >= 1;
    if (_leftPanelRt)
        _leftPanelRt->SetActive(hasReward);
    if (hasReward)
        _setRewardView->Set(_collectionId, _setId);
    RectTransform& window = _scrollRectPosition->GetRect();
    // The window gives way on both sides and keeps its vertical offsets. A reward panel 300 wide
    // moves the left edge to 320; the right offset is negative because it points inwards.
    window.SetOffsetMin({hasReward ? _leftPanelRt->GetRect().Width() + 20 : 0, window.OffsetMin().y});
    window.SetOffsetMax({config.CollectionDialog_DisplayRightSidePanel ? -sidePanelWidth : 0, window.OffsetMax().y});
}

// SetSelectable hides the glow and the new-item objects, so both have to be put back after it.
// That is why a selected tile gets ShowGlow again here, without replaying its animation.
void SetView::Fill(CollectableMenuItem& tile, const CollectablePtr& item) const {
    const int missing = owned->GetCardsToUnlock(item->Id);
    tile.SetSelectable(item, missing, item->IsKnownToClient(),
                       item->Id == owned->DefaultCollectableId() || item->IsUnlockedByDefault);
    if (missing > 0 && !item->CanDropFromGiftbox && !item->HasBoundGroupId())
        tile.HideUnlockedFragments(); // it comes whole
    if (missing == 0 && !item->IsUnlockedByDefault && usage->IsNew(item->Id))
        tile.ShowNewEffect();
    if (tile.Selected)
        tile.ShowGlow();
}

void SetView::RefreshUI() {
    const bool anyForSale = std::ranges::any_of(itemsToShow, [this](const CollectablePtr& item) {
        return item->CanDropFromGiftbox && !owned->IsUnlocked(item->Id);
    });
    for (const auto& tile : _spawnedItems) {
        const CollectablePtr item = tile->CurrentSelectable();
        // Just the tiles whose missing count has changed are filled again; the others keep their
        // look and effects.
        if (tile->CurrentCardsToUnlock() != owned->GetCardsToUnlock(item->Id))
            Fill(*tile, item);
    }
    if (_setRewardView && _setRewardView->IsSet())
        _setRewardView->Set(_collectionId, _setId);
    _clickItemToUnlockInfo->SetActive(anyForSale && owned->Config()->AllowBuyingIndividualItems && _setId > 0);
}

// Null when the item isn't in this set or its tile hasn't been spawned yet. Callers have to expect
// that.
Ref<CollectableMenuItem> SetView::TileOf(int itemId) const {
    const auto found = std::ranges::find(_spawnedItems, itemId, [](const auto& tile) { return tile->CurrentId(); });
    return found == _spawnedItems.end() ? nullptr : *found;
}

// --- choosing

void SetView::RefreshActiveItemUI() {
    if (!Owner().IsActive() || !SupportsSelecting() || choice) // which stays until it is sent
        return;
    Highlight(TileOf(active->ActiveSelectableId()));
}

// A null tile clears the highlight, as happens when the active item belongs to another set. The
// old tile is deselected only if it differs from the new one.
void SetView::Highlight(const Ref<CollectableMenuItem>& tile) {
    if (_highlightedItem && _highlightedItem != tile)
        _highlightedItem->SetSelected(false);
    _highlightedItem = tile;
    if (!tile)
        return;
    tile->SetSelected(true);
    OnItemVisuallySelected.Raise(tile->CurrentId());
}

void SetView::ReportChoice() {
    // Emptied before sending, so that Hide followed by OnDisable reports once. Without a choice
    // active isn't touched, which lets OnDisable run before Set. Picking another item and then the
    // active one again sends nothing.
    const std::optional<int> picked = std::exchange(choice, std::nullopt);
    if (picked && picked != active->ActiveSelectableId())
        active->ChangeActiveSelectable(
            *picked, {}, [] { Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON")); });
}

void SetView::ScrollToSelectedItem() {
    // Checked here as well because the call may come from RunAfter, when the page could already be
    // closed.
    if (!Owner().IsActive() || !_highlightedItem)
        return;
    _everScrollToSelectedItem = true;
    if (_itemContainerRoot->GetRect().Width() > _scrollRectPosition->GetRect().GetRect().Width())
        _scrollRectPosition->ScrollTo(&_highlightedItem->GetRect(), true, {}, 0.1f, 0.5f, Ease::InSine);
}

void SetView::ActAsIfClicked(int itemId) {
    // The wanted tile may be among those still to come, so the rest are spawned at once. Before
    // the first Show the list is empty and nothing happens.
    while (LacksTiles())
        SpawnNextTile();
    if (const auto tile = TileOf(itemId))
        OnItemClick(tile);
}

void SetView::OnItemClick(const Ref<CollectableMenuItem>& tile) {
    const CollectablePtr item = tile->CurrentSelectable();
    // Raised for each tapped item, locked and unknown ones included, before the cases below are
    // told apart.
    OnUnlockedItemClicked.Raise(item->Id);
    usage->MarkAsNotNew(item->Id);
    tile->HideNewEffect();
    if (!item->IsKnownToClient())
        Banners::DisplayNotification(Translator::T("UNKNOWN_ITEM_UPDATE_GAME_PLZ"));
    else if (!owned->IsUnlocked(item->Id))
        ExplainLocked(item);
    else if (SupportsSelecting() && tile != _highlightedItem) {
        choice = item->Id;
        Highlight(tile);
    }
}

// The order of the cases matters: an item that drops from giftboxes is offered or explained as
// such even if it also has a group or a season.
void SetView::ExplainLocked(const CollectablePtr& item) {
    if (item->CanDropFromGiftbox && owned->Config()->AllowBuyingIndividualItems)
        container->Get<DialogManager>()->CreateDialog<PurchaseCollectableItemDialog>()->Set(item);
    else if (item->CanDropFromGiftbox)
        Banners::DisplayNotification(Translator::T("OPEN_MORE_GIFTBOX_TO_UNLOCK_THIS_ITEM"), {.autoHideAll = true});
    else if (item->HasBoundGroupId())
        container->Get<Entrances>()->RoomGroup(item->BoundGroupId);
    else if (item->IsFromOldOrCurrentSeasonPass(battlePass->HighestPlayedSeasonPassNumber))
        TellOfSeason(item->BoundSeasonPassNumber == battlePass->CurrentSeasonNumber(),
                     Translator::T("COLLECTION_DIALOG_SEASONAL_ITEM_CLICKED_NOTIFICATION_2"));
    else
        LogUtil::LogError("Dont know how to handle item {0} {1}. Nothing will happen after click.", item->Id,
                          _collectionId);
}

}
