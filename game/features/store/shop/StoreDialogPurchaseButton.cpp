/*
 * Drives two kinds of purchase button. The first sells a coin pack known by its product id and
 * reads price and coins from the store; the second sells a bundle whose contents come from an
 * offer asset and are declared along with the purchase. Both subscribe to the store's item updates
 * and then fill in their texts at once, so a price that arrives later replaces the first one. On a
 * click both ask whether purchases are supported before anything is reported or bought.
 */
#include "game/features/store/shop/StoreDialogPurchaseButton.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

KIVO_COMPONENT(StoreDialogPurchaseButton)
KIVO_COMPONENT(StoreOfferPurchaseButton)

void StoreDialogPurchaseButton::Describe(Fields& f) {
    f("productId", productId)("localizedPrice", localizedPrice)("chipAmount", chipAmount)("addChipsText", addChipsText);
    f("discountPercentage", discountPercentage)("discountTag", discountTag)("buyButton", buyButton)("useBuyButton",
                                                                                                    useBuyButton);
    f("Origin", Origin);
}

void StoreDialogPurchaseButton::Inject(Container& c) {
    c(store);
}

void StoreDialogPurchaseButton::Awake() {
    // Only a fallback: a store dialog that has already set its own origin keeps it.
    if (Origin.empty())
        Origin = "StoreDialogPurchaseButton";
    store->OnUpdateItems.Subscribe(this, &StoreDialogPurchaseButton::updateInfo);
    // With useBuyButton off, buyButton isn't touched and may be left unset.
    if (useBuyButton)
        buyButton->OnClick(this, &StoreDialogPurchaseButton::buttonClicked);
    updateInfo();
    // The amount comes from the store's item. If the store doesn't know the product, the label
    // keeps the text it had.
    if (const auto item = store->GetPurchaseItemInfo(productId.ProductId))
        SetChipsAmount(item->Coins);
}

void StoreDialogPurchaseButton::SetChipsAmount(std::int64_t chipsAmount) {
    if (!chipAmount)
        return;
    const std::string amount = GameUtil::FormatChips(chipsAmount);
    chipAmount->SetText(addChipsText ? ArabicSupportUtils::Join({amount, " ", LocText::COINS_TEXT()}) : amount);
}

void StoreDialogPurchaseButton::updateInfo() {
    if (localizedPrice)
        localizedPrice->SetText(store->GetLocalizedPriceOfProduct(productId.ProductId));
}

// Compares this pack with the smallest one. Without a percentage label it returns at once, so the
// tag then stays as the layout has it.
void StoreDialogPurchaseButton::SetDiscountInfo(const Discounts::Reference& lowest) {
    if (!discountPercentage)
        return;
    const auto item = store->GetPurchaseItemInfo(productId.ProductId);
    // The -1 stands for a product that the store doesn't know. It also fails the test for the tag
    // below, which is then hidden.
    const float more = item ? Discounts::CalculateDiscount(lowest.price, lowest.amount,
                                                           store->GetPriceOfProduct(productId.ProductId), item->Coins)
                            : -1;
    // The label gets the rounded figure while the tag goes by the exact one, so a bonus just above
    // zero still shows the tag.
    Discounts::ShowBonus(*discountPercentage, Discounts::RoundDiscountPercentage(more));
    if (discountTag)
        discountTag->SetActive(more > 0);
}

void StoreDialogPurchaseButton::buttonClicked() {
    // Asked before the event is sent, so the analytics count only clicks that go on to a purchase.
    if (!store->IsSupportedElseSaySo())
        return;
    Analytics::Event("StoreDialogPurchaseButtonClicked");
    store->PurchaseProduct(productId.ProductId, Origin);
}

void StoreOfferPurchaseButton::Describe(Fields& f) {
    f("_storeOffer", _storeOffer)("_localizedPrice", _localizedPrice)("_coinsAmount", _coinsAmount);
    // Required stands behind _buyButton alone, and the three texts may be missing: UpdateInfo
    // tests each of them before use.
    f("_chargesAmount", _chargesAmount)("_buyButton", _buyButton).Required();
}

void StoreOfferPurchaseButton::Inject(Container& c) {
    c(_store, _personalizedIAPHelper);
}

void StoreOfferPurchaseButton::Start() {
    if (Origin.empty())
        Origin = "StoreOfferPurchaseButton";
    _buyButton->OnClick(this, &StoreOfferPurchaseButton::OnBuyClick);
    _store->OnUpdateItems.Subscribe(this, &StoreOfferPurchaseButton::UpdateInfo);
    UpdateInfo();
}

void StoreOfferPurchaseButton::UpdateInfo() {
    if (_localizedPrice)
        _localizedPrice->SetText(_store->GetLocalizedPriceOfProduct(_storeOffer->ProductId()));
    if (_coinsAmount)
        _coinsAmount->SetText(GameUtil::FormatChips(_storeOffer->Coins()));
    if (_chargesAmount)
        _chargesAmount->SetText(GameUtil::FormatChips(_storeOffer->Charges()));
}

void StoreOfferPurchaseButton::OnBuyClick() {
    if (!_store->IsSupportedElseSaySo())
        return;
    Analytics::Event("StoreOfferPurchaseButtonClicked");
    // The rewards and the product id come from the same offer, so what is declared belongs to what
    // is paid for.
    _personalizedIAPHelper->DeclareAndPurchase(_storeOffer->AsPersonalizedIapRewards(), _storeOffer->ProductId(),
                                               Origin);
}

}
