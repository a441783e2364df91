/*
 * Decides what a personalized product really pays. CheckDeclaration refuses impossible contents
 * when the game declares them; ContentsOf later weighs the declaration against the price of the
 * product that was bought. Both use LowestPriceOf, the first for its lookups and the second for
 * its sum. What can't be used or is too much for its price turns into coins by WorthInCoins.
 */
#include "devserver/store/PersonalizedOffers.h"

#include "devserver/clubs/Clubs.h"
#include "devserver/collections/Items.h"
#include "devserver/rewards/RewardGames.h"
#include "devserver/services/BattlePassService.h"
#include "devserver/store/PiggyBankService.h"

namespace kivo::devserver {

namespace {

// The rate for replaced contents. LowestPriceOf reckons with five times as many, 50,000 for a
// dollar.
constexpr std::int64_t usualCoinsOfADollar = 10'000;

// Rounds 4.99 up to 5, so that prices compare as whole dollars. The product must exist, because
// the result of the lookup is used unchecked.
double WholeDollarsOf(const std::string& productId) {
    return std::round(FindProduct(productId)->DefaultUSDPrice);
}

// In dollars, as cheap as the most generous offer has each thing.
double LowestPriceOf(const PersonalizedIapRewards& rewards) {
    // Gift boxes are indexed by the value of their type, items by tier minus 1. Reading with at()
    // throws for a tier outside the table.
    static constexpr std::array giftboxes = {0.5, 1.0, 2.5}, items = {1.0, 2.0, 10.0}; // by their tiers
    // For example, 250,000 coins and 125 charges come to 5 + 0.5 dollars.
    double price = static_cast<double>(rewards.Coins) / (5 * usualCoinsOfADollar) + rewards.Charges / 250.0;
    price += 2 * rewards.ClubClashShields + (rewards.BattlePassBoost ? 5 : 0) + (rewards.AllItemsFromSet ? 10 : 0);
    if (rewards.PiggyBreak)
        price += WholeDollarsOf("pelrando.piggybreak1");
    for (const auto& [type, count] : rewards.Giftboxes)
        price += count * giftboxes.at(static_cast<std::size_t>(type));
    // Pieces cost their part of the whole item, so a full number of them costs as much as the
    // item.
    for (const auto& [dice, pieces] : rewards.DiceCards)
        price += pieces * items.at(ItemOf("Dice", dice).tier - 1) / piecesOfAnItem;
    if (const auto& item = rewards.SpecificItemFromCollection)
        price += items.at(ItemOf(item->CollectionId, item->CollectableId).tier - 1);
    for (const auto& [tickets, productOf] : {std::pair(&rewards.SpinTheWheelPaidTierToTickets, &PaidSpinProduct),
                                             {&rewards.ScratchCardTierToTickets, &ScratchCardProduct},
                                             {&rewards.LuckyBoxTierToTickets, &LuckyBoxProduct}})
        for (const auto& [tier, count] : *tickets)
            price += count * WholeDollarsOf(productOf(tier));
    return price;
}

// He may have left his club, or have bought the same in another way meanwhile.
bool CanUse(Player& player, const PersonalizedIapRewards& rewards) {
    const auto& item = rewards.SpecificItemFromCollection;
    const auto& set = rewards.AllItemsFromSet;
    // Reads the set without checking that there is one, so the last condition below has to test
    // for it first.
    const auto isMissing = [&](const CatalogueItem& ofSet) {
        return ofSet.collection == set->CollectionId && ofSet.set == set->SetId &&
            !Owns(player, ofSet.collection, ofSet.id);
    };
    return (rewards.ClubClashShields == 0 || ClubOf(player)) &&
        (!rewards.BattlePassBoost || CanUsePass(player, true)) &&
        !(item && Owns(player, item->CollectionId, item->CollectableId)) &&
        (!set || std::ranges::any_of(Catalogue(), isMissing));
}

}

// A product at 4.99 is worth 5 × 10,000 = 50,000 coins.
std::int64_t WorthInCoins(const std::string& productId) {
    return std::llround(WholeDollarsOf(productId)) * usualCoinsOfADollar;
}

void CheckDeclaration(const PersonalizedIapRewards& rewards) {
    // Negative amounts are refused too, as they would lower the price that LowestPriceOf adds up.
    const auto check = [](std::int64_t amount, std::int64_t most) {
        if (amount < 0 || amount > most)
            throw std::invalid_argument("no offer holds so much");
    };
    const auto checkAll = [&](const auto& counts, int most) {
        for (const auto& [key, count] : counts)
            check(count, most);
    };
    check(rewards.Coins, 200'000'000);
    check(rewards.Charges, 10'000);
    check(rewards.ClubClashShields, 100);
    checkAll(rewards.Giftboxes, 20);
    checkAll(rewards.DiceCards, piecesOfAnItem);
    checkAll(rewards.SpinTheWheelPaidTierToTickets, 100);
    checkAll(rewards.ScratchCardTierToTickets, 100);
    checkAll(rewards.LuckyBoxTierToTickets, 100);
    // Only the lookups matter here, and the sum is dropped. A whole set has a flat price there and
    // isn't looked up, hence the check that follows.
    LowestPriceOf(rewards); // looks every item and tier up
    if (const auto& set = rewards.AllItemsFromSet)
        if (std::ranges::none_of(Catalogue(), [&](const CatalogueItem& item) {
                return item.collection == set->CollectionId && item.set == set->SetId;
            }))
            throw std::invalid_argument("there is no such set");
}

PersonalizedIapRewards ContentsOf(const DataMainServer::InAppPurchase::PurchaseItemInfo& product, Player& player,
                                  Player& buyer, const std::optional<PersonalizedIapRewards>& declared) {
    const double paid = WholeDollarsOf(product.ItemId);
    if (declared && CanUse(player, *declared)) {
        PersonalizedIapRewards besideCoins = *declared;
        besideCoins.Coins = 0;
        // Premium piggies hold far more than the usual rate allows: tier50 may hold 20,000,000
        // coins or more, while 50 dollars otherwise cover 2,500,000. They therefore have their own
        // limit, which applies only if nothing but coins was declared.
        const bool isPremiumPiggy =
            LowestPriceOf(besideCoins) == 0 && declared->Coins <= FullestPremiumPiggy(buyer, product.ItemId);
        if (isPremiumPiggy || LowestPriceOf(*declared) <= paid)
            return *declared;
    }
    // Also reached when nothing was declared, so a paid product never comes out empty.
    PersonalizedIapRewards coins;
    coins.Coins = WorthInCoins(product.ItemId);
    return coins;
}

}
