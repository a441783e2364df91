/*
 * Fills a scrolling row with the tiles of one collection and turns the player's pick into a change
 * of the active item. The first Show starts Fill, which adds the tiles over several frames; later
 * ones only bring the row up to date through ShowActiveItem. A pick goes from OnTileClick to
 * ShowSelection, and from TryEquipCurrentlySelected through the limiter to the manager, whose
 * answer raises OnEquipped. The flag awaitsChoice ties these together: Show sets it, while Hide
 * and an accepted request clear it.
 */
#include "game/features/table_extras/tables/SelectableGamePanel.h"

#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/features/table_extras/tables/SelectableGroups.h"
#include "game/features/table_extras/tables/TableSwitchChargesCost.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/ui/lists/ScrollHelpers.h"

namespace kivo {

KIVO_COMPONENT(SelectableGamePanel)

void SelectableGamePanel::Describe(Fields& f) {
    f("scrollRect", scrollRect).Required()("listRoot", listRoot).Required()("itemTemplate", itemTemplate).Required();
    f("horizontalTextHolderTemplate", horizontalTextHolderTemplate).Required();
    f("endTextTemplate", endTextTemplate).Required()("panelFade", panelFade).Required();
    f("blockerText", blockerText).Required()("changesLimiter", changesLimiter).Required();
    f("_boardSwitcher", _boardSwitcher)("_fadeInOut", _fadeInOut).Required()("_equipBtnFade", _equipBtnFade).Required();
    f("_selectableId", _selectableId).Required()("_blockPanelUntilGameStarts", _blockPanelUntilGameStarts);
    f("_resetToDefaultSelectableOnStartWithoutReportingToServer",
      _resetToDefaultSelectableOnStartWithoutReportingToServer);
    f("_blockPanelWhenItsNotUrTurn", _blockPanelWhenItsNotUrTurn);
    f("TryEquipCurrentlySelected", &SelectableGamePanel::TryEquipCurrentlySelected);
}

void SelectableGamePanel::Inject(Container& c) {
    container = &c;
    // The id selects which collection's services arrive here, so Describe must have read it
    // before.
    c(game).WithId(manager, _selectableId).WithId(owned, _selectableId).WithId(list, _selectableId);
    c.WithId(usage, _selectableId);
    if (_resetToDefaultSelectableOnStartWithoutReportingToServer)
        manager->ResetActiveSelectableWithoutReportingToServer(
            ISelectableManager::ChangeReason::ResetToDefaultWithoutReportingToServer);
}

int SelectableGamePanel::GetUseChargesCost() const {
    if (_selectableId == CollectionIds::Tables || _selectableId == CollectionIds::Boards)
        return container->Get<TableSwitchChargesCost>()->Get();
    if (_selectableId == CollectionIds::Dice)
        return container->Get<ChargesCostProvider>()->DiceRollCost();
    // An unknown collection is logged and costs 0, so the comparison of charges doesn't hold it
    // back.
    LogUtil::LogError("Cant GetUseChargesCost for collection {0}", _selectableId);
    return 0;
}

void SelectableGamePanel::Show() {
    // This has to come before the tiles are handled, because UpdateEquipBtnVisibility keeps the
    // button hidden while it is false.
    awaitsChoice = true;
    _fadeInOut->FadeIn(0.25f);
    if (!std::exchange(initialized, true))
        Initialize();
    else if (!filling.IsRunning())
        ShowActiveItem();
    // Update would do this as well, but calling it here sets the cover at the moment of opening.
    RefreshConditionalBlockerTexts();
}

void SelectableGamePanel::Hide() {
    awaitsChoice = false;
    _equipBtnFade->FadeOut(0.2f);
    _fadeInOut->FadeOut(0.25f);
}

void SelectableGamePanel::Initialize() {
    // Without this the limiter has no manager and throws at the first request.
    changesLimiter->Set(_selectableId);
    manager->OnActiveSelectableChange.Subscribe(this, [this](int itemId, ISelectableManager::ChangeReason) {
        // While the row is being filled the change can be passed over, because Fill ends by
        // reading the active id afresh. Afterwards only the selection follows; the order of the
        // tiles waits for the next Show.
        if (!filling.IsRunning())
            ShowSelection(AddCollectableToPanel(list->GetItemById(itemId)));
    });
    filling = container->Get<RoutineContext>()->StartRoutine(Fill()); // it goes on when the sheet is closed
}

// --- the row

Routine SelectableGamePanel::Fill() {
    // The groups are worked out once, before the first pause, so an item unlocked during the
    // filling keeps the group it had at the start.
    const SelectableConfigData& texts = *manager->SelectableConfig();
    const SelectableGroups groups(*list, *owned, *usage, manager->ActiveSelectableId());
    std::vector<std::pair<std::string, SelectableGroups::Items>> sections;
    if (groups.standard)
        sections.emplace_back(texts.TranslatedText_DefaultCollectionName(),
                              SelectableGroups::Items(1, groups.standard));
    sections.emplace_back(texts.TranslatedText_RecentlyUsedCollectionName(), groups.recentlyUsed);
    sections.emplace_back(texts.TranslatedText_TryNewCollectionName(), groups.toTry);
    sections.emplace_back(texts.TranslatedText_UnlockedNewCollectionName(), groups.unlocked);
    sections.emplace_back(texts.TranslatedText_LockedCollectionName(), groups.locked);

    for (const auto& [heading, items] : sections) {
        if (!items.empty())
            AddHeading(heading);
        for (const CollectablePtr& item : items) {
            // Pausing before tiles 1, 4, 7 and so on spreads the cost of creating them, at most
            // three to a frame.
            if (selectableItems.size() % 3 == 0)
                co_await NextFrame();
            AddCollectableToPanel(item);
        }
    }
    if (groups.hasMoreLocked)
        container->Instantiate(endTextTemplate, listRoot.Get())->SetActive(true);
    // This must precede ShowActiveItem: with an empty _recentlyUsed, MoveToRecentlyUsed would add
    // a second heading for the same group.
    for (const CollectablePtr& item : groups.recentlyUsed)
        _recentlyUsed.push_back(TileOf(item->Id));
    ShowActiveItem();
}

Ref<SceneObject> SelectableGamePanel::AddHeading(const std::string& text) {
    const Ref<SceneObject> heading = container->Instantiate(horizontalTextHolderTemplate, listRoot.Get());
    heading->SetActive(true);
    heading->GetComponentInChildren<Text>(true)->SetText(text);
    return heading;
}

SelectableGamePanel::Tile SelectableGamePanel::TileOf(int itemId) const {
    const auto found =
        std::ranges::find_if(selectableItems, [&](const Tile& tile) { return tile->CurrentId() == itemId; });
    return found == selectableItems.end() ? nullptr : *found;
}

// Returning a known tile keeps each id to one tile. That matters because the active item may be
// missing from all groups, for instance when the client doesn't know it, and is then added at the
// end of the row.
SelectableGamePanel::Tile SelectableGamePanel::AddCollectableToPanel(const CollectablePtr& item) {
    if (const Tile known = TileOf(item->Id))
        return known;
    const Tile tile = container->Instantiate<CollectableMenuItem>(itemTemplate.Path(), listRoot.Get());
    tile->Owner().SetName(Format("Item_{0}", item->Id));
    tile->DisableNiceLookingCanvasHighlightingAndFixMasking();
    tile->DisableEquipBtn();
    item->Id == owned->DefaultCollectableId() ? tile->SetAsDefault(item)
                                              : tile->Set(item, owned->GetCardsToUnlock(item->Id));
    tile->Clicked.Subscribe(this, &SelectableGamePanel::OnTileClick);
    return selectableItems.emplace_back(tile);
}

void SelectableGamePanel::ShowActiveItem() {
    const Tile active = AddCollectableToPanel(list->GetItemById(manager->ActiveSelectableId()));
    for (const Tile& tile : selectableItems) {
        const int id = tile->CurrentId();
        // Being unlocked is checked apart from being new, so that a locked item isn't marked. As
        // this runs at each opening, the mark also goes from items that have been used since.
        const bool isNew =
            tile != active && id != owned->DefaultCollectableId() && usage->IsNew(id) && owned->IsUnlocked(id);
        isNew ? tile->ShowNewEffect() : tile->HideNewEffect();
    }
    MoveToRecentlyUsed(active);
    ShowSelection(active);
    // The move may have changed the order of the tiles, and the scroll needs their positions in
    // the new order.
    Layout::RebuildNow(*listRoot);
    ScrollRectExtensions::HorizontalScrollTo(*scrollRect, *active, scrollRect->Viewport().GetRect().Width() / 2, true);
}

// That group follows the standard item. When it is full, its last tile takes the place that has become free.
void SelectableGamePanel::MoveToRecentlyUsed(const Tile& tile) {
    // The standard item is the anchor for all places below. Without its tile nothing is moved, and
    // it never joins the group itself.
    const Tile standard = TileOf(owned->DefaultCollectableId());
    if (!standard || tile == standard)
        return;
    const int headingPlace = standard->GetTransform().SiblingIndex() + 1;
    if (const auto known = std::ranges::find(_recentlyUsed, tile); known != _recentlyUsed.end()) {
        // This brings the known tile to the front and shifts those before it back by one, as
        // happens in the row. From A, B, C with C chosen comes C, A, B.
        std::rotate(_recentlyUsed.begin(), known, known + 1);
        return tile->GetTransform().SetSiblingIndex(headingPlace + 1);
    }
    if (_recentlyUsed.empty())
        AddHeading(manager->SelectableConfig()->TranslatedText_RecentlyUsedCollectionName())
            ->GetTransform()
            .SetSiblingIndex(headingPlace);

    // The place is read after the heading has been put in, since that pushes the tile along by
    // one. Say the heading is at 2, the group at 3 to 5 and the tile at 9: the tile goes to 3, the
    // old last one slides to 6 and is then sent to 9, so everything from the next heading on is
    // back where it was.
    const int freed = tile->GetTransform().SiblingIndex();
    tile->GetTransform().SetSiblingIndex(headingPlace + 1);
    _recentlyUsed.push_front(tile);
    if (_recentlyUsed.size() > SelectableGroups::mostRecent) {
        _recentlyUsed.back()->GetTransform().SetSiblingIndex(freed);
        _recentlyUsed.pop_back();
    }

    bool isTileNext = false; // a heading whose last tile has gone goes too
    // Going backwards, isTileNext tells whether the child to the right is a tile. Empty headings
    // are only switched off, not removed, so the indices stay valid during the loop.
    for (int i = listRoot->ChildCount() - 1; i >= 0; --i) {
        const SceneObject& child = listRoot->Child(i).Owner();
        const bool isTile = bool(child.GetComponent<CollectableMenuItem>());
        if (!isTile && !isTileNext && child.Name() == horizontalTextHolderTemplate->Name())
            listRoot->Child(i).SetActive(false);
        isTileNext = isTile;
    }
}

// --- choosing

void SelectableGamePanel::OnTileClick(const Tile& tile) {
    // Only a locked tile gets a message here. During a cooldown or with too few charges the click
    // is dropped, as the cover already gives the reason.
    if (!owned->IsUnlocked(tile->CurrentId()))
        Banners::DisplayNotification(manager->SelectableConfig()->TranslatedText_CollectionNameLockedOpenGiftboxes(),
                                     {.autoHideAll = true});
    else if (changesLimiter->Cooldown() < 1 && container->Get<ChargesManager>()->TotalCharges() >= GetUseChargesCost())
        ShowSelection(tile);
}

void SelectableGamePanel::ShowSelection(const Tile& tile) {
    // The old mark is taken off only if another tile is chosen, so a second click on the same tile
    // doesn't switch it off and on.
    if (selectedItem && selectedItem != tile)
        selectedItem->SetSelected(false);
    selectedItem = tile;
    tile->SetSelected(true);
    UpdateEquipBtnVisibility();
}

void SelectableGamePanel::UpdateEquipBtnVisibility() {
    // The id -1 stands for no selection and keeps the button hidden.
    const int id = selectedItem ? selectedItem->CurrentId() : -1;
    // With a switcher, a table that is still queued counts as in use too, although the manager's
    // active id alone might not show it.
    const bool isInUse =
        _boardSwitcher ? _boardSwitcher->IsAlreadyQueuedOrDisplayed(id) : id == manager->ActiveSelectableId();
    id >= 0 && awaitsChoice && !isInUse ? _equipBtnFade->FadeIn(0.25f) : _equipBtnFade->FadeOut(0.25f);
}

void SelectableGamePanel::TryEquipCurrentlySelected() {
    if (!awaitsChoice)
        return;
    // Charges, turn or cooldown may have changed since the last frame, and the test of the cover
    // below depends on a fresh answer.
    RefreshConditionalBlockerTexts();
    const auto equipped = [this] {
        selectedItem->HideNewEffect();
        OnEquipped.Raise();
    };
    // The selection returns to the item that is still active. Raising the event matters here as
    // well: awaitsChoice is already cleared, so until the next Show further presses would be
    // ignored.
    const auto failed = [this] {
        ShowSelection(AddCollectableToPanel(list->GetItemById(manager->ActiveSelectableId())));
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
        OnEquipped.Raise();
    };
    // The cover doubles as the flag for an obstacle: if it is up, no request is made and the
    // limiter's count stays as it is.
    if (panelFade->IsActiveSelf()) {
        // A shake still running is finished first, so a quick second press doesn't start from a
        // tilted text.
        Tween::Complete(&blockerText->GetTransform());
        Tween::ShakeRotation(blockerText->GetTransform(), 90, 0.25f);
    } else if (changesLimiter->TryRequestChange(selectedItem->CurrentId(), {this, equipped}, {this, failed}))
        awaitsChoice = false;
    else
        Banners::DisplayNotification(manager->SelectableConfig()->TranslatedText_TooManyCollectionNameChanges());
    UpdateEquipBtnVisibility();
}

// --- why not

void SelectableGamePanel::Update() {
    // The conditions are polled, since nothing here listens for their changes. After an accepted
    // request this stops, and the cover stays as it was.
    if (awaitsChoice) {
        RefreshConditionalBlockerTexts();
        UpdateEquipBtnVisibility();
    }
}

// The first reason that applies is the one shown, so the order is a ranking. With 5 charges, a
// price of 10 and a cooldown of 2, the player reads about the charges, not about the turns.
std::string SelectableGamePanel::Obstacle() const {
    const SelectableConfigData& texts = *manager->SelectableConfig();
    if (_selectableId == CollectionIds::Tables && !container->Get<SettingsService>()->AllowSwitchingTables())
        return LocText::TABLES_ARE_DISABLED_ENABLE_IN_SETTINGS();
    if (_blockPanelUntilGameStarts && game->GameStage == GameStage::CREATED)
        return LocText::WAIT_FOR_CARDS_INITIAL_DEAL_TO_END();
    if (container->Get<ChargesManager>()->TotalCharges() < GetUseChargesCost())
        return texts.TranslatedText_NotEnoughChargesToSelect();
    if (changesLimiter->Cooldown() > 0)
        return texts.TranslatedText_WaitXTurnsToChangeUrCollectionName(changesLimiter->Cooldown());
    if (_blockPanelWhenItsNotUrTurn &&
        game->GetCurrentControllerId() != container->Get<GameLaunchSettings>()->Player1.ControllerId)
        return LocText::WAIT_FOR_YOUR_TURN();
    return {};
}

void SelectableGamePanel::RefreshConditionalBlockerTexts() {
    const std::string obstacle = Obstacle();
    panelFade->SetActive(!obstacle.empty());
    blockerText->SetText(obstacle);
}

}
