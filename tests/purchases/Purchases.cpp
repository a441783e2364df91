/*
 * Checks the arithmetic and the rules behind purchases: how product ids are sorted into kinds, how
 * discounts and extra coins are worked out, and how declared bundles are remembered. The first
 * three tests call plain functions with fixed numbers. The last one depends on the fixture's clock
 * and on stored preferences, since each step builds a new history object and can only find what an
 * earlier one saved.
 */
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/services/purchases/PurchaseExtras.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

using PurchaseRules = FoundationTest;

TEST_F(PurchaseRules, GiftsAreNotOfTheKindThatTheyHold) {
    EXPECT_TRUE(IAPProductIdPrefixes::IsGiftToSend(IAPProductIdList::GiftDiceGiftboxTier2));
    EXPECT_FALSE(IAPProductIdPrefixes::IsGiftbox(IAPProductIdList::GiftDiceGiftboxTier2));
    EXPECT_TRUE(IAPProductIdPrefixes::MentionsGiftbox(IAPProductIdList::GiftDiceGiftboxTier2));
    // The kind is read from the beginning of the id, so a gift of coins is no coin pack. Case
    // doesn't matter there, and an id that is shorter than the prefix simply doesn't match.
    EXPECT_FALSE(IAPProductIdPrefixes::IsCoinPack(IAPProductIdList::GiftCoinsPack1));
    EXPECT_TRUE(IAPProductIdPrefixes::IsCoinPack("PELRANDO.COINPACK3"));
    EXPECT_FALSE(IAPProductIdPrefixes::IsCoinPack("pelrando"));
}

TEST_F(PurchaseRules, DiscountsSnapToRoundFigures) {
    const struct {
        double price;
        std::int64_t coins;
        float shown;
    } packs[] = {{5, 6'000, 0.2f}, {4, 5'000, 0.25f}, {10, 19'800, 1}, {1, 1'179, 0.179f},
                 {1, 1'181, 0.2f}, {1, 500, -0.5f},   {0, 5, -1}};
    // The base pack is 1,000 coins for 1, so 6,000 for 5 is 6,000 / 5,000 - 1 = 0.2. Of the near
    // misses, 0.98 becomes 1 and 0.181 becomes 0.2, but 0.179 is too far off and stays.
    for (const auto& pack : packs)
        EXPECT_NEAR(Discounts::RoundDiscountPercentage(Discounts::CalculateDiscount(1, 1'000, pack.price, pack.coins)),
                    pack.shown, 1e-5)
            << pack.coins;
    EXPECT_EQ(Discounts::CalculateDiscount(0, 0, 5, 6'000), -1); // the server sells no packs
}

TEST_F(PurchaseRules, ExtraCoinsStayWithinBounds) {
    EXPECT_EQ(PurchaseExtrasMath::MultiplyCoins(1'000, 0.5f), 1'500);
    // 3 * 1.5 is 4.5, which ends as 4.
    EXPECT_EQ(PurchaseExtrasMath::MultiplyCoins(3, 0.5f), 4);
    // The extra share is held between 0 and 10, so 15 gives 1,000 * (1 + 10) and -2 adds nothing.
    EXPECT_EQ(PurchaseExtrasMath::MultiplyCoins(1'000, 15), 11'000);
    EXPECT_EQ(PurchaseExtrasMath::MultiplyCoins(1'000, -2), 1'000);
}

TEST_F(PurchaseRules, TheLastTenDeclarationsOutliveARestart) {
    using DataMainServer::Giftboxes::GiftboxType;
    const auto bundle = [](int coins) {
        PersonalizedIapRewards rewards;
        rewards.Coins = coins;
        rewards.Giftboxes[GiftboxType::NORMAL_TIER2] = 1;
        rewards.DiceCards[7] = 2;
        return rewards;
    };
    const auto isKnown = [](const PersonalizedIapRewards& rewards) {
        return PersonalizedPurchaseDeclarationHistory().DidDeclareRecently(rewards, IAPProductIdList::PersonalizedTier2,
                                                                           TimeSpan::FromMinutes(5));
    };
    // Eleven bundles for ten places: the one with 0 coins is pushed out.
    for (int coins = 0; coins <= 10; ++coins)
        PersonalizedPurchaseDeclarationHistory().Add(bundle(coins), IAPProductIdList::PersonalizedTier2, "Test");
    Time::Advance(4 * 60);
    EXPECT_FALSE(isKnown(bundle(0)));
    EXPECT_TRUE(isKnown(bundle(1)));
    PersonalizedIapRewards other = bundle(1);
    // An entry with a count of zero still makes this a different bundle.
    other.Giftboxes[GiftboxType::NORMAL_TIER1] = 0;
    EXPECT_FALSE(isKnown(other));
    // Six minutes have now passed, more than the five that are asked about.
    Time::Advance(2 * 60);
    EXPECT_FALSE(isKnown(bundle(1)));

    // Broken JSON must lead to a plain false, not to an exception.
    KivoPlayerPrefs::SetString("PersonalizedPurchaseList_Key", "[{");
    EXPECT_FALSE(isKnown(bundle(1)));
}

}
