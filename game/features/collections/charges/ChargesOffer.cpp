/*
 * Sells packs of charges and decides how a player who lacks them is told. ChargesOfferShower is
 * the entry: at the table it shows a banner, elsewhere it opens ChargesOfferDialog and hands it
 * the origin of the request. The dialog passes that origin to its panels, and each panel shows one
 * product of the store and starts its purchase. The dialog closes itself on the store's success
 * event.
 */
#include "game/features/collections/charges/ChargesOffer.h"

#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/IAPStore.h"
#include "game/table/game/GameController.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(DiceChargesPurchasePanel)
KIVO_COMPONENT(ChargesOfferDialog)

void DiceChargesPurchasePanel::Describe(Fields& f) {
    f("productId", productId)("analyticsOrigin", analyticsOrigin)("discountPercentage", discountPercentage);
    f("discountTag", discountTag);
    f("chargesPurchaseButton", chargesPurchaseButton).Required();
    f("priceText", priceText).Required()("chargesText", chargesText).Required();
}

void DiceChargesPurchasePanel::Inject(Container& c) {
    c(store);
}

void DiceChargesPurchasePanel::Awake() {
    UpdateInfo();
    // Awake may run before the store knows the product, so the texts are filled again whenever the
    // items are updated.
    store->OnUpdateItems.Subscribe(this, &DiceChargesPurchasePanel::UpdateInfo);
    // Origin is read at the moment of the click, so a suffix set after Awake still reaches the
    // analytics.
    chargesPurchaseButton->OnClick(this, [this] {
        if (store->IsSupportedElseSaySo())
            store->PurchaseProduct(productId.ProductId, analyticsOrigin + Origin);
    });
}

void DiceChargesPurchasePanel::UpdateInfo() {
    const auto info = store->GetPurchaseItemInfo(productId.ProductId);
    // A product the store has no info for shows "?" both as amount and as price.
    chargesText->SetText(info ? GameUtil::FormatWithCommas(info->DiceCharges) : "?");
    priceText->SetText(info ? store->GetLocalizedPriceOfProduct(productId.ProductId) : "?");
}

// Rates this pack against the price and charges of the smallest one, then rounds the result to one
// of the listed steps. Without a label for it or without product info, nothing on the panel
// changes.
void DiceChargesPurchasePanel::SetDiscountInfo(double lowestPrice, std::int64_t lowestChargesAmount) {
    const auto info = store->GetPurchaseItemInfo(productId.ProductId);
    if (!discountPercentage || !info)
        return;
    static constexpr float round[] = {0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1.0f,
                                      1.2f, 1.4f, 1.5f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.5f, 2.6f,
                                      2.8f, 3.0f, 3.2f, 3.4f, 3.5f, 3.6f, 3.8f, 4.0f};
    const float discount = Discounts::RoundToValues(
        Discounts::CalculateDiscount(lowestPrice, lowestChargesAmount, store->GetPriceOfProduct(productId.ProductId),
                                     info->DiceCharges),
        round, 0.025f);
    Discounts::ShowBonus(*discountPercentage, discount);
    // The tag is optional, and it is hidden when the rounded discount is 0.
    if (discountTag)
        discountTag->SetActive(discount > 0);
}

void ChargesOfferDialog::Inject(Container& c) {
    c(store);
}

void ChargesOfferDialog::Start() {
    // The handler ignores which product was bought, so a purchase started elsewhere closes the
    // dialog as well.
    store->OnPurchaseSuccess.Subscribe(this, [this] { GetComponent<IDialog>()->CloseDialog(); });
}

void ChargesOfferDialog::SetPurchaseOriginSuffix(const std::string& originSuffix) {
    for (const auto& panel : GetComponentsInChildren<DiceChargesPurchasePanel>(true))
        panel->Origin = originSuffix;
}

bool ChargesOfferShower::IsGameScene() const {
    return scene->Has<GameController>();
}

void ChargesOfferShower::Show(const std::string& purchaseOrigin) {
    // The banner replaces the dialog here, and purchaseOrigin is not used in this case.
    if (IsGameScene())
        return Banners::DisplayNotification(Translator::T("DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT"),
                                            InGameNotificationType::NEGATIVE);
    scene->Get<DialogManager>()->CreateDialog<ChargesOfferDialog>()->SetPurchaseOriginSuffix(purchaseOrigin);
}

}
