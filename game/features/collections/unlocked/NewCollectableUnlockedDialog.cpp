/*
 * Shows the items of one collection that were just unlocked and lets the player put one to use.
 * Set stores the ids, so it has to run before Start, which builds one slot per id from a template.
 * A press on a slot's button or tile leads to Equip, which closes the dialog and changes the
 * active item, by way of the collection's page if that is open. The small class at the end opens
 * this dialog for a single item.
 */
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"

#include "game/features/collections/pages/CollectionsDialog.h"
#include "game/features/collections/sets/SetView.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialFilterTag.h"
#include "game/ui/motion/Appearances.h"

namespace kivo {

KIVO_COMPONENT(NewCollectableUnlockedDialog)

void NewCollectableUnlockedDialog::Describe(Fields& f) {
    f("slotTemplate", slotTemplate).Required()("footerText", footerText).Required();
}

void NewCollectableUnlockedDialog::Inject(Container& c) {
    scope = &c;
    c(dialog);
}

void NewCollectableUnlockedDialog::Set(const std::string& collectionId, std::vector<int> itemIds) {
    CollectionId = collectionId;
    ids = std::move(itemIds);
    const auto* manager = scope->TryGet<ICollectableManager>(collectionId);
    // A collection without a manager gets no footer.
    footerText->SetActive(manager && manager->Config()->FooterTextEnabledInNewXUnlockedDialog);
    footerText->SetText(Translator::T("USING_ITEM_CONSUMES_X", ""));
    // Notes the time of this display, for collections that have a provider for it.
    if (auto* seen = scope->TryGet<LastSeenUnlockedDialogTimeProvider>(collectionId))
        seen->LastSummaryScreenDisplayTimeUtc = TimeGetter::UtcNow();
}

void NewCollectableUnlockedDialog::Start() {
    if (ids.empty()) {
        LogUtil::LogError(
            "Empty list of unlocked items from last giftbox - please make sure nothing overrides it or we don't try to "
            "show this dialog after opening more than one giftbox at the time.");
        return dialog->CloseDialog();
    }
    for (const int id : ids)
        AddTile(scope->Get<CollectableProvider>()->Get(id, CollectionId));
}

void NewCollectableUnlockedDialog::AddTile(const CollectablePtr& item) {
    const auto* manager = scope->TryGet<ICollectableManager>(CollectionId);
    // The copy goes under the template's own parent and is switched on explicitly, whatever state
    // the template is in.
    const Ref<SceneObject> slot = scope->Instantiate(slotTemplate, slotTemplate->GetTransform().Parent());
    slot->SetActive(true);
    // This tile isn't in the list yet, so the first slot gets 0.2, the second 0.3 and the third
    // 0.4.
    slot->GetOrAddComponent<ScaleInAtEnable>()->Set(0.2f + 0.1f * static_cast<float>(tiles.size()));
    const auto own = slot->GetComponentInChildren<CollectableMenuItem>(true);
    const auto tile =
        CreateTile(*scope, manager ? manager->Config()->TemplateForNewItemUnlockedDialog_Item : TemplatePath(), own,
                   *own->GetTransform().Parent());
    FitTileIntoParent(*tile);
    tile->SetSelectable(item, manager ? manager->GetCardsToUnlock(item->Id) : 0, item->IsKnownToClient(),
                        item->Id == CollectableManager::DEFAULT_COLLECTABLE_ID);
    tile->ShowNewEffect();
    tiles.push_back(tile);

    const auto use = slot->GetTransform().FindChild("Use")->GetComponent<Button>();
    use->SetActive(manager != nullptr);
    // Without a manager the item is only shown: its button is hidden, and neither button nor tile
    // gets a handler.
    if (!manager)
        return;
    if (!scope->Get<ISelectableManager>(CollectionId)->SelectableConfig()->EnableSelectingInMenuDialog)
        use->GetComponentInChildren<Text>(true)->SetText(LocText::OK_BUTTON()); // it is chosen where it is used
    use->OnClick(this, [this, item] { Equip(item); });
    tile->Clicked.Subscribe(this, [this, item] { Equip(item); });
}

void NewCollectableUnlockedDialog::Equip(const CollectablePtr& item) {
    // Returns before the dialog is closed, so another item can still be chosen.
    if (!item->IsKnownToClient())
        return Banners::DisplayNotification(Translator::T("UNKNOWN_ITEM_UPDATE_GAME_PLZ"));
    auto* active = scope->Get<ISelectableManager>(CollectionId);
    dialog->CloseDialog();
    // If a page of this collection is open, it turns to the item's set, and five frames later the
    // active item is changed with a callback that acts as if the item had been tapped there. The
    // first fitting page ends the search.
    if (const auto collections = scope->Get<DialogManager>()->GetDialog<CollectionsDialog>())
        for (const auto& page : collections->GetComponentsInChildren<CollectionView>(true))
            if (page->CollectionId() == CollectionId && page->IsShownOnce()) {
                page->ShowSet(item->SetId);
                const Callback<> pick(page.Get(), [set = page->ViewOfSet(item->SetId), item] {
                    // A cast to a reference throws if the view of the set isn't a SetView.
                    dynamic_cast<SetView&>(*set).ActAsIfClicked(item->Id);
                });
                Run::AfterFrames(5, [active, item, pick] { active->ChangeActiveSelectable(item->Id, pick); });
                return;
            }
    // Reached when the collections dialog isn't open or has no fitting page.
    active->ChangeActiveSelectable(item->Id);
}

// The tag goes on the button's own object, so the tile must have a button.
void NewCollectableUnlockedDialog::AddTutorialTag(const CollectableMenuItem& tile, const std::string& tag) {
    tile.SelectableButton()->Owner().AddComponent<TutorialFilterTag>()->FilterTag = tag;
}

// An item unknown to this client is passed over silently, whereas Equip tells the player.
void SelectableOrCollectableDialogShower::Show(int itemId, const std::string& collectionId) {
    if (scene->Get<CollectableProvider>()->Get(itemId, collectionId)->IsKnownToClient())
        scene->Get<DialogManager>()->CreateDialog<NewCollectableUnlockedDialog>()->Set(collectionId, itemId);
}

}
