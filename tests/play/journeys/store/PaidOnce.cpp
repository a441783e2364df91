/*
 * Checks that whatever is paid for on the phone is credited exactly once, whether the payment is
 * late, the connection fails, the game is killed or the account changes. A purchase stays in the
 * game's saved list "store_unconfirmed" until it is settled, and from there it is tried again. The
 * tests break the server's verifying call, let the phone deliver, lift the fault and wait for the
 * list to empty. Then they compare coins, counts and announcements. The PaidOnce fixture does this
 * with all kinds of product at once, and the later tests with single purchases.
 */
#include "devserver/Client.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/store/Products.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

namespace {

// Used as the key into the venue's faults, so it has to match the name of the call letter for
// letter.
constexpr char verifying[] = "InAppPurchaseService.ProcessPurchaseGooglePlay";

// One product of each kind, and what it adds to coins and charges.
struct Kind {
    const char* productId;
    std::int64_t coins;
    int charges;
    // Added from the second purchase on, on top of coins. AllRoomsUnlocked bought three times
    // therefore brings 0 + 2 * 100'000.
    std::int64_t coinsInstead = 0; // of what one has already
};
// One round of all of these adds 245'777 coins and 107 charges. Rows without any bring something
// else, such as a box, a gift or a ticket, which stays unopened here.
constexpr Kind kinds[] = {{IAPProductIdList::CoinsPack1, 20'000, 0},
                          {IAPProductIdList::DiceCharges1, 0, 100},
                          {IAPProductIdList::PiggyBreak1, 25'000, 0},
                          {IAPProductIdList::CoinsOffer1, 140'000, 0},
                          {IAPProductIdList::NoMoreAds1, 10'000, 0},
                          {IAPProductIdList::PersonalizedTier2, 777, 7},
                          {IAPProductIdList::StarterPackLevelBoost1, 50'000, 0},
                          {IAPProductIdList::AllRoomsUnlocked, 0, 0, 100'000},
                          {IAPProductIdList::DiceGiftboxTier2, 0, 0},
                          {IAPProductIdList::GiftCoinsPack1, 0, 0},
                          {IAPProductIdList::DeluxeSpinTicket1, 0, 0},
                          {IAPProductIdList::BattlePass, 0, 0, 50'000}};

void Begin(Player& me, const std::string& productId) {
    // These contents must agree with the row of PersonalizedTier2 in kinds, or ExpectPaid will
    // count wrongly. Such products have no fixed contents, so they are declared along with the
    // purchase.
    PersonalizedIapRewards bundle;
    bundle.Coins = 777;
    bundle.Charges = 7;
    if (IAPProductIdPrefixes::IsPersonalizedOffer(productId))
        me.Get<PersonalizedIAPHelper>().DeclareAndPurchase(bundle, productId, "Journey");
    else
        me.Get<IAPStore>().PurchaseProduct(productId, "Journey");
}

void ChangeTo(Player& me, devserver::Player& account) {
    me.Get<AuthenticationManager>().AuthenticateUserAndAddAsPrimaryTokenUponSuccess(
        devserver::AddToken(account.world, account));
    // The server has to see the connection on the new account first; the main menu alone could
    // still be that of the old one.
    EXPECT_TRUE(me.PassUntil([&] { return account.client != nullptr; }));
    me.Pass(1);
    me.AwaitScene("MainMenu");
}

bool IsSettled() {
    // A cancelled purchase leaves no record, while one to be paid later keeps its record until it
    // has been delivered and confirmed.
    return LoadRecords("store_unconfirmed").empty();
}

// Every kind at once, each answered in the same way on the phone's sheet.
void BeginAll(Player& me, const std::string& answer) {
    for (const Kind& kind : kinds) {
        // One answer for each purchase, set just before it begins, so that none is left over for a
        // later one.
        Phone::Current().purchases.Script({answer});
        Begin(me, kind.productId);
    }
    me.Pass(1);
}

// The count comes as a string, because that is how OtherPlayer::Do hands over arguments.
void ExpectTheGameToKnow(Player& me, const std::string& times) {
    EXPECT_EQ(me.Get<IAPStore>().TotalIAPCount(), std::stoi(times) * std::ssize(kinds));
    // Each round contains one DeluxeSpinTicket1, and its ticket stays unused since claiming the
    // wheel is made to fail.
    EXPECT_EQ(me.Get<GiftboxManager>().GetSummedTicketCount(), std::stoi(times));
    // A gift for nobody comes back to its buyer.
    EXPECT_EQ(me.Get<PersistentNotificationsManager>().GetAll(PersistentNotificationType::GiftReceived).size(),
              std::stoi(times));
}

struct PaidOnce : testing::Test {
    PaidOnce() {
        // The battle pass is among the kinds, so its event is started before a buyer arrives.
        StartEvent(venue, "BATTLE_PASS");
        Mend();
    }

    // Boxes and spins stay as they were bought: they would bring coins of their own.
    void Mend() {
        venue.Faults().answerDelay = 0;
        // Assigning the whole map also removes what Cut has put in, while the two lasting faults
        // stay.
        venue.Faults().calls = {{"GiftboxesService.OpenBox", Mishap::Error},
                                {"SpinTheWheelService.ClaimPaidWheel", Mishap::Error}};
    }
    // Either the server hears of nothing, or it credits all and its answers are never heard.
    void Cut(bool afterCrediting) {
        // Five seconds are longer than the tests wait before they drop the connection or kill the
        // game, so the credit is made but its answer comes too late.
        if (afterCrediting)
            venue.Faults().answerDelay = 5;
        else
            venue.Faults().calls[verifying] = Mishap::DropBefore;
    }
    // Expects the state after the given number of full rounds. For two rounds the coins are 1'000
    // + 2 * 245'777 + 100'000 + 50'000 = 642'554, where the last two sums replace the rooms and
    // the battle pass already owned. The charges grow by 2 * 107.
    void ExpectPaid(devserver::Player& account, int times) const {
        std::int64_t coins = buyer.coins;
        int charges = chargesAtFirst;
        for (const Kind& kind : kinds) {
            EXPECT_EQ(devserver::TimesBought(account, kind.productId), times) << kind.productId;
            coins += times * kind.coins + std::max(0, times - 1) * kind.coinsInstead;
            charges += times * kind.charges;
        }
        EXPECT_EQ(CoinsOf(account), coins);
        EXPECT_EQ(devserver::ChargesOf(account), charges);
    }

    Venue venue;
    int chargesAtFirst = 0;
    // The starting charges are read when the account is prepared, so ExpectPaid gives true sums
    // only after a player was made from this arrival.
    const Arrival buyer{.level = 25, // above every starter pack: levels bring coins, too
                        .coins = 1'000,
                        .prepare = [this](auto& account) { chargesAtFirst = devserver::ChargesOf(account); }};
};

}

TEST_F(PaidOnce, CancelledPendingDeliveredTwiceOrCutOff) {
    Player anna(venue, buyer);
    anna.Tolerate();
    std::size_t announced = 0;
    const Subscription counting = anna.Get<IAPStore>().OnPurchaseSuccess.Watch([&] { ++announced; });
    Purchases& phone = Phone::Current().purchases;

    BeginAll(anna, "Cancel");
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(anna.ForemostDialog(), "");
    BeginAll(anna, "Pay later");
    EXPECT_EQ(LoadRecords("store_unconfirmed").size(), std::size(kinds));
    // Purchases that were begun but not paid are on record and have credited nothing.
    ExpectPaid(anna.Account(), 0);

    phone.Deliver();
    // The second delivery must change nothing: one announcement for each kind and one credit.
    phone.Deliver();
    anna.Pass(1);
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(announced, std::size(kinds));
    ExpectPaid(anna.Account(), 1);

    // Each round buys everything once more. The first begins at 1 and still finds 1 after the cut,
    // as the server heard nothing. The second begins at 2 and finds 3 at once, as only the answers
    // were held back. Reconnecting then has to give 2 and 3, so what was already credited isn't
    // credited again.
    for (int bought = 1; const bool afterCrediting : {false, true}) {
        BeginAll(anna, "Pay later");
        Cut(afterCrediting);
        phone.Deliver();
        anna.Pass(0.5f);
        ExpectPaid(anna.Account(), bought + afterCrediting);
        // The client is null if the connection has gone by itself.
        if (anna.Account().client)
            anna.Account().client->Drop();
        // Mended before the game logs in again, so that its next attempt reaches a working server.
        Mend();
        EXPECT_TRUE(anna.PassUntil(IsSettled));
        ExpectPaid(anna.Account(), ++bought);
        ExpectTheGameToKnow(anna, std::to_string(bought));
        // The game's own balance must have caught up with the server's, not just the account.
        EXPECT_EQ(anna.Get<UserRepStorage>().UserRepData()->Coins, CoinsOf(anna.Account()));
    }
}

TEST_F(PaidOnce, GameKilledBeforeAndAfterTheServerCredits) {
    OtherPlayer ben(venue, buyer);
    // Counts as in the test before, but from nothing: 0 and then 1 in the first round, 2 and still
    // 2 in the second.
    for (int bought = 0; const bool afterCrediting : {false, true}) {
        ben.Do([](Player& me) { me.Tolerate(), BeginAll(me, "Pay later"); });
        Cut(afterCrediting);
        ben.Do([](Player& me) {
            Phone::Current().purchases.Deliver();
            me.Pass(0.5f);
            // The records must be there before the kill, in both rounds, because they are all that
            // the next start can go by.
            EXPECT_EQ(LoadRecords("store_unconfirmed").size(), std::size(kinds));
        });
        ben.Kill();
        ExpectPaid(ben.Account(), bought + afterCrediting);

        Mend();
        ben.Start();
        EXPECT_TRUE(
            ben.Do([](Player& me) { return me.Tolerate(), me.AwaitScene("MainMenu"), me.PassUntil(IsSettled); }));
        ExpectPaid(ben.Account(), ++bought);
        ben.Do([](Player& me, const std::string& times) { ExpectTheGameToKnow(me, times); }, std::to_string(bought));
    }
}

// The player has paid when the answer to his receipt is missing.
TEST(Purchases, AreCountedAndCelebratedHoweverLateTheServerAnswers) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    int told = 0;
    const Subscription counting = anna.Get<IAPStore>().OnPurchaseSuccess.Watch([&] { ++told; });
    // The same purchase under two faults: an answer that comes too late, and one that never comes
    // though the server has credited.
    for (int bought = 1; const Mishap mishap : {Mishap::Late, Mishap::DropAfter}) {
        venue.Faults().calls[verifying] = mishap;
        anna.Touch("buyCoins");
        anna.Touch("CoinStoreDialog/pack1/buy");
        anna.Pass(0.5f);
        // Only the first attempt suffers; the ones after it are answered as usual.
        venue.Faults().calls.clear();
        const auto isTold = [&] { return anna.Reads(Translator::T("NOTIFICATION_IAP_FAILED")); };
        // Only the late answer has to bring the message of failure. Even then the store must close
        // and the coins be celebrated, once for each purchase.
        EXPECT_TRUE(mishap != Mishap::Late || anna.PassUntil(isTold));
        anna.AwaitGone("CoinStoreDialog");
        anna.Await("CoinsPurchasedAnimation");
        EXPECT_EQ(told, bought);
        EXPECT_TRUE(IsSettled());
        EXPECT_EQ(CoinsOf(anna.Account()), 20'000 * bought++);
        anna.CloseDialogs({"SpinTheWheelContainerDialog"}); // which is offered behind it
    }
    anna.Tolerate("Failed to authenticate");
    venue.Faults().stall = true; // longer than anybody waits for an answer
    Begin(anna, IAPProductIdList::CoinsPack1);
    anna.Pass(15);
    // Without an answer the purchase must stay on record, and it is completed after the stall
    // ends.
    EXPECT_FALSE(IsSettled());
    venue.Faults().stall = false;
    EXPECT_TRUE(anna.PassUntil(IsSettled, 60));
    EXPECT_EQ(CoinsOf(anna.Account()), 60'000);

    // An error from the server doesn't settle a paid purchase either. It has to outlast both waits
    // and be credited at the next login, which Drop forces once the fault is lifted.
    venue.Faults().calls[verifying] = Mishap::Error;
    Phone::Current().purchases.Script({"Pay later"});
    Begin(anna, IAPProductIdList::CoinsPack1);
    anna.Pass(11);
    Phone::Current().purchases.Deliver(); // with another receipt, since it is paid now
    anna.Pass(11);
    venue.Faults().calls.clear();
    anna.Account().client->Drop();
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    EXPECT_EQ(CoinsOf(anna.Account()), 80'000);
}

// Whoever is logged in when the phone delivers gets it: the one who has paid holds the phone.
TEST(Purchases, AreNeitherLostNorInTheWayWhenTheAccountChanges) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0, .name = "Anna"});
    anna.Tolerate();
    devserver::Player& hers = anna.Account();
    devserver::Player& robin = venue.Server().NewPlayer("Robin");
    // Both balances start at zero, so each 20'000 below is one pack.
    robin.rep.Coins = 0;
    std::size_t told = 0;
    const Subscription counting = anna.Get<IAPStore>().OnPurchaseSuccess.Watch([&] { ++told; });
    const auto changeTo = [&](devserver::Player& account) { ChangeTo(anna, account); };
    const auto buy = [&] {
        Begin(anna, IAPProductIdList::CoinsPack1);
        anna.Pass(1);
    };
    const auto expect = [&](std::int64_t ofAnna, std::int64_t ofRobin, std::size_t celebrated) {
        // Waits first, since balances and announcements are final only when nothing is left to
        // confirm.
        EXPECT_TRUE(anna.PassUntil(IsSettled, 30));
        EXPECT_EQ(CoinsOf(hers), ofAnna);
        EXPECT_EQ(CoinsOf(robin), ofRobin);
        EXPECT_EQ(told, celebrated);
    };

    venue.Faults().calls[verifying] = Mishap::Error;
    buy();
    changeTo(robin);
    venue.Faults().calls.clear();
    // Robin stays logged in with a working server and must not receive Anna's purchase by that
    // alone; it is credited when she is back.
    anna.Pass(12);
    changeTo(hers);
    expect(20'000, 0, 1);

    venue.Faults().calls[verifying] = Mishap::Error;
    buy();
    changeTo(robin);
    venue.Faults().calls.clear();
    // Two purchases were begun, yet only one pack is credited and announced, to Robin, who asked
    // for it last.
    buy(); // and gets what the phone still has
    expect(20'000, 20'000, 2);
    buy();
    expect(20'000, 40'000, 3);

    Phone::Current().purchases.Script({"Pay later"});
    buy();
    changeTo(hers);
    // Begun by Robin but delivered while Anna is logged in, so the pack is hers.
    Phone::Current().purchases.Deliver();
    expect(40'000, 40'000, 4);

    venue.Faults().calls[verifying] = Mishap::Late;
    buy();
    venue.Faults().calls.clear();
    changeTo(robin);
    expect(60'000, 40'000, 4); // credited to Anna, whose news isn't Robin's
    changeTo(hers);
    // Her balance is unchanged, but the announcement held back during Robin's login is made now.
    expect(60'000, 40'000, 5);
    // Her three packs of 20'000; what Robin received doesn't count.
    EXPECT_EQ(anna.Get<IAPStore>().TotalIAPCount(), 3);
}

TEST(Purchases, OneThatIsPaidLateBringsWhatWasDeclaredForIt) {
    Venue venue;
    Player anna(venue, {.level = 25, .coins = 0});
    Purchases& phone = Phone::Current().purchases;
    const auto declare = [&](const PersonalizedIapRewards& rewards, const char* productId, const char* answer) {
        phone.Script({answer});
        anna.Get<PersonalizedIAPHelper>().DeclareAndPurchase(rewards, productId, "Journey");
        anna.Pass(0.5f);
    };
    PersonalizedIapRewards set, coins;
    set.AllItemsFromSet.Edit().CollectionId = "Boards";
    set.AllItemsFromSet.Edit().SetId = 1;
    coins.Coins = 777;
    // The cancelled and the pending purchase share one product id, so the later delivery must
    // bring the set declared second and not the coins declared first. The other two show that
    // neither a completed nor a cancelled purchase in between displaces it.
    declare(coins, IAPProductIdList::PersonalizedTier10, "Cancel");
    declare(set, IAPProductIdList::PersonalizedTier10, "Pay later");
    declare(coins, IAPProductIdList::PersonalizedTier1, "Buy");
    declare(coins, IAPProductIdList::PersonalizedTier2, "Cancel");

    phone.Deliver();
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    EXPECT_TRUE(devserver::Owns(anna.Account(), "Boards", 6));
    // Only PersonalizedTier1 was paid for in coins; a cancelled declaration that paid as well
    // would make it 1'554.
    EXPECT_EQ(CoinsOf(anna.Account()), 777);

    // Also for another account, to which the phone belongs by then.
    devserver::Player &hers = anna.Account(), &robin = venue.Server().NewPlayer("Robin");
    ChangeTo(anna, robin);
    // Gives Robin a declaration of his own, which mustn't be taken for the contents of Anna's
    // purchase.
    declare(coins, IAPProductIdList::PersonalizedTier2, "Cancel");
    ChangeTo(anna, hers);
    declare(set, IAPProductIdList::PersonalizedTier10, "Pay later");
    ChangeTo(anna, robin);
    phone.Deliver();
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    EXPECT_TRUE(devserver::Owns(robin, "Boards", 6));
    const std::int64_t withSet = CoinsOf(robin);
    declare(set, IAPProductIdList::PersonalizedTier10, "Buy"); // what is complete by then is worth its price in coins
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(robin) == withSet + 100'000; }));

    // And so does what the game offers after it.
    ChangeTo(anna, hers);
    // A broken piggy comes first, because an offer of this many coins is honoured only after one:
    // without it PersonalizedTier5 pays 50'000.
    Begin(anna, IAPProductIdList::PiggyBreak1);
    anna.Pass(0.5f);
    coins.Coins = 100'000;
    declare(coins, IAPProductIdList::PersonalizedTier5, "Pay later");
    ChangeTo(anna, robin);
    phone.Deliver();
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    // Read after the delivery has settled, so that only the next offer is measured. It must be
    // paid in full to Robin, although it was Anna who broke the piggy.
    const std::int64_t before = CoinsOf(robin);
    coins.Coins = 3'000'000;
    declare(coins, IAPProductIdList::PersonalizedTier10, "Buy");
    EXPECT_TRUE(anna.PassUntil(IsSettled));
    EXPECT_EQ(CoinsOf(robin), before + 3'000'000);
}

TEST(Purchases, AForgedReceiptAndInventedContentsPayNothing) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Tolerate("Invalid receipt");
    Phone::Current().purchases.Script({"Pay with a forged receipt"});
    Begin(anna, IAPProductIdList::CoinsPack2);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), 0);

    PurchaseExtraData tenfold;
    // The multiplier is the game's own claim, and the server pays the plain 20'000 instead of
    // 200'000.
    tenfold.ExtraCoinsMultiplier = 10;
    anna.Get<IAPStore>().PurchaseProduct(IAPProductIdList::CoinsPack1, "Journey", tenfold);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);

    using Wish = void (*)(PersonalizedIapRewards&);
    const Wish wishes[] = {[](PersonalizedIapRewards& r) { r.Coins = 1'000'000; }, // and no piggy was broken
                           [](PersonalizedIapRewards& r) { r.Charges = 5'000; },
                           [](PersonalizedIapRewards& r) { r.Giftboxes[GiftboxType::NORMAL_TIER3] = 3; },
                           [](PersonalizedIapRewards& r) { r.SpinTheWheelPaidTierToTickets[2] = 1; },
                           [](PersonalizedIapRewards& r) { r.BattlePassBoost = true, r.ClubClashShields = 1; }};
    // Iterates by reference, because the message on failure derives the index from the element's
    // address.
    for (const Wish& wish : wishes) {
        const std::int64_t before = CoinsOf(anna.Account());
        PersonalizedIapRewards rewards;
        wish(rewards);
        anna.Get<PersonalizedIAPHelper>().DeclareAndPurchase(rewards, IAPProductIdList::PersonalizedTier5, "Journey");
        anna.Pass(0.5f);
        // Each wish exceeds what the product may contain, so it is replaced by the same sum,
        // whether it was for a million coins or for a single ticket.
        EXPECT_EQ(CoinsOf(anna.Account()) - before, 50'000) << &wish - wishes; // what the money is worth
    }
}

TEST(Purchases, AnIPhoneBuysAtTheServersPrices) {
    Venue venue;
    Player anna(venue, {.coins = 0, .arguments = {"--platform", "ios"}});
    for (const std::string& productId : IAPProductIdList::GetAllProductIds()) {
        // Checked first and fatally, since the price below is read through the server's product,
        // which would be null if unknown.
        ASSERT_TRUE(Phone::Current().purchases.Find(productId) && devserver::FindProduct(productId)) << productId;
        EXPECT_DOUBLE_EQ(anna.Get<IAPStore>().GetPriceOfProduct(productId),
                         devserver::FindProduct(productId)->DefaultUSDPrice)
            << productId;
    }
    Begin(anna, IAPProductIdList::CoinsPack1);
    // Waits for both, as the credit on the server can come before the game has cleared its record.
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) == 20'000 && IsSettled(); }));
}

}
