/*
 * Shows the offer of a running event and sells it. Set hands over the event, starts the countdown
 * and aims the closing flight at the event's button; Start then settles the product, where a
 * pricing segment overrules the layout, and has OfferedProduct display it. A click on the buy
 * button goes through OfferedProduct::Buy, and the dialog closes when the store reports that
 * product as bought. Buying uses the event, so Set has to come before the click.
 */
#include "game/features/store/offers/OfferDialogs.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/IAPStore_OfferParticipationTracker.h"
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PricingSegmentRepresentation.h"
#include "game/services/purchases/PurchaseExtras.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(SpecialOfferDialog)
KIVO_COMPONENT(SpecialOfferSimpleDialog)

void GameEventOfferDialog::Describe(Fields& f) {
    f("timer", timer)("CloseDialog", &GameEventOfferDialog::CloseDialog);
}

void GameEventOfferDialog::Inject(Container& c) {
    scene = &c;
    c(dialog);
}

void GameEventOfferDialog::Set(const Shared<GameEvent>& event) {
    gameEvent = event;
    if (timer)
        timer->SetTimestampUTC(event->EndTimestampUTC);
    // TryGet, because the scene may have no coordinator; the dialog then opens without a button to
    // fly to.
    if (const auto* offers = scene->TryGet<MenuOfferCoordinator>())
        offers->AimAtButton(*this, *event);
}

void GameEventOfferDialog::CloseDialog() {
    dialog->CloseDialog();
}

void OfferedProduct::Describe(Fields& f) {
    f("productIdNew", productIdNew)("productIdOriginalSameCoins", productIdOriginalSameCoins)("isDiscount", isDiscount);
    f("coinsText", coinsText)("oldCoinsText", oldCoinsText)("priceText", priceText)("oldPriceText", oldPriceText);
    f("discountText", discountText)("oldPriceGroup", oldPriceGroup)("discountGroup", discountGroup);
}

// An unknown product leaves both texts untouched. The usual amount is shown beside the offered one
// when the multiplier has changed it, so the same number doesn't stand there twice.
void OfferedProduct::ShowCoins(const IAPStore& store) const {
    const auto item = store.GetPurchaseItemInfo(productIdNew.ProductId);
    if (!item)
        return;
    const std::int64_t usual = item->Coins, offered = PurchaseExtrasMath::MultiplyCoins(usual, coinsMultiplier);
    coinsText->SetText(GameUtil::FormatChips(offered));
    if (oldCoinsText) {
        oldCoinsText->SetText(GameUtil::FormatChips(usual));
        oldCoinsText->SetActive(offered != usual);
    }
}

void OfferedProduct::ShowPrices(const IAPStore& store, float (*snap)(float)) const {
    priceText->SetText(store.GetLocalizedPriceOfProduct(productIdNew.ProductId));
    const auto before = isDiscount ? store.GetPurchaseItemInfo(productIdOriginalSameCoins.ProductId) : nullptr;
    const double oldPrice = before && before->Coins > 0 ? store.GetPriceOfProduct(before->ItemId) : 0;
    // An old price of 10 and a new one of 7.5 give 1 - 0.75 = 0.25, a quarter off. Without a known
    // old price the discount is 0, which also avoids dividing by zero.
    const auto discount =
        static_cast<float>(oldPrice > 0 ? 1 - store.GetPriceOfProduct(productIdNew.ProductId) / oldPrice : 0);
    if (oldPriceGroup)
        oldPriceGroup->SetActive(static_cast<bool>(before));
    if (oldPriceText && before)
        oldPriceText->SetText(store.GetLocalizedPriceOfProduct(before->ItemId));
    if (discountGroup)
        discountGroup->SetActive(discount >= 0.001f && discount < 1);
    if (discountText)
        discountText->SetText(Format("-{0:0%}", snap(discount)));
}

// Prices are shown again whenever the store updates its items; the coins are set once. The
// handlers hold this and the store by address, so the product must live as long as the dialog they
// are subscribed for.
void OfferedProduct::Show(IAPStore& store, GameEventOfferDialog& dialog, float (*snap)(float)) const {
    ShowCoins(store);
    ShowPrices(store, snap);
    store.OnUpdateItems.Subscribe(&dialog, [this, &store, snap] { ShowPrices(store, snap); });
    store.OnPurchaseSuccess.Subscribe(&dialog, [this, &dialog](const std::string& productId, const auto&) {
        // Looks at the product and not at who asked for it, so a purchase of it begun elsewhere
        // closes the dialog too.
        if (productId == productIdNew.ProductId)
            dialog.CloseDialog();
    });
}

void OfferedProduct::Buy(Container& scene, const Shared<GameEvent>& event, const std::string& origin) const {
    // Comes before the purchase, so that the tracker knows the event by the time the store
    // answers.
    scene.Get<IAPStore_OfferParticipationTracker>()->TrackOfferPurchase(productIdNew.ProductId, event);
    Shared<PurchaseExtraData> extra;
    // A multiplier of 0 stands for no extra coins, and the store is then passed an empty extra.
    if (coinsMultiplier > 0) {
        extra = Shared<PurchaseExtraData>::New();
        extra->ExtraCoinsMultiplier = coinsMultiplier;
    }
    scene.Get<IAPStore>()->PurchaseProduct(productIdNew.ProductId, origin, extra);
}

void SpecialOfferDialog::Describe(Fields& f) {
    GameEventOfferDialog::Describe(f);
    // The product's fields are described among the dialog's own, so their names must not clash.
    product.Describe(f);
    f("analyticsOfferName", analyticsOfferName)("buyButton", buyButton).Required();
}

void SpecialOfferDialog::Start() {
    // The segment replaces the four values together, so that its product isn't compared with an
    // old price or multiplied by a factor from the layout. A blank product before the discount
    // turns the comparison off.
    if (const auto segment = scene->Get<PricingSegmentRepresentation>()->Offer();
        segment && !IsBlank(segment->ProductId)) {
        product.productIdNew.ProductId = segment->ProductId;
        product.productIdOriginalSameCoins.ProductId = segment->ProductIdBeforeDiscount;
        product.isDiscount = !IsBlank(segment->ProductIdBeforeDiscount);
        product.coinsMultiplier = static_cast<float>(segment->ExtraCoinsMultiplier);
    }
    auto* store = scene->Get<IAPStore>();
    // Closes before anything is shown or wired, since without a store or a known item there is
    // nothing to sell.
    if (!store->IsSupported() || !store->GetPurchaseItemInfo(product.productIdNew.ProductId))
        return CloseDialog();
    product.Show(*store, *this, Discounts::RoundDiscountPercentage);
    buyButton->OnClick(this, &SpecialOfferDialog::OnBuyClick);
}

void SpecialOfferDialog::OnBuyClick() {
    // Asked again at the click, and before the event is logged, so a click that can't lead to a
    // purchase isn't counted.
    if (!scene->Get<IAPStore>()->IsSupportedElseSaySo())
        return;
    Analytics::Event("SpecialOfferDialog_BuyClick", {{"offerName", analyticsOfferName}, {"offerOrigin", OfferOrigin}});
    product.Buy(*scene, gameEvent, PurchaseOrigin());
}

void SpecialOfferSimpleDialog::Set(const Shared<GameEvent>& event) {
    GameEventOfferDialog::Set(event);
    // Follows the base call, which may have aimed at the event's button: a fadeTarget, where there
    // is one, replaces that aim.
    if (const Ref<DialogFadeTo> flying = GetComponent<DialogFadeTo>(); flying && fadeTarget)
        flying->SetFadeOutTransform(fadeTarget);
}

}
