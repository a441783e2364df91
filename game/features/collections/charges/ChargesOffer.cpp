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
    f("chargesPurchaseButton", chargesPurchaseButton).Required();
    f("priceText", priceText).Required()("chargesText", chargesText).Required();
}

void DiceChargesPurchasePanel::Inject(Container& c) {
    c(store);
}

void DiceChargesPurchasePanel::Awake() {
    UpdateInfo();
    store->OnUpdateItems.Subscribe(this, &DiceChargesPurchasePanel::UpdateInfo);
    chargesPurchaseButton->OnClick(this, [this] {
        if (store->IsSupportedElseSaySo())
            store->PurchaseProduct(productId.ProductId, analyticsOrigin + Origin);
    });
}

void DiceChargesPurchasePanel::UpdateInfo() {
    const auto info = store->GetPurchaseItemInfo(productId.ProductId);
    chargesText->SetText(info ? GameUtil::FormatWithCommas(info->DiceCharges) : "?");
    priceText->SetText(info ? store->GetLocalizedPriceOfProduct(productId.ProductId) : "?");
}

void DiceChargesPurchasePanel::SetDiscountInfo(double lowestPrice, std::int64_t lowestChargesAmount) {
    const auto info = store->GetPurchaseItemInfo(productId.ProductId);
    if (!discountPercentage || !info)
        return;
    const float discount = Discounts::CalculateDiscount(
        lowestPrice, lowestChargesAmount, store->GetPriceOfProduct(productId.ProductId), info->DiceCharges);
    Discounts::ShowBonus(*discountPercentage, Discounts::RoundDiscountPercentage(discount));
}

void ChargesOfferDialog::Inject(Container& c) {
    c(store);
}

void ChargesOfferDialog::Start() {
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
    if (IsGameScene())
        return Banners::DisplayNotification(Translator::T("DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT"),
                                            InGameNotificationType::NEGATIVE);
    scene->Get<DialogManager>()
        ->CreateDialog<ChargesOfferDialog>(ChargesOfferDialog::resource)
        ->SetPurchaseOriginSuffix(purchaseOrigin);
}

}
