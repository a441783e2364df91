/*
 * Follows the collecting events and the advent calendar from a won item to a paid reward. The
 * tests start events and set their progress through the server's debug pages, act on the screen,
 * and then compare the server's account with what the player sees. The recurring question is
 * whether a reward comes exactly once when an answer is lost, the server restarts or the event
 * ends meanwhile. ClaimWithMishap repeats a claim under different faults and gives the coins it
 * brought. The calendar's tests add keys, doors, giftboxes and dice, whose price is in charges.
 */
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "game/features/events/collect/UniversalEventManager.h"
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

TEST(Collecting, AHeartIsWonAtTheTableAndAStageIsPaid) {
    Venue venue;
    StartEvent(venue, "VALENTINES_HEART_COLLECTION");
    Player anna(venue, {.level = 8, .coins = 5000});
    // Set to one short of five: the win at the table adds the last heart, which the button then
    // shows as "x5" and which makes the stage ready to claim.
    venue.Page("/debug/collect?kind=VALENTINES_HEART_COLLECTION&total=4");
    anna.Touch("HeartsButton");
    anna.Touch("CollectEventPlayButton");
    AwaitDeal(anna);
    Win(anna);
    anna.Await("EventNotice");
    anna.Pass(2);
    anna.Shoot("Notice_heart");
    LeaveTable(anna);
    anna.CloseDialogs();
    EXPECT_EQ(anna.TextOf("HeartsButton/count"), "x5");
    for (const bool inView : {false, true}) // as its page arrives
        EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("HeartsAdvert") == inView; }, 60));
    EXPECT_TRUE(anna.Sees("HeartsAdvert/RewardWaits"));
    anna.Pass(1);
    anna.Shoot("Menu_heartsAdvert");

    for (const Mishap mishap : untilPaid) {
        const auto claim = [&] {
            anna.Touch("HeartsButton");
            anna.Touch("ClaimStage");
        };
        // The attempts run on the same stage, one after another. Only the one that the server
        // carries out brings the 8000, even though its answer is lost. The others must bring
        // nothing and leave the stage open to be claimed again.
        EXPECT_EQ(ClaimWithMishap(venue, anna, "CollectForRewardsEventService.ClaimReward", mishap, claim),
                  mishap == Mishap::DropAfter ? 8000 : 0);
    }
    EXPECT_FALSE(anna.Sees("HeartsButton/badge"));
    anna.Touch("HeartsButton");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("ClaimStage"));
}

TEST(Collecting, OneWinBringsAnEggAndACandyCane) {
    Venue venue;
    StartEvent(venue, "EASTER_EGG_COLLECTION");
    StartEvent(venue, "CHRISTMAS_CANDYCANE_COLLECTION");
    Player anna(venue, {.level = 8, .coins = 5000});
    anna.Touch("EggsButton");
    auto& hand = anna.Get<TutorialHandController>();
    EXPECT_TRUE(anna.PassUntil([&] { return hand.IsPlaying(); }));
    anna.Leave("EggCollectionEventDialog");
    // The guiding hand belongs to the open dialog and must not go on pointing at the menu behind
    // it.
    EXPECT_FALSE(hand.IsPlaying());
    anna.Touch("EggsButton");
    anna.Touch("CollectEventPlayButton");
    AwaitDeal(anna);
    Win(anna);
    anna.Await("EventNotice");
    anna.Pass(2);
    anna.Shoot("Notice_eggAndCandy");
    const auto notices = sight::FindAll("EventNotice");
    // An assertion that ends the test, because the next line reads both elements.
    ASSERT_EQ(notices.size(), 2u);
    // The notices must not lie on top of each other: the middle of the second has to be outside
    // the first.
    EXPECT_FALSE(sight::OnScreen(*notices[0]).Contains(sight::OnScreen(*notices[1]).Center()));
    LeaveTable(anna);
    anna.CloseDialogs();
    EXPECT_EQ(anna.TextOf("EggsButton/count"), "x1");
    EXPECT_EQ(anna.TextOf("CandyCaneButton/count"), "x1");
}

