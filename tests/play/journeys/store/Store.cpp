/*
 * Plays the shop's journeys against a development server: coin packs, starter and booster packs,
 * charges, free rewards, gift codes and the purchase that opens all rooms. Each test builds a
 * Venue and one Player on it, drives the menu by the names of its objects, and compares what the
 * screen shows with the account held on the server's side. Remote settings are put in place before
 * the player arrives. Server faults are switched on through the venue just before the call they
 * are meant for, and taken back before the steps that need a normal answer.
 */
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/matchmaking/Rooms.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/phone/PhoneSheet.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

TEST(Store, SellsCoinsThroughThePhonesSheet) {
    SetRemote("ShowWatchAdOfferInStore", "true");
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 500});
    // The notice is raised before the purchase, so that it shares the sheet with the buying; the
    // test later waits until it has gone.
    anna.Get<PhoneSheet>().Notice("A reminder", "It stands in nobody's way.");
    anna.Pass(0.2f);
    anna.Shoot("PhoneSheet_notice");
    anna.Touch("buyCoins");
    EXPECT_EQ(DigitsOf(anna.TextOf("CoinStoreDialog/pack2/tag")), "20");
    anna.Pass(1);
    anna.Shoot("CoinStoreDialog_filled");
    // The switch brings the booster into the dialog, and pack2 must still be there to be bought
    // afterwards.
    anna.Touch("CoinStoreDialog/switch");
    anna.Await("CoinStoreDialog/booster");
    anna.Touch("CoinStoreDialog/pack2/buy");
    anna.Await("moneyNote");
    EXPECT_TRUE(anna.Reads("No real money") && anna.Reads("60,000 coins\n$4.99"));
    anna.Shoot("PhoneSheet_purchase");
    anna.Touch("Choices/Buy");

    anna.AwaitGone("CoinStoreDialog");
    anna.Await("CoinsPurchasedAnimation");
    // DigitsOf turns "60,000" and "60.000" alike into 60000. Waiting for the text, instead of
    // reading it once, leaves it time to arrive at that amount.
    EXPECT_TRUE(anna.PassUntil([&] { return DigitsOf(anna.TextOf("CoinsPurchasedAnimation/text")) == "60000"; }));
    anna.Pass(1.5f);
    anna.Shoot("CoinsPurchasedAnimation");
    // The wheel's dialog is already visible at this point but must not take touches yet, nor the
    // back key that follows.
    EXPECT_TRUE(anna.Sees("SpinTheWheelContainerDialog"));
    EXPECT_FALSE(anna.CanTouch("SpinTheWheelContainerDialog/buy")) << "who taps the thanks away buys nothing else";
    anna.Back();
    anna.Pass(0.5f);
    EXPECT_TRUE(anna.Sees("SpinTheWheelContainerDialog")) << "nor closes it unread";
    // The 500 she came with and the 60,000 of the pack.
    EXPECT_EQ(CoinsOf(anna.Account()), 60'500);
    EXPECT_TRUE(anna.PassUntil([&] { return !anna.Reads("A reminder"); }));
    // A position of 0 means that the origin begins with the menu's prefix; finding it further on,
    // or not at all, fails.
    EXPECT_EQ(IAPStore::PurchaseOrigin().find("MainMenu://"), 0);
}

TEST(Store, PurchasesThatArriveTogetherAreCelebratedOnceEach) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    // One scripted answer for each of the two purchases: both stay unpaid until Deliver brings
    // them in at the same time.
    Phone::Current().purchases.Script({"Pay later", "Pay later"});
    for (const char* pack : {IAPProductIdList::CoinsPack1, IAPProductIdList::CoinsPack2})
        anna.Get<IAPStore>().PurchaseProduct(pack, "Journey");
    anna.Pass(1);
    Phone::Current().purchases.Deliver();
    std::vector<Ref<SceneObject>> celebrations;
    // The condition never holds, so the whole 10 seconds pass and a surplus third celebration
    // would be collected too. Comparing references counts each object once, however many looks it
    // stays on screen.
    anna.PassUntil(
        [&] {
            for (const Ref<SceneObject>& shown : sight::FindAll("CoinsPurchasedAnimation"))
                if (std::ranges::find(celebrations, shown) == celebrations.end())
                    celebrations.push_back(shown);
            return false;
        },
        10);
    EXPECT_EQ(celebrations.size(), 2u);
    // She began with nothing, so this is the sum of both packs; one paid twice would exceed it.
    EXPECT_EQ(CoinsOf(anna.Account()), 80'000);
}

