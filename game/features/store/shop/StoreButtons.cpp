/*
 * Gives the buttons around the store their actions. The shared Start ties the click of the Button
 * on the same object to a virtual handler, and each subclass fills that in by opening a dialog,
 * launching the store or starting a purchase. A subclass with a Start of its own has to call the
 * shared one too, or its clicks would reach nothing. Services are looked up in the injected
 * container at the moment of use.
 */
#include "game/features/store/shop/StoreButtons.h"
#include "engine/ui/Button.h"
#include "game/features/adverts/interstitial/NoMoreAds.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(OpenCoinStoreButton)
KIVO_COMPONENT(OpenChargesStoreButton)
KIVO_COMPONENT(StarterPackButton)
KIVO_COMPONENT(OpenNoMoreAdsOfferButton)
KIVO_COMPONENT(ChargesGiftboxOfferPage)
KIVO_COMPONENT(NotEnoughChipsDialog)

void StoreButtonAction::Start() {
    GetComponent<Button>()->OnClick(this, &StoreButtonAction::OnButtonClick);
}

void OpenCoinStoreButton::OnButtonClick() {
    scene->Get<StoreDialogLauncher>()->Show("OpenCoinStoreButton");
}

void OpenChargesStoreButton::OnButtonClick() {
    scene->Get<DialogManager>()->CreateDialog("UI/ChargesStoreDialog");
}

void StarterPackButton::Awake() {
    // Level 0 stands for no particular feature, so whichever pack can still be offered keeps the
    // button visible. It is decided once, on waking.
    SetActive(scene->Get<StarterPackManager>()->ShouldPromoteStartedPack(0).has_value());
}

void StarterPackButton::OnButtonClick() {
    // Asked anew at the press, as the answer may have changed since Awake. With no pack left the
    // press does nothing.
    if (const auto pack = scene->Get<StarterPackManager>()->ShouldPromoteStartedPack(0))
        scene->Get<DialogManager>()->CreateDialog<DialogFadeTo>(pack->DialogName)->SetFadeOutTransform(&GetRect());
}

void OpenNoMoreAdsOfferButton::Start() {
    StoreButtonAction::Start();
    // The handler doesn't look at which product was bought, so the purchase needn't be that of
    // this offer.
    scene->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this] { SetActive(false); });
}

void OpenNoMoreAdsOfferButton::OnButtonClick() {
    scene->Get<DialogManager>()
        ->CreateDialog<DialogFadeTo>(NoMoreAdsOfferDialog::resource)
        ->SetFadeOutTransform(&GetRect());
}

void ChargesGiftboxOfferPage::Describe(Fields& f) {
    f("_priceText", _priceText).Required();
}

void ChargesGiftboxOfferPage::Start() {
    StoreButtonAction::Start();
    // This must be the product that OnButtonClick buys, or the page would show the price of
    // something else.
    _priceText->SetText(scene->Get<IAPStore>()->GetLocalizedPriceOfProduct(IAPProductIdList::PersonalizedTier2));
}

void ChargesGiftboxOfferPage::OnButtonClick() {
    // The contents are put together here and go along with the product id, so text or art that
    // promises 100 charges and one giftbox has to change with these lines.
    PersonalizedIapRewards bundle;
    bundle.Charges = 100;
    bundle.Giftboxes[DataMainServer::Giftboxes::GiftboxType::NORMAL_TIER2] = 1;
    scene->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(bundle, IAPProductIdList::PersonalizedTier2,
                                                            "AdvertPanelOffer");
}

void NotEnoughChipsDialog::Describe(Fields& f) {
    f("UI_Store", &NotEnoughChipsDialog::UI_Store);
}

void NotEnoughChipsDialog::UI_Store() {
    scene->Get<DialogSimple>()->UI_Quit();
    scene->Get<StoreDialogLauncher>()->ShowStore("NotEnoughChipsDialog", StoreSegment::Coins, nullptr);
}

}