TEST(Collecting, AnItemCountsOnceThoughItsAnswerIsLost) {
    Venue venue;
    StartEvent(venue, "VALENTINES_HEART_COLLECTION");
    Player anna(venue, {.level = 8});
    anna.Tolerate();
    auto& hearts = anna.Get<UniversalEventManager>(GameEventId::VALENTINES_HEART_COLLECTION);
    // The counter is declared in the loop's head. With DropBefore the server never got the item,
    // so it must be sent again, making 1. With DropAfter it was counted already, and a repetition
    // must not count it again, making 2 and not 3.
    for (int earned = 1; const Mishap mishap : {Mishap::DropBefore, Mishap::DropAfter}) {
        venue.Faults().calls["CollectForRewardsEventService.EarnItems"] = mishap;
        hearts.SendEarnCollectionItemRequest();
        anna.Pass(0.5f);
        // Cleared before the new login, so that whatever is sent again can get through.
        venue.Faults().calls.clear();
        AwaitLogin(anna);
        EXPECT_EQ(hearts.CachedState->TotalCollectedItems, earned++);
    }
}

TEST(Collecting, WhatIsLeftAtTheEndIsPaidOnce) {
    devserver::Options options = Venue::Quiet();
    // A data file lets accounts and events outlast the restart of the server further down.
    options.dataFile = "world";
    Venue venue(options);
    StartEvent(venue, "VALENTINES_HEART_COLLECTION");
    // What follows the event's name is passed on as a further setting, here a length of one day.
    // The two days skipped below are sure to go past its end.
    StartEvent(venue, "DICE_MADNESS_COLLECTION&days=1");
    Player anna(venue, {.level = 8, .coins = 0});
    venue.Page("/debug/collect?kind=VALENTINES_HEART_COLLECTION&total=10");
    venue.Page("/debug/collect?kind=DICE_MADNESS_COLLECTION&total=500");
    anna.Touch("HeartsButton");
    anna.Await("ClaimStage");
    anna.Pass(1);
    venue.Page("/debug/events/end?kind=VALENTINES_HEART_COLLECTION");
    // Shared with the callback, so that the flag still exists if the answer should come after this
    // test has returned.
    const auto told = std::make_shared<bool>();
    // The claim is sent after the event has ended and paid what was left. Its reward must not come
    // on top of that, and the caller still has to get an answer.
    anna.Get<UniversalEventManager>(GameEventId::VALENTINES_HEART_COLLECTION) // was on its way
        .ClaimRequest(0, [told](const UniversalEventTier&) { *told = true; });
    EXPECT_TRUE(anna.PassUntil([&] { return *told && !anna.Sees("ClaimStage"); }));
    anna.Leave("HeartCollectionEventDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);
    ExpectTrueCounter(anna);

    anna.Tolerate();
    // The time is skipped while the server is down, so it finds the event already over when it
    // starts, and has to settle it then. That brings a ticket for the wheel, and the coins from
    // the hearts are not paid a second time.
    venue.StopServer();
    venue.SkipTime(2 * 24 * 3600);
    venue.StartServer();
    AwaitLogin(anna);
    EXPECT_EQ(anna.Get<SpinTheWheelBasicNonHourlyClaim>().Tickets(), 1);
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);
}

TEST(Collecting, AnEggHuntSaysWhetherItIsStillToComeOrOver) {
    Venue venue;
    StartEvent(venue, "EASTER_EGG_COLLECTION");
    Player anna(venue, {.level = 8});
    anna.Touch("EggsButton");
    anna.Await("CollectEventPlayButton");
    venue.Page("/debug/events/end?kind=EASTER_EGG_COLLECTION");
    // The dialog stays open through both changes and has to follow them by itself, from running to
    // over and then to soon.
    anna.Await("EggCollectionEventDialog/over");
    EXPECT_FALSE(anna.Sees("EggCollectionEventDialog/soon"));
    anna.Shoot("Eggs_over");
    StartEvent(venue, "EASTER_EGG_COLLECTION&in=1");
    anna.Await("EggCollectionEventDialog/soon");
    EXPECT_FALSE(anna.Sees("EggCollectionEventDialog/over"));
}

// One row for the test below: kind names the event on the debug pages, and button is the object in
// the menu as well as the end of the test's name. total has to be enough for the last stage.
// stages must be exact: if it is too low, the badge stays, and if too high, there is nothing to
// claim.
struct FullCollection {
    const char *kind, *button;
    int total, stages;
    std::int64_t coins; // without what its wheels and giftboxes bring
};

class EveryStage : public testing::TestWithParam<FullCollection> {};