TEST(Store, AStarterPackLiftsTheLevelAndIsCelebratedInTheNewMenu) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    anna.Touch("starterPackButton");
    anna.Touch("StarterPackDialog/buy");
    // The level is read from the server's account, so the wait ends when the purchase has been
    // booked there, not when the menu shows it.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.Level == 12; }));
    anna.Pass(1);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Sees("CoinsPurchasedAnimation"); }));
    anna.CloseDialogs();
    anna.Pass(6); // what the new levels have opened follows the celebration
    anna.CloseDialogs();
    // The same button that opened the starter pack at level 3 has to lead to the booster pack at
    // level 12.
    anna.Touch("starterPackButton");
    anna.Await("BoosterPackDialog");
}

TEST(Store, TheBoosterBringsTheChosenDiceAlsoWhenItsDialogWasClosed) {
    Venue venue;
    Player anna(venue, {.level = 15});
    anna.Touch("starterPackButton");
    anna.Touch("BoosterPackDialog/buy");
    anna.Await("DicePurchaseSelectionDialog/buy");
    // Nothing can be bought before one of the offered dice is chosen.
    EXPECT_FALSE(anna.CanTouch("DicePurchaseSelectionDialog/buy"));
    anna.Touch("DicePurchaseSelectionDialog/dice2");
    // Holds the answer back for 2 seconds, so that the back key comes before it. The 4 seconds
    // passed below outlast the delay.
    venue.Faults().answerDelay = 2;
    anna.Touch("DicePurchaseSelectionDialog/buy");
    anna.Back(); // the phone's store asks whether to buy
    anna.Pass(4);
    venue.Faults().answerDelay = 0;
    // The dice dialog may be queued behind others. Without it the claim below has nothing to
    // touch, hence the assertion that ends the test.
    ASSERT_TRUE(CloseAllUpTo(anna, "DiceReceivedDialog"));
    anna.Pass(2);
    anna.Shoot("DiceReceivedDialog_fireworks");
    anna.Touch("DiceReceivedDialog/claim");
    anna.AwaitGone("DiceReceivedDialog");
    EXPECT_EQ(anna.Account().rep.Level, 20);
    // The dice must be active in the client and owned on the server; either alone would not show
    // that the purchase arrived.
    const int dice = anna.Get<ISelectableManager>(CollectionIds::Dice).ActiveSelectableId();
    EXPECT_TRUE(dice != 0 && devserver::Owns(anna.Account(), "Dice", dice));
}

// They are drawn by lot, and the player has nearly all of them.
TEST(Store, TheBoosterOffersDiceThatAreStillMissing) {
    Venue venue;
    Player anna(venue, {.level = 15});
    for (const int owned : {10, 47, 57, 59, 60, 61})
        devserver::GivePieces(anna.Account(), "Dice", owned);
    anna.Touch("starterPackButton");
    // The offer is drawn anew for each purchase attempt, so a single good draw proves little; five
    // rounds make a wrong one likelier to show.
    for (int again = 0; again < 5; ++again) {
        anna.Touch("BoosterPackDialog/buy");
        anna.Await("DicePurchaseSelectionDialog/dice1");
        EXPECT_FALSE(anna.CanTouch("DicePurchaseSelectionDialog/buy"));
        // With dice1 present and dice2 absent, the offer has shrunk to what is still missing
        // instead of being filled up with owned dice.
        EXPECT_FALSE(anna.Sees("DicePurchaseSelectionDialog/dice2"));
        anna.Back();
        anna.AwaitGone("DicePurchaseSelectionDialog");
    }
}

TEST(Store, SellsChargesAloneAndWithAGiftbox) {
    Venue venue;
    venue.Page("/debug/events/start?kind=IAPOFFER_BREAKTHEBANK_V1");
    Player anna(venue, {.level = 25});
    const int charges = devserver::ChargesOf(anna.Account());
    anna.Touch("OpenChargesStoreButton");
    anna.Touch("ChargesStoreDialog/charges2/buy");
    anna.AwaitGone("ChargesStoreDialog");
    // The client's own total is checked here, while the baseline came from the server, so the two
    // must agree as well.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<ChargesManager>().TotalCharges() == charges + 300; }));
    anna.Pass(1);
    anna.Shoot("ChargesPurchasedAnimation");

    ASSERT_TRUE(
        anna.PassUntil([&] { return anna.CanTouch("ChargesGiftboxAdvert"); }, 30)); // the pages turn by themselves
    anna.Touch("ChargesGiftboxAdvert");
    // Counted from the first baseline: 300 from the purchase above and 100 more from the giftbox.
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::ChargesOf(anna.Account()) == charges + 400; }));
    anna.Await("GiftboxOpeningDialog");
}

