/*
 * Holds the fixed list of what the shop sells, finds products in it by their full id, and keeps
 * the register of sellers that Credit runs for each sale. The list is built on first use and
 * doesn't change afterwards, so references and pointers into it stay valid while the server runs.
 */
#include "devserver/store/Products.h"

namespace kivo::devserver {

using DataMainServer::Giftboxes::GiftboxType;
using DataMainServer::InAppPurchase::PurchaseItemInfo;

// The phone's store asks the same prices: content/settings/StorePrices.json.
static std::vector<PurchaseItemInfo> ListProducts() {
    std::vector<PurchaseItemInfo> all;
    // The reference that it returns holds only until the next call, because a growing vector may
    // move its elements. Set the remaining fields at once.
    const auto add = [&](const std::string& id, double price, std::int64_t coins = 0) -> PurchaseItemInfo& {
        PurchaseItemInfo& item = all.emplace_back();
        item.ItemId = "pelrando." + id;
        item.DefaultUSDPrice = price;
        item.Coins = coins;
        return item;
    };
    const double prices[] = {1.99, 4.99, 9.99, 19.99, 49.99, 99.99};
    const std::int64_t coins[] = {20'000, 60'000, 140'000, 320'000, 900'000, 2'000'000};
    const int charges[] = {100, 300, 700, 1'600};
    // One step is one price. The first makes coinpack1 with 20,000 coins and charges1 with 100,
    // both at 1.99, and offer1 with 140,000 at 4.99. The limits of 4 and 3 keep the indices inside
    // the arrays.
    for (int step = 0; step < 6; ++step) {
        const std::string number = std::to_string(step + 1);
        add("coinpack" + number, prices[step], coins[step]);
        // The key counts from 0 although the id counts from 1: deluxespinticket1 gives a ticket of
        // tier 0.
        add("deluxespinticket" + number, prices[step]).SpinTheWheelPaidTierToTickets[step] = 1;
        if (step < 4)
            add("charges" + number, prices[step]).DiceCharges = charges[step];
        if (step < 3) // the next pack for the price of this one
            add("offer" + number, prices[step + 1], coins[step + 2]);
    }
    add("offer01", 0.99, coins[0]);
    add("offer02", 1.99, coins[1]);
    add("starterlevelboost1", 2.99, 50'000).BoostUserLevelTo = 12;
    add("starterlevelboost2", 9.99, 250'000).BoostUserLevelTo = 20; // and the dice that were declared
    add("starterlevelboost3", 7.99, 250'000).BoostUserLevelTo = 20;
    add("piggybreak1", 2.99).PiggyBankBreak = true;
    add("giftbox_tier2", 1.99).Giftboxes[GiftboxType::NORMAL_TIER2] = 1;
    add("giftbox_tier3", 4.99).Giftboxes[GiftboxType::NORMAL_TIER3] = 1;
    add("gift.coinpack1", 1.99).Gift.Edit().Coins = static_cast<int>(coins[0]);
    add("gift.coinpack2", 4.99).Gift.Edit().Coins = static_cast<int>(coins[1]);
    add("gift.giftbox_tier2", 1.99).Gift.Edit().GiftboxTier2Tickets = 1;
    add("gift.giftbox_tier3", 4.99).Gift.Edit().GiftboxTier3Tickets = 1;
    add("nomoreads1", 2.99, 10'000);
    add("nomoreads2", 4.99, 40'000);
    add("allroomsunlocked", 9.99);
    // Tier 5 costs 4.99. The contents stay empty here, since the game declares them before the
    // purchase.
    for (const int tier : {1, 2, 5, 10, 20, 50, 100})
        add("personalized.tier" + std::to_string(tier), tier - 0.01);
    add("battlepassticket", 4.99).HasBattlePassTicket = true;
    PurchaseItemInfo& boosted = add("battlepassticket_withboost", 8.99);
    boosted.HasBattlePassTicket = true;
    boosted.BattlePassAdvanceLevels = 10;
    boosted.BattlePassPointsEarningMultiplier = 2;
    return all;
}

const std::vector<PurchaseItemInfo>& Products() {
    // Built on the first call, so it is ready even for static objects of other files.
    static const std::vector<PurchaseItemInfo> all = ListProducts();
    return all;
}

// Compares the whole id, prefix included, and returns null for an unknown one.
const PurchaseItemInfo* FindProduct(const std::string& productId) {
    const auto found = std::ranges::find_if(Products(), [&](const auto& item) { return item.ItemId == productId; });
    return found == Products().end() ? nullptr : &*found;
}

std::vector<void (*)(Sale&)>& Seller::All() {
    // Sellers are static objects in several files, and the order in which those are set up isn't
    // fixed. A list inside the function exists as soon as the first one needs it. For the same
    // reason no seller may count on running before another.
    static std::vector<void (*)(Sale&)> all;
    return all;
}

}
