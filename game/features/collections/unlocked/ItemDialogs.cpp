/*
 * Fills and runs the dialogs that present, celebrate or offer collection items. Items are looked
 * up by id and collection, the collection's manager supplies tile templates and options, and
 * ISelectableManager puts an item to use. Play and the setters of the simpler dialogs act at once,
 * but CollectableSelectionDialog only stores its request in Set and builds its tiles in Start, so
 * Set has to come first. A behaviour in between listens for store purchases and opens the
 * celebration for the item bought.
 */
#include "game/features/collections/unlocked/ItemDialogs.h"

#include "game/features/collections/unlocked/Celebration.h"
#include "game/features/collections/unlocked/GiftChoices.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(CollectionItemUnlockedDialog)
KIVO_COMPONENT(DicePreviewDialog)
KIVO_COMPONENT(CollectablePreviewDialog)
KIVO_COMPONENT(CollectableUnlockedDialog)
KIVO_COMPONENT(SelectableUnlockedDialog)
KIVO_COMPONENT(CollectableSelectionDialog)

void CollectionItemUnlockedDialog::Describe(Fields& f) {
    f("animationRoot", animationRoot).Required()("fireworks", fireworks).Required()("fireworkSound", fireworkSound);
    f("defaultTile", defaultTile).Required()("animatedSection", animatedSection).Required();
    f("equipSection", equipSection)
        .Required()("equipButton", equipButton)
        .Required()("cancelButton", cancelButton)
        .Required();
}

void CollectionItemUnlockedDialog::Inject(Container& c) {
    container = &c;
    c(dialog);
}

// The tile pops in at once and the rest is scheduled: fireworks after fireworksShowDelay, then at
// hideOrMoveAfterSeconds the course decides between closing and asking. With the default course
// that is at 0.25 s and 2 s.
void CollectionItemUnlockedDialog::Play(const std::string& collectionId, int itemId, const Course& course) {
    const auto* manager = container->TryGet<ICollectableManager>(collectionId);
    if (!manager) {
        LogUtil::LogError("Unexpected.. " + collectionId);
        return dialog->CloseDialog();
    }
    // Kept in the member, since Equip needs it after Play has returned.
    item = container->Get<CollectableProvider>()->Get(itemId, collectionId);
    animationRoot->FadeIn(0.25f);
    const auto tile = ShowInPlaceOf(defaultTile, *container, manager->Config()->TemplateForBuyCollectionItem, item);
    Tween::Scale(&tile->Owner(), 0, 0.5f).From().Ease(Ease::OutBack);
    if (!container->Get<ISelectableManager>(collectionId)->SelectableConfig()->EnableSelectingInMenuDialog) {
        equipButton->GetComponentInChildren<Text>(true)->SetText(LocText::OK_BUTTON()); // it is chosen where it is used
        cancelButton->SetActive(false);
    }
    equipButton->OnClick(this, [this] { Answer(equipButton, cancelButton); });
    cancelButton->OnClick(this, [this] { Answer(cancelButton, equipButton); });
    RunAfter(course.fireworksShowDelay, [this] { Celebrate(*this, fireworks, fireworkSound); });
    RunAfter(course.hideOrMoveAfterSeconds, [this, course] {
        if (course.autoSelectItem)
            Equip();
        // Either flag ends the dialog without a question, so the return skips the step that brings
        // in the buttons.
        if (course.autoSelectItem || course.autoHideAfterAnimation)
            return animationRoot->FadeOut(0.25f, {this, [this] { dialog->CloseDialog(); }});
        // Moves the section by 200 from its present place, not to 200, while the buttons fade in.
        Tween::AnchoredY(animatedSection, 200, 0.25f).Relative();
        equipSection->FadeIn(0.25f);
    });
}

// Does nothing for a collection without an ISelectableManager or for an item that this client
// doesn't know.
void CollectionItemUnlockedDialog::Equip() {
    if (auto* active = container->TryGet<ISelectableManager>(item->CollectionId); active && item->IsKnownToClient())
        active->ChangeActiveSelectable(item->Id);
}

