/*
 * Prepares the store when it opens. The base class wires closing and the gift code in Awake, and
 * in Start hands an origin and a reference price down to the packs beneath it. StoreDialog runs
 * that first, then chooses a starter pack, wires the button that switches between packs and starts
 * the entry animation last. Between presses, shownLevel remembers which pack is on view.
 */
#include "game/features/store/shop/StoreDialog.h"
#include "engine/motion/Tween.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/giftboxes/offers/GiftboxSellOffer.h"
#include "game/features/store/shop/PromoCodeDialog.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/features/store/shop/StoreDialogPurchaseButton.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(StoreDialogBase)
KIVO_COMPONENT(StoreDialog)

void StoreDialogBase::Describe(Fields& f) {
    f("usePromoCodeButton", usePromoCodeButton)("Origin", Origin);
}

void StoreDialogBase::Inject(Container& c) {
    c(dialog, iapStore, dialogManager);
}

void StoreDialogBase::Awake() {
    iapStore->OnPurchaseSuccess.Subscribe(this, [this] { dialog->CloseDialog(); });
    // The button is optional: a layout that leaves it out simply offers no gift code.
    if (usePromoCodeButton)
        usePromoCodeButton->OnClick(this, [this] { dialogManager->CreateDialog(PromoCodeDialog::resource); });
}

void StoreDialogBase::Start() {
    // An Origin of "Menu" on an object named "Coins" gives "Menu/Coins". A coin pack's own Awake
    // fills in a default only where its Origin is empty, so this value holds whichever of the two
    // runs first.
    const std::string origin = Origin + "/" + Name();
    const Discounts::Reference coins = Discounts::SmallestCoinPack(*iapStore);
    for (const auto& pack : GetComponentsInChildren<StoreDialogPurchaseButton>(true)) {
        pack->Origin = origin;
        pack->SetDiscountInfo(coins);
    }
    // Charges are measured against the smallest pack of charges, not of coins, since amounts of
    // the two can't be compared.
    const Discounts::Reference charges = Discounts::SmallestChargesPack(*iapStore);
    for (const auto& pack : GetComponentsInChildren<DiceChargesPurchasePanel>(true)) {
        pack->Origin = origin;
        pack->SetDiscountInfo(charges.price, charges.amount);
    }
    for (const auto& box : GetComponentsInChildren<GiftboxPurchasePanel>(true))
        box->Origin = origin;
}

void StoreDialog::Describe(Fields& f) {
    StoreDialogBase::Describe(f);
    f("animationQueue", animationQueue)("_starterPackPanels", _starterPackPanels)("starterPackArea", starterPackArea);
    f("_switchStarterPackBtn", _switchStarterPackBtn);
}

void StoreDialog::Inject(Container& c) {
    StoreDialogBase::Inject(c);
    c(_starterPackManager);
}

void StoreDialog::Start() {
    StoreDialogBase::Start();
    const auto pack = _starterPackManager->ShouldPromoteStartedPack(0);
    starterPackArea->SetActive(pack.has_value());
    // Without a pack the area stays hidden, so the switch beneath it is neither set nor wired.
    if (pack) {
        ShowStarterPack(pack->Level);
        _switchStarterPackBtn->SetActive(_starterPackManager->TryGetNextValidStarterPackLevel(pack->Level).has_value());
        _switchStarterPackBtn->OnClick(this, &StoreDialog::SwitchToNextStarterPack);
    }
    // Has to come after the starter pack area is switched, because PopIn skips whatever is
    // inactive at that moment.
    PopIn();
    Analytics::Event("CoinsStoreShown");
}

// Lets the elements grow from nothing to their own scale one after another: the first three start
// after 0.17, 0.22 and 0.27 seconds. An inactive element isn't animated but still uses up its
// step.
void StoreDialog::PopIn() {
    float delay = 0.17f;
    for (const Ref<Transform>& element : animationQueue) {
        if (element->Owner().IsActive())
            Tween::Scale(element, element->LocalScale(), 0.15f).From(Vec3(0)).Delay(delay);
        delay += 0.05f;
    }
}

void StoreDialog::ShowStarterPack(int level) {
    shownLevel = level;
    // Each panel is set, not just the old and the new one, so a level that has no panel leaves
    // them all hidden.
    for (const Ref<StarterPackItem>& panel : _starterPackPanels)
        panel->SetActive(panel->Level == level);
}

void StoreDialog::SwitchToNextStarterPack() {
    // Without another pack to go to, the current one stays.
    if (const auto level = _starterPackManager->TryGetNextValidStarterPackLevel(shownLevel))
        ShowStarterPack(*level);
}

}