TEST_P(EveryStage, IsClaimedOnce) {
    const auto& [kind, button, total, stages, coins] = GetParam();
    Venue venue;
    StartEvent(venue, kind);
    Player anna(venue, {.level = 8, .coins = 0});
    // Half is rounded down, so for the 5 eggs it sets 2. This is for the picture of a collection
    // in progress.
    venue.Page(Format("/debug/collect?kind={0}&total={1}&today=20", kind, total / 2));
    anna.Touch(button);
    anna.Pass(1.5f);
    anna.Shoot(std::string(button) + "_half");
    // The table of events doesn't hold the dialog's name, so it is taken from the screen and used
    // again in the loop.
    const std::string dialog = anna.ForemostDialog();
    anna.Leave(dialog);

    venue.Page(Format("/debug/collect?kind={0}&total={1}", kind, total));
    for (int stage = 0; stage < stages; ++stage) {
        anna.Touch(button);
        anna.Touch("ClaimStage");
        anna.Pass(2);
        // Some stages bring a wheel, which has to be spun to its end before it can be left. "buy"
        // appears when that is done, hence the long wait.
        if (anna.Sees("SpinTheWheelContainerDialog")) {
            anna.Touch("spin");
            anna.Await("buy", 40);
        }
        anna.CloseDialogs({"SpinTheWheelContainerDialog", dialog});
    }
    // A lower bound, because wheels and giftboxes may add coins of their own.
    EXPECT_GE(CoinsOf(anna.Account()), coins);
    ExpectTrueCounter(anna);
    EXPECT_FALSE(anna.Sees(std::string(button) + "/badge"));
    anna.Touch(button);
    anna.Pass(2);
    anna.Shoot(std::string(button) + "_complete");
    EXPECT_FALSE(anna.Sees("CollectEventPlayButton")) << "there is nothing left to play for";
    EXPECT_FALSE(anna.Get<TutorialHandController>().IsPlaying());
}