void CollectionItemUnlockedDialog::Answer(const Ref<Button>& pressed, const Ref<Button>& other) {
    // Only the first press counts: exchange returns the old value, so another tap on either button
    // during the closing animation ends here.
    if (std::exchange(hiding, true))
        return;
    if (pressed == equipButton)
        Equip();
    for (float delay = 0; const Ref<Button>& button : {pressed, other}) {
        button->SetInteractable(false);
        // The exchange yields 0 for the pressed button and 0.07 for the other, so both have shrunk
        // by 0.17 s, before the root starts to fade at 0.2 s and the dialog closes at 0.4 s.
        Tween::Scale(&button->Owner(), 0, 0.1f).Ease(Ease::InBack).Delay(std::exchange(delay, 0.07f));
    }
    RunAfter(0.2f, [this] { animationRoot->FadeOut(0.2f); });
    RunAfter(0.4f, [this] { dialog->CloseDialog(); });
}

// On the screens that sell single items.
class SetIndividualItemPurchaseSuccessAnimation : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(store, dialogManager); }
    void Start() override {
        store->OnPurchaseSuccess.Subscribe(this, [this](const std::string&, const ProcessPurchaseRes& answer) {
            // Purchases without a single collection item raise the same event and are passed over.
            if (!answer.PersonalizedIapRewards || !answer.PersonalizedIapRewards->SpecificItemFromCollection)
                return;
            const auto& bought = *answer.PersonalizedIapRewards->SpecificItemFromCollection;
            // Equips and closes without asking: fireworks at 1 s, fade-out from 3 s, closed at
            // about 3.25 s.
            dialogManager->CreateDialog<CollectionItemUnlockedDialog>()->Play(bought.CollectionId, bought.CollectableId,
                                                                              {.autoSelectItem = true,
                                                                               .autoHideAfterAnimation = true,
                                                                               .fireworksShowDelay = 1,
                                                                               .hideOrMoveAfterSeconds = 3});
        });
    }

private:
    IAPStore* store = nullptr;
    Ref<DialogManager> dialogManager;
};
KIVO_COMPONENT(SetIndividualItemPurchaseSuccessAnimation)

void DicePreviewDialog::Describe(Fields& f) {
    f("_diceMenuItem", _diceMenuItem).Required();
}

void DicePreviewDialog::SetDice(CollectablePtr dice) {
    _diceMenuItem->SetDice(std::move(dice), 0, "");
}

void CollectablePreviewDialog::Describe(Fields& f) {
    f("defaultTile", defaultTile).Required()("rarityText", rarityText).Required();
}

// A collection without a manager still gets a preview: CreateTile receives an empty template path
// and the tile is rescaled. With a manager, its config decides both.
void CollectablePreviewDialog::Set(std::shared_ptr<const ICollectable> shown) {
    const CollectablePtr item = std::dynamic_pointer_cast<const Collectable>(shown);
    const auto* manager = container->TryGet<ICollectableManager>(item->CollectionId);
    const CollectableConfigData* config = manager ? manager->Config() : nullptr;
    ShowInPlaceOf(defaultTile, *container, config ? config->TemplateForPreviewDialog_Item : TemplatePath(), item,
                  !config || config->TemplateForPreviewDialog_AllowRescale);
    rarityText->SetText(item->LocalizedTier());
}

void CollectableUnlockedDialog::Set(int itemId, const std::string& collectionId) {
    tile->Set(container->Get<CollectableProvider>()->Get(itemId, collectionId), 0);
}

void SelectableUnlockedDialog::Describe(Fields& f) {
    CollectableUnlockedDialog::Describe(f);
    f("useButton", useButton).Required()("titleText", titleText).Required()("footerText", footerText).Required();
}

