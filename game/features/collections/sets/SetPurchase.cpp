/*
 * Sells what is missing from a collection: a whole set through SetIapPurchasing and its button, or
 * one item through PurchaseCollectableItemDialog. Both check ownership when shown and again when
 * pressed, then describe the goods in PersonalizedIapRewards and pass them with a product key to
 * PersonalizedIAPHelper. The outcome comes back by events: the button refreshes when the owned
 * items change, the dialog closes on the store's success event, and the fireworks wait until the
 * server reports an unlocked set.
 */
#include "game/features/collections/sets/SetPurchase.h"

#include "game/features/collections/unlocked/Celebration.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/CollectablesService.h"

namespace kivo {

KIVO_COMPONENT(SetIapPurchasingBtn)
KIVO_COMPONENT(PurchaseCollectableItemDialog)
KIVO_COMPONENT(SetIapPurchaseSuccessAnimation)

bool SetIapPurchasing::CanPurchase(const std::string& collectionId, int setId) const {
    // Both are looked up by collection id and may be absent, which simply means that nothing is
    // for sale. The order of the tests matters, as the later ones use the pointers. An empty set
    // can't be bought either, since any_of finds no locked item in it.
    auto* sets = container->TryGet<ICollectionSets>(collectionId);
    const auto* manager = container->TryGet<ICollectableManager>(collectionId);
    return setId > 0 && sets && manager && manager->Config() && manager->Config()->AllowBuyingSet &&
        std::ranges::any_of(sets->GetSet(setId).Items,
                            [&](const CollectablePtr& item) { return !manager->IsUnlocked(item->Id); });
}

void SetIapPurchasing::InitializePurchase(const std::string& collectionId, int setId, const std::string& origin) {
    if (!CanPurchase(collectionId, setId))
        return LogUtil::LogError("Cant purchase but tried anyways. Cancelling.");
    // The product key is the same for all sets, so these two ids are what tells the purchases
    // apart.
    PersonalizedIapRewards rewards;
    rewards.AllItemsFromSet.Edit().CollectionId = collectionId;
    rewards.AllItemsFromSet.Edit().SetId = setId;
    container->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(rewards, IapKey(), origin);
}

void SetIapPurchasingBtn::Describe(Fields& f) {
    f("priceText", priceText).Required()("button", button).Required()("root", root);
}

void SetIapPurchasingBtn::Inject(Container& c) {
    container = &c;
    c(purchasing).Optional(dialog); // none among the emotes at the table
}

void SetIapPurchasingBtn::Set(const std::string& collectionId, int setId) {
    // Holds copies of the ids, because it runs again long after Set has returned. Without a root
    // the button stays visible and just can't be pressed.
    const auto refresh = [=, this] {
        const bool offered = purchasing->CanPurchase(collectionId, setId);
        button->SetInteractable(offered);
        if (root)
            root->SetActive(offered);
    };
    priceText->SetText(container->Get<IAPStore>()->GetLocalizedPriceOfProduct(purchasing->IapKey()));
    button->OnClick(this, [=, this] {
        // The origin starts with the dialog's name where there is one, so that the places with
        // this button can be told apart.
        purchasing->InitializePurchase(collectionId, setId, (dialog ? dialog->Name() : "") + "SetIapPurchasingBtn");
    });
    container->Get<ICollectableManager>(collectionId)->OnOwnedCollectableInfoChange.Subscribe(this, refresh);
    // The subscription only reports later changes; this call sets the state for now.
    refresh();
}

std::string PurchaseCollectableItemDialog::ProductOf(SelectableItemTier tier) {
    using enum SelectableItemTier;
    // Tiers other than Legendary and Rare fall to tier1. A Legendary item shares tier10 with whole
    // sets, so the product alone doesn't say what was bought.
    return Format("pelrando.personalized.tier{0}", tier == Legendary ? 10 : tier == Rare ? 2 : 1);
}

void PurchaseCollectableItemDialog::Describe(Fields& f) {
    f("priceText", priceText).Required()("buyButton", buyButton).Required()("defaultTile", defaultTile).Required();
}

void PurchaseCollectableItemDialog::Inject(Container& c) {
    container = &c;
    c(store, dialog);
}

// Must be given an item that is still locked; for an owned one it logs an error and closes the
// dialog before a price or a buy button is set up.
void PurchaseCollectableItemDialog::Set(CollectablePtr item) {
    offered = item;
    const auto* manager = container->Get<ICollectableManager>(item->CollectionId);
    if (manager->IsUnlocked(item->Id)) {
        LogUtil::LogError("You should not show PurchaseCollectableItemDialog for unlocked item ({0})", item->Id);
        return dialog->CloseDialog();
    }
    priceText->SetText(store->GetLocalizedPriceOfProduct(ProductOf(item->Tier)));
    ShowInPlaceOf(defaultTile, *container, manager->Config()->TemplateForBuyCollectionItem, item);
    buyButton->OnClick(this, &PurchaseCollectableItemDialog::Buy);
    store->OnPurchaseSuccess.Subscribe(this, [this] { dialog->CloseDialog(); });
}

// Checks ownership anew, since the item may have been unlocked in another way while the dialog
// stood open.
void PurchaseCollectableItemDialog::Buy() {
    if (container->Get<ICollectableManager>(offered->CollectionId)->IsUnlocked(offered->Id)) {
        LogUtil::LogError("You should not try to buy PurchaseCollectableItemDialog for unlocked item ({0}-{1})",
                          offered->Id, offered->CollectionId);
        return dialog->CloseDialog();
    }
    PersonalizedIapRewards rewards;
    rewards.SpecificItemFromCollection.Edit().CollectionId = offered->CollectionId;
    rewards.SpecificItemFromCollection.Edit().CollectableId = offered->Id;
    container->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(
        rewards, ProductOf(offered->Tier), "PurchaseCollectableItemDialog_" + offered->CollectionId);
}

void SetIapPurchaseSuccessAnimation::Describe(Fields& f) {
    f("animationRoot", animationRoot).Required()("fireworks", fireworks).Required()("fireworkSound", fireworkSound);
    f("_hideAfterSeconds", _hideAfterSeconds)("_fireworkdsShowDelay", _fireworkdsShowDelay);
}

void SetIapPurchaseSuccessAnimation::Inject(Container& c) {
    c(mainServer);
}

// Listens from the start of the scene object on, as the unlocked set is reported by the server and
// not by the button that began the purchase. Changes of a collection for other reasons are passed
// over.
void SetIapPurchaseSuccessAnimation::Start() {
    namespace items = DataMainServer::CollectablesService;
    mainServer->CollectablesService->OnCollectionModified.Subscribe(
        this, [this](const items::CollectionModifiedEvt& event) {
            if (event.CollectionModifiedReason != items::CollectionModifiedReason::IAP_UNLOCK_SET)
                return;
            // Switched off first, so that fireworks left on by an earlier purchase don't show
            // during the fade-in.
            fireworks->SetActive(false);
            animationRoot->FadeIn(0.25f);
            RunAfter(_fireworkdsShowDelay, [this] { Celebrate(*this, fireworks, fireworkSound); });
            // Both delays count from the event, not from each other: with 1 and 2 seconds the
            // fireworks have one second before the fade-out begins. A _hideAfterSeconds below the
            // other delay would hide the page before they start.
            RunAfter(_hideAfterSeconds, [this] { animationRoot->FadeOut(0.25f); });
        });
}

}