INSTANTIATE_TEST_SUITE_P(Collecting, EveryStage,
                         testing::Values(FullCollection{"VALENTINES_HEART_COLLECTION", "HeartsButton", 14, 3, 20'000},
                                         FullCollection{"CHRISTMAS_CANDYCANE_COLLECTION", "CandyCaneButton", 100, 5,
                                                        18'000},
                                         FullCollection{"EASTER_EGG_COLLECTION", "EggsButton", 5, 1, 0},
                                         FullCollection{"DICE_MADNESS_COLLECTION", "DiceMadnessButton", 6000, 6, 2500},
                                         FullCollection{"LUCKY_SEVEN_COLLECTION", "LuckySevenButton", 1200, 6, 2500},
                                         FullCollection{"DOUBLE_BLAST_COLLECTION", "DoubleBlastButton", 2000, 6, 2500}),
                         [](const auto& event) { return event.param.button; });

TEST(Calendar, AWonKeyOpensADoor) {
    Venue venue;
    StartEvent(venue, "ADVENT_CALENDAR&days=20");
    Player anna(venue, {.level = 8, .coins = 5000});
    SitDown(anna);
    Win(anna);
    anna.Await("KeysPanel");
    anna.Pass(1);
    anna.Shoot("Notice_key");
    LeaveTable(anna);
    anna.CloseDialogs();

    for (const Mishap mishap : untilPaid) {
        // The whole way from the menu is repeated for each attempt, and it is the same first door,
        // which a failed attempt must have left closed. Its 350 coins come once.
        const auto open = [&] {
            anna.Touch("CalendarButton");
            anna.Touch("Door", 0);
            anna.Touch("WatchAdToDoubleDialog/collect");
        };
        EXPECT_EQ(ClaimWithMishap(venue, anna, "KeyGameEventService.OpenLock", mishap, open),
                  mishap == Mishap::DropAfter ? 350 : 0);
    }
}

TEST(Calendar, ItsDoorsBringAGiftboxAndTheDice) {
    Venue venue;
    StartEvent(venue, "ADVENT_CALENDAR&days=20");
    Player anna(venue, {.level = 8, .coins = 0});
    // More keys than the 24 doors need, so that none stays shut for want of one.
    venue.Page("/debug/keys?count=99");
    AwaitLogin(anna);
    anna.Touch("CalendarButton");
    bool sawDelivery = false;
    for (int door = 0; door < 24; ++door) {
        // Eight doors are in view at a time, so the page is turned before doors 8 and 16, but not
        // before the first.
        if (door > 0 && door % 8 == 0)
            anna.Touch("doors/after");
        anna.Touch("Door", door);
        anna.Touch("WatchAdToDoubleDialog/collect");
        anna.AwaitGone("WatchAdToDoubleDialog");
        anna.Pass(1);
        // The exchange is only reached when the upgrade is on offer, and it lets this branch run
        // once. Later deliveries are left as they are.
        if (anna.Sees("upgrade") && !std::exchange(sawDelivery, true)) {
            anna.Shoot("Calendar_delivery");
            anna.Touch("upgrade");
            anna.Await("GiftboxAdventSpecialOffer");
            anna.Pass(1);
            // Leaves the offer without buying, so that the doors can go on being opened.
            anna.Back();
        }
    }
    EXPECT_TRUE(sawDelivery);
    EXPECT_EQ(devserver::ItemOf("Dice", anna.Get<KeyGameEvent>().DiceId()).season, -1)
        << "a season pass gives them, too";
    anna.Touch("DiceReceivedDialog/frameClose");
    anna.AwaitGone("DiceReceivedDialog");
    EXPECT_TRUE(anna.Sees("diceOwned"));
    anna.Leave("AdventCalendarEventDialog");
    ExpectTrueCounter(anna);

    anna.Tolerate();
    // The box is delivered, but the call that fetches it fails. After the fault is cleared,
    // opening the calendar again must still bring it.
    venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = Mishap::Error;
    venue.Page("/debug/keys/deliver");
    anna.Touch("CalendarButton");
    anna.Pass(3);
    EXPECT_TRUE(anna.Sees("doors")); // a box that can't be fetched doesn't close them
    anna.Leave("AdventCalendarEventDialog");
    venue.Faults().calls.clear();
    anna.Touch("CalendarButton");
    anna.Await("GiftboxOpeningDialog");
}

TEST(Calendar, OneGiftboxIsUpgradedAndOneThatComesAfterItsEndIsNotLost) {
    Venue venue;
    StartEvent(venue, "ADVENT_CALENDAR&days=20");
    Player anna(venue, {.level = 8});
    venue.Page("/debug/keys?count=99");
    AwaitLogin(anna);
    // Opens the calendar and six doors and leaves it open. Six are enough for a giftbox to be on
    // its way. The second call covers doors 6 to 11 and so turns the page before door 8.
    const auto openSixDoors = [&](int first) {
        anna.Touch("CalendarButton");
        for (int door = first; door < first + 6; ++door) {
            if (door == 8)
                anna.Touch("doors/after");
            anna.Touch("Door", door);
            anna.Touch("WatchAdToDoubleDialog/collect");
            anna.AwaitGone("WatchAdToDoubleDialog");
        }
    };
    openSixDoors(0);
    const std::int64_t before = CoinsOf(anna.Account());
    anna.Touch("upgrade");
    anna.Touch("GiftboxAdventSpecialOffer/buy");
    anna.Await("GiftboxOpeningDialog");
    // At least 20,000, since the contents of the box may add more. The pending delivery must be
    // gone with it, or the same box would come twice.
    EXPECT_GE(CoinsOf(anna.Account()), before + 20'000);
    EXPECT_FALSE(anna.Get<KeyGameEvent>().IsDeliveryPending());
    anna.CloseDialogs();

    openSixDoors(6);
    anna.Leave("AdventCalendarEventDialog");
    // The event ends before the box is delivered, so the calendar can no longer hand it over. It
    // has to arrive in the menu as a reward instead.
    venue.Page("/debug/events/end?kind=ADVENT_CALENDAR");
    venue.Page("/debug/keys/deliver");
    AwaitLogin(anna);
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "RewardGiftboxDialog"));
    anna.Touch("RewardGiftboxDialog/claim");
    anna.Await("GiftboxOpeningDialog");
}

TEST(Calendar, ItsEndTakesNoRewardThatStandsOpen) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0});
    // The same player goes through both passes, so the balances add up: doubled, the door brings 2
    // * 350 = 700, and simply collected another 350, which makes 1050.
    for (const auto& [button, coins] : {std::pair("double", 700), {"collect", 700 + 350}}) {
        // The pass before has ended the event, so each one starts it anew.
        StartEvent(venue, "ADVENT_CALENDAR&days=20");
        venue.Page("/debug/keys?count=1");
        AwaitLogin(anna);
        ReopenMenu(anna);
        anna.CloseDialogs();
        anna.Touch("CalendarButton");
        anna.Touch("Door", 0);
        anna.Await("WatchAdToDoubleDialog");
        // The door is open and its reward not yet taken when the event ends. Both buttons must
        // still pay in full.
        venue.Page("/debug/events/end?kind=ADVENT_CALENDAR");
        anna.Pass(2);
        anna.Touch(std::string("WatchAdToDoubleDialog/") + button);
        anna.AwaitGone("WatchAdToDoubleDialog");
        EXPECT_EQ(CoinsOf(anna.Account()), coins);
        anna.Await("nextYear");
        EXPECT_FALSE(anna.Sees("buyDice")) << "nobody sells them any more";
        anna.Pass(1);
        anna.Shoot("Calendar_over");
        anna.Leave("AdventCalendarEventDialog");
        ExpectTrueCounter(anna);
    }
}

