#include "devserver/Products.h"
#include "devserver/services/collections/Charges.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "tests/play/journeys/store/Shopping.h"

namespace kivo::play {

namespace {

constexpr char verifying[] = "InAppPurchaseService.ProcessPurchaseGooglePlay";

// One product of each kind, and what it adds to coins and charges.
struct Kind {
    const char* productId;
    std::int64_t coins;
    int charges;
};
constexpr Kind kinds[] = {{IAPProductIdList::CoinsPack1, 20'000, 0},
                          {IAPProductIdList::DiceCharges1, 0, 100},
                          {IAPProductIdList::PiggyBreak1, 25'000, 0},
                          {IAPProductIdList::CoinsOffer1, 140'000, 0},
                          {IAPProductIdList::NoMoreAds1, 10'000, 0},
                          {IAPProductIdList::PersonalizedTier2, 777, 7},
                          {IAPProductIdList::StarterPackLevelBoost1, 50'000, 0},
                          {IAPProductIdList::AllRoomsUnlocked, 0, 0},
                          {IAPProductIdList::DiceGiftboxTier2, 0, 0},
                          {IAPProductIdList::GiftCoinsPack1, 0, 0},
                          {IAPProductIdList::DeluxeSpinTicket1, 0, 0},
                          {IAPProductIdList::BattlePass, 0, 0}};

void Begin(Player& me, const std::string& productId) {
    PersonalizedIapRewards bundle;
    bundle.Coins = 777;
    bundle.Charges = 7;
    if (IAPProductIdPrefixes::IsPersonalizedOffer(productId))
        me.Get<PersonalizedIAPHelper>().DeclareAndPurchase(bundle, productId, "Journey");
    else
        me.Get<IAPStore>().PurchaseProduct(productId, "Journey");
}

bool IsSettled() {
    return LoadRecords("store_unconfirmed").empty();
}

// What the server has credited since this was made.
struct Ledger {
    explicit Ledger(devserver::Player& account)
        : account(account) {}
    void Expect(const Kind& kind, int times) {
        EXPECT_EQ(devserver::TimesBought(account, kind.productId), times);
        if (kind.coins + kind.charges == 0)
            return; // what else it gives may bring coins of its own
        EXPECT_EQ(CoinsOf(account) - coins, times * kind.coins);
        EXPECT_EQ(devserver::ChargesOf(account) - charges, times * kind.charges);
    }
    devserver::Player& account;
    std::int64_t coins = CoinsOf(account);
    int charges = devserver::ChargesOf(account);
};

struct PaidOnce : testing::TestWithParam<Kind> {
    const Kind& kind = GetParam();
    Venue venue;
    const Arrival buyer{.level = 25, .coins = 1'000}; // above every starter pack: levels bring coins, too
};

}

TEST_P(PaidOnce, CancelledThenPendingThenDeliveredTwice) {
    Player anna(venue, buyer);
    Ledger ledger(anna.Account());
    int announced = 0;
    const Subscription counting = anna.Get<IAPStore>().OnPurchaseSuccess.Watch([&] { ++announced; });
    Purchases& phone = Phone::Current().purchases;

    phone.Script({"Cancel", "Pay later"});
    Begin(anna, kind.productId);
    anna.Pass(2);
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(anna.ForemostDialog(), "");
    Begin(anna, kind.productId);
    anna.Pass(2);
    EXPECT_FALSE(IsSettled());
    ledger.Expect(kind, 0);

    phone.Deliver();
    phone.Deliver();
    anna.Pass(2);
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(announced, 1);
    ledger.Expect(kind, 1);
}

TEST_P(PaidOnce, ConnectionCutAndGameKilled) {
    OtherPlayer ben(venue, buyer);
    Ledger ledger(ben.Account());
    int bought = 0;
    for (const Mishap cut : {Mishap::DropBefore, Mishap::DropAfter}) {
        venue.Faults().calls[verifying] = cut;
        ben.Do(
            [](Player& me, const std::string& productId) {
                me.Tolerate();
                Begin(me, productId);
                me.Pass(0.5f);
                EXPECT_FALSE(IsSettled());
            },
            kind.productId);
        ben.Kill();
        ledger.Expect(kind, bought + (cut == Mishap::DropAfter));

        venue.Faults().calls.clear();
        ben.Start();
        EXPECT_TRUE(ben.Do([](Player& me) { return me.AwaitScene("MainMenu"), me.PassUntil(IsSettled); }));
        ledger.Expect(kind, ++bought);
    }
}

INSTANTIATE_TEST_SUITE_P(Kinds, PaidOnce, testing::ValuesIn(kinds), [](const auto& test) {
    std::string name = std::string(test.param.productId).substr(9);
    std::ranges::replace(name, '.', '_');
    return name;
});

TEST(Purchases, ACutConnectionPaysOnceWithoutARestart) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Tolerate();
    venue.Faults().calls[verifying] = Mishap::DropAfter;
    Begin(anna, IAPProductIdList::CoinsPack1);
    ASSERT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) > 0; }));
    venue.Faults().calls.clear();
    anna.Pass(25);
    Phone::Current().purchases.Deliver();
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);
    EXPECT_EQ(anna.Get<UserRepStorage>().UserRepData()->Coins, 20'000);
}

TEST(Purchases, AForgedReceiptAndAnInventedBonusPayNothing) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Tolerate("Invalid receipt");
    Phone::Current().purchases.Script({"Pay with a forged receipt"});
    Begin(anna, IAPProductIdList::CoinsPack2);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), 0);

    PurchaseExtraData tenfold;
    tenfold.ExtraCoinsMultiplier = 10;
    anna.Get<IAPStore>().PurchaseProduct(IAPProductIdList::CoinsPack1, "Journey", tenfold);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);
}

TEST(Purchases, AnIPhoneBuysAtTheServersPrices) {
    Venue venue;
    Player anna(venue, {.coins = 0, .arguments = {"--platform", "ios"}});
    for (const std::string& productId : IAPProductIdList::GetAllProductIds()) {
        ASSERT_TRUE(Phone::Current().purchases.Find(productId) && devserver::FindProduct(productId)) << productId;
        EXPECT_DOUBLE_EQ(anna.Get<IAPStore>().GetPriceOfProduct(productId),
                         devserver::FindProduct(productId)->DefaultUSDPrice)
            << productId;
    }
    Begin(anna, IAPProductIdList::CoinsPack1);
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) == 20'000 && IsSettled(); }));
}

}