void SelectableUnlockedDialog::Set(int itemId, const std::string& collectionId) {
    // Has to come first, because the use button below depends on the item that the tile holds by
    // then.
    CollectableUnlockedDialog::Set(itemId, collectionId);
    auto* active = container->Get<ISelectableManager>(collectionId);
    titleText->SetText(Translator::T("NEW_X_UNLOCKED", active->SelectableConfig()->Translated_CollectionItemName()));
    footerText->SetActive(active->SelectableConfig()->FooterTextEnabledInNewXUnlockedDialog); // only where it is true
    footerText->SetText(
        Translator::T("USING_X_IN_GAME_CONSUMES", active->SelectableConfig()->Translated_CollectionName()));
    useButton->SetActive(tile->CurrentSelectable()->IsKnownToClient());
    // The click itself doesn't close the dialog; that is left to the callback, which is passed for
    // both callback parameters of the change.
    useButton->OnClick(this, [this, active, itemId] {
        const Callback<> close(this, [this] { container->Get<IDialog>()->CloseDialog(); });
        active->ChangeActiveSelectable(itemId, close, close);
    });
}

// --- a choice

void CollectableSelectionDialog::Describe(Fields& f) {
    f("itemsParent", itemsParent).Required()("claimButton", claimButton).Required();
    f("callToAction", callToAction).Required()("allOwned", allOwned).Required();
}

void CollectableSelectionDialog::Inject(Container& c) {
    container = &c;
    c(dialog);
}

// Stores the request and fills in the texts. The tiles come in Start, which closes the dialog if
// the callback or the collection's manager is lacking.
void CollectableSelectionDialog::Set(const std::string& collectionId, SelectableItemTier targetTier, int itemsCount,
                                     const std::string& callToActionText, const std::string& allOwnedText,
                                     Callback<const CollectablePtr&> onCollectableSelected) {
    _collectionId = collectionId;
    tier = targetTier;
    count = itemsCount;
    onSelected = std::move(onCollectableSelected);
    callToAction->SetText(callToActionText);
    allOwned->SetText(allOwnedText);
}

void CollectableSelectionDialog::Start() {
    const auto* manager = container->TryGet<ICollectableManager>(_collectionId);
    if (!manager || !onSelected) {
        // The manager decides the wording: if it exists, the callback must be what is lacking.
        LogUtil::LogError(manager ? "CollectableSelectionDialog not set - it must be set from script after creation."
                                  : "CollectableSelectionDialog invalid collection ID or not set.");
        return dialog->CloseDialog();
    }
    const GiftChoices choices(*container, _collectionId, tier, static_cast<std::size_t>(count));
    canObtainNew = choices.areNew;
    for (int place = 0; const CollectablePtr& item : choices.items) {
        const auto tile =
            CreateTile(*container, manager->Config()->TemplateForCollectionsMenu_Item, nullptr, *itemsParent);
        tile->Owner().SetName(Format("Choice_{0}", place++));
        tile->DisableNiceLookingCanvasHighlightingAndFixMasking();
        tile->Set(item, 0);
        tile->Clicked.Subscribe(this, &CollectableSelectionDialog::Select);
    }
    // There is room for five; a few are shown larger.
    const auto shown = std::max<std::size_t>(choices.items.size(), 1);
    // Three items would give 5/3, about 1.67, and are held at 1.4; four get 1.25, five 1 and eight
    // 0.625. Counting at least one avoids a division by zero for an empty list.
    itemsParent->SetLocalScale(Vec3(std::min(1.4f, 5.0f / static_cast<float>(shown))));
    allOwned->SetActive(!canObtainNew);
    // With nothing new to win there is nothing to pick, so claiming is possible at once. Otherwise
    // Select enables the button, which ensures that Claim finds a selected tile.
    claimButton->SetInteractable(!canObtainNew);
    claimButton->OnClick(this, &CollectableSelectionDialog::Claim);
}

// The old tile is unmarked before the new one is marked, so a second tap on the same tile leaves
// it selected.
void CollectableSelectionDialog::Select(const Ref<CollectableMenuItem>& tile) {
    if (const auto before = std::exchange(selected, tile))
        before->SetSelected(false);
    tile->SetSelected(true);
    claimButton->SetInteractable(true);
}

void CollectableSelectionDialog::Claim() {
    dialog->CloseDialog();
    // The callback is taken out of the member before it runs, and the dialog has already been told
    // to close. If everything was owned it gets null, even when a tile was tapped.
    std::exchange(onSelected, {})(canObtainNew ? selected->CurrentSelectable() : nullptr);
}

}
