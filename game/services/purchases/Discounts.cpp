/*
 * Works out how much more a product gives for the money than the smallest pack of its kind, and
 * writes that on a label. The smallest pack is looked up among the store's product infos, and its
 * price and amount are what CalculateDiscount measures an offer against. The -1 for "can't be
 * said" needs no care in between: no round figure is near it, and ShowBonus hides the label for
 * it.
 */
#include "game/services/purchases/Discounts.h"
#include "engine/ui/Text.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

template <class Amount>
static Discounts::Reference SmallestPack(const IAPStore& store, bool (*isOfKind)(std::string_view), Amount amountOf) {
    Shared<PurchaseItemInfo> smallest;
    for (const Shared<PurchaseItemInfo>& item : store.AllPurchaseInfos())
        if (isOfKind(item->ItemId) && (!smallest || amountOf(*item) <= amountOf(*smallest)))
            smallest = item;
    if (!smallest)
        return {};
    return {store.GetPriceOfProduct(smallest->ItemId), amountOf(*smallest)};
}

// Coin packs to be sent as gifts stay out, since their ids begin with "pelrando.gift." instead.
Discounts::Reference Discounts::SmallestCoinPack(const IAPStore& store) {
    return SmallestPack(store, IAPProductIdPrefixes::IsCoinPack,
                        [](const PurchaseItemInfo& item) -> std::int64_t { return item.Coins; });
}

Discounts::Reference Discounts::SmallestChargesPack(const IAPStore& store) {
    return SmallestPack(store, IAPProductIdPrefixes::IsChargesPack,
                        [](const PurchaseItemInfo& item) -> std::int64_t { return item.DiceCharges; });
}

float Discounts::CalculateDiscount(double lowestPrice, std::int64_t lowestAmount, double offerPrice,
                                   std::int64_t offerAmount) {
    // An empty Reference from SmallestPack ends here, before its zeros get into the divisions
    // below.
    if (lowestPrice == 0 || lowestAmount == 0)
        return -1;
    if (offerPrice == 0) {
        LogUtil::LogError("Failed to calculate discount.");
        return -1;
    }
    // If 100 coins cost 1, the usual rate is 100; an offer of 600 for 5 has 120, and 120 / 100 - 1
    // gives 0.2.
    const double usual = static_cast<double>(lowestAmount) / lowestPrice;
    return static_cast<float>(static_cast<double>(offerAmount) / offerPrice / usual - 1);
}

float Discounts::RoundDiscountPercentage(float value) {
    static constexpr float round[] = {0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f,
                                      0.9f, 1.0f, 1.2f, 1.4f, 1.5f, 1.6f, 1.8f, 2.0f};
    // 0.19 becomes 0.2, while 0.25 stays as it is. The figures are at least 0.1 apart, so no more
    // than one can be within 0.02.
    return RoundToValues(value, round, 0.02f);
}

float Discounts::RoundToValues(float value, std::span<const float> values, float distance) {
    // The value changes during the loop, so figures closer together than the distance could move
    // it more than once.
    for (const float near : values)
        if (std::abs(value - near) <= distance)
            value = near;
    return value;
}

void Discounts::ShowBonus(Text& label, float discount) {
    label.SetActive(discount > 0);
    if (discount > 0)
        label.SetText(Format("+{0:P0}", discount));
}

}