TEST(Store, TheSegmentedStoreGivesItsFreeRewardOnce) {
    SetRemote("StoreVersion", "1");
    SetRemote("SegmentedStoreOffersEnabled", "true");
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    EXPECT_TRUE(anna.Sees("freeRewardMark"));
    anna.Touch("buyCoins");
    for (const char* jump : {"toCoins", "toCharges"}) {
        anna.Touch(std::string("SegmentedStoreDialog/") + jump);
        anna.Pass(1);
        anna.Shoot(std::string("SegmentedStoreDialog_") + jump);
    }
    anna.Tolerate("ClaimFreeReward");
    // The first claim fails on purpose. The button must stay usable, because the same touch is
    // repeated once the fault is cleared.
    venue.Faults().calls["FreeRewardsService.ClaimFreeReward"] = Mishap::Error;
    anna.Touch("free/claim");
    anna.Pass(1);
    venue.Faults().calls.clear();
    anna.Touch("free/claim");
    anna.Await("free/veil");
    // The size of the gift is not fixed, so it is measured from a start of zero and serves as the
    // baseline for the next reward.
    const std::int64_t gift = CoinsOf(anna.Account());
    EXPECT_GE(gift, 300);
    EXPECT_FALSE(anna.CanTouch("free/claim") || anna.Sees("freeRewardMark"));

    anna.Touch("watch/claim");
    // Exactly 100 more than the gift: this also shows that the free reward was not paid a second
    // time.
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) == gift + 100; }));
    anna.Pass(3);
    anna.Shoot("SegmentedStoreDialog_claimed");

    const int charges = devserver::ChargesOf(anna.Account());
    anna.Touch("timed/buy");
    EXPECT_TRUE(anna.PassUntil([&] { return devserver::ChargesOf(anna.Account()) >= charges + 100; }));
}

TEST(Store, AnOpenOneShowsTheNextDaysFreeReward) {
    SetRemote("StoreVersion", "1");
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    // Jumps to half a minute before midnight, which leaves room to log in and open the store while
    // it is still the old day.
    venue.SkipTime(SecondsToMidnight() - 30);
    AwaitLogin(anna);
    anna.CloseDialogs();
    anna.Touch("buyCoins");
    // The remaining time is asked for afresh, since login and dialogs have used some of it. The
    // store stays open across midnight and gets 3 seconds to renew itself.
    anna.Pass(static_cast<float>(SecondsToMidnight()) + 3);
    const std::int64_t shown = NumberIn(anna.TextOf("free/coins/amount"));
    anna.Touch("free/claim");
    // She started with no coins, so the balance must equal the amount that was shown after
    // midnight.
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) == shown; }));
}

TEST(Store, AGiftCodePaysOnceAndStaysOutOfTheLog) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    Phone::Current().links.Activate("https://www.kivo.example/open?promocode=WELCOME");
    anna.Touch("PromoCodeDialog/claim");
    anna.Await("PromoCodeDialog/done");
    anna.Pass(0.5f);
    anna.Shoot("PromoCodeDialog_claimed");
    anna.Touch("PromoCodeDialog/done");
    EXPECT_EQ(CoinsOf(anna.Account()), 5'000);
    // The search is case-sensitive and happens before the code is typed in small letters below, so
    // it covers the code as the link carried it.
    EXPECT_THAT(anna.WholeLog(), testing::Not(testing::HasSubstr("WELCOME")));

    anna.Touch("buyCoins");
    anna.Pass(1);
    anna.Touch("CoinStoreDialog/promo");
    // Small letters must count as the same code, or the answer would not be that it is already
    // used.
    anna.Write("PromoCodeDialog/code", "welcome");
    anna.Press(Key::Return);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads(Translator::T("NOTIFICATION_PROMOCODE_ALREADYUSED")); }));
    EXPECT_EQ(CoinsOf(anna.Account()), 5'000);
}

TEST(Store, AGiftCodeWhoseAnswerComesLateIsNoFailure) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    Phone::Current().links.Activate("https://www.kivo.example/open?promocode=WELCOME");
    anna.Await("PromoCodeDialog/claim");
    // The delay is set only after the dialog has opened, and lifted half a second after the touch,
    // so that it is meant for the claim alone.
    venue.Faults().answerDelay = 15;
    anna.Touch("PromoCodeDialog/claim");
    anna.Pass(0.5f);
    venue.Faults().answerDelay = 0;
    anna.Await("PromoCodeDialog/done");
}

TEST(Store, AllRoomsAreOpenedAndCelebrated) {
    Venue venue;
    Player anna(venue, {.level = 3});
    EXPECT_TRUE(anna.Sees("BetRoomButton/lock"));
    // Bought through the store service directly, without a button in the menu.
    anna.Get<IAPStore>().PurchaseProduct(IAPProductIdList::AllRoomsUnlocked, "Journey");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Sees("ALL_ROOMS_UNLOCKED_TITLE"); }));
    EXPECT_FALSE(anna.Sees("BetRoomButton/lock"));
    anna.Pass(1.5f);
    anna.Shoot("AllRoomsPurchasedAnimation");
    EXPECT_TRUE(anna.Get<IAPStore>().DidPurchaseAllRoomsUnlocked());
    // She is still an account that came in at level 3, yet the server's check for level 20 must
    // not refuse her.
    EXPECT_NO_THROW(devserver::CheckLevel(anna.Account(), 20));
}

}
