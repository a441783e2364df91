#pragma once
#include "game/services/purchases/IAPStoreSystem.h"

#include <span>

namespace kivo {

class IAPStore;
class Text;

// How much better one product is than another, as the labels of the store and of offers say it.
struct Discounts {
    // What the other packs of a kind are measured by.
    struct Reference {
        double price = 0;
        std::int64_t amount = 0;
    };
    // The smallest pack, of equal ones the last; zeros where the server sells none.
    static Reference SmallestCoinPack(const IAPStore& store);
    static Reference SmallestChargesPack(const IAPStore& store);

    // 0.2: a fifth more for the money. -1 where it can't be said.
    static float CalculateDiscount(double lowestPrice, std::int64_t lowestAmount, double offerPrice,
                                   std::int64_t offerAmount);
    static float RoundDiscountPercentage(float value); // to a round figure, if one is near
    static float RoundToValues(float value, std::span<const float> values, float distance);

    static void ShowBonus(Text& label, float discount); // "+20%", hidden unless there is more
};

}