TEST(Calendar, InItsLastDaysTheDiceCostCharges) {
    Venue venue;
    // Twenty days long and begun 19.5 days ago, which leaves half a day.
    StartEvent(venue, "ADVENT_CALENDAR&days=20&in=-19.5");
    Player anna(venue, {.level = 8, .prepare = [](auto& account) { GiveCharges(account, 300); }});
    anna.Touch("CalendarButton");
    anna.Pass(1);
    anna.Shoot("Calendar_lastDays");
    anna.Touch("Door", 0); // it stays in reach, and says why it doesn't open
    anna.Touch("buyDice");
    anna.Pass(1.6f);
    anna.Shoot("Calendar_diceEarned");
    anna.Await("NewCollectableUnlockedDialog");
}

// Runs its test once for each of the mishaps. The fixture tells what to expect of the current one:
// whether the server has carried out the purchase and whether the player gets to see it.
class FailingCalendar : public WithMishap {};
INSTANTIATE_TEST_SUITE_P(All, FailingCalendar, testing::ValuesIn(allMishaps), WithMishap::Name);

TEST_P(FailingCalendar, TheDiceCostTheirChargesIfTheyComeAndOnlyThen) {
    Venue venue;
    StartEvent(venue, "ADVENT_CALENDAR&days=20&in=-19.5");
    Player anna(venue, {.level = 8, .prepare = [](auto& account) { GiveCharges(account, 300); }});
    const auto charges = anna.Get<ChargesManager>().TotalCharges();
    const auto buy = [&] {
        anna.Touch("CalendarButton");
        anna.Touch("buyDice");
    };
    // Both are set up before the purchase, so that they also notice a dialog that is gone again by
    // the time of the checks.
    const Lookout presentation(venue, "NewCollectableUnlockedDialog"), offer(venue, "ChargesOfferDialog");
    ClaimWithMishap(venue, anna, "KeyGameEventService.ClaimDiceForCharges", GetParam(), buy);
    EXPECT_EQ(presentation.HasSeen(), IsSeen());
    EXPECT_FALSE(offer.HasSeen()); // she has enough
    EXPECT_EQ(devserver::Owns(anna.Account(), "Dice", anna.Get<KeyGameEvent>().DiceId()), ServerPaid());
    EXPECT_EQ(anna.Get<KeyGameEvent>().OwnsDice(), ServerPaid());
    // ServerPaid counts as 1 or 0 here, so either the full price of 200 is gone or nothing.
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges - 200 * ServerPaid());
    // The dice were paid for, but the answer came too late to present them. They must be handed
    // over when the menu opens again.
    if (GetParam() == Mishap::Late) {
        ReopenMenu(anna);
        ASSERT_TRUE(CloseAllUpTo(anna, "DiceReceivedDialog"));
        anna.Touch("DiceReceivedDialog/claim");
    } else if (!ServerPaid()) {
        buy();
        anna.Await("NewCollectableUnlockedDialog");
    }
    LogInAgain(anna);
    // Whichever way it went, the dice have been paid for exactly once by now: 200, and not 400
    // after a repeated attempt.
    EXPECT_EQ(ChargesOf(anna.Account()), charges - 200);
    anna.CloseDialogs();
    anna.Touch("CalendarButton");
    anna.Await("nextYear");
    anna.Pass(1);
    anna.Shoot("Calendar_nextYear");
}

}
