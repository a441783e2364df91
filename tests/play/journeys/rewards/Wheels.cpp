/*
 * Plays the hourly bonus and the prize wheels, with their sales and the frenzy bar, and holds each
 * prize on the screen against the server's balance. The account is prepared before the player
 * arrives, or changed by a debug page, after which the journey may have to wait for a new log-in.
 * SpinAndCompare notes the balance, touches a button and hands over to AwaitPrize, which checks
 * the field under the pointer, the sign and the payment against each other. Rigging the wheel
 * makes its field predictable and has to come before the spin. Failing claims go through
 * ClaimWithMishap, and a later spin or opening shows whether anything was lost or paid twice.
 */
#include "devserver/collections/Items.h"
#include "devserver/rewards/HourlyBonusService.h"
#include "devserver/rewards/RewardGames.h"
#include "devserver/store/Products.h"
#include "engine/draw/Screen.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/wheels/PremiumRewardWheel.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

// The 0 makes the bonus ready at once. Stage 1 leads to the plain or doubled bonus, stage 4 to the
// wheel. `stage` is captured by value because the lambda is called after this function has
// returned.
static Arrival AtStageOfBonus(int stage) {
    return {.level = 8, .coins = 1000, .prepare = [stage](auto& account) { SetHourlyBonus(account, stage, 0); }};
}

// Answers the prize on the sign, which is the one under the pointer times `factor`, and the one that was paid.
static std::int64_t AwaitPrize(Player& player, std::int64_t before, int factor = 1) {
    player.Await("won", 60);
    const WheelSpinner& wheel = player.Find<GenericRewardWheel>()->Spinner();
    const std::int64_t shown = NumberIn(player.TextOf("won"));
    // With a field of 500 and a factor of 2, the sign must say 1000 and the balance must have
    // risen by 1000.
    EXPECT_EQ(wheel.Prizes().at(wheel.IndexUnderPointer()).Coins * factor, shown);
    EXPECT_EQ(CoinsOf(player.Account()) - before, shown);
    return shown;
}

static std::int64_t SpinAndCompare(Player& player, const char* button, int factor = 1) {
    // Has to be read before the touch, since the server may pay long before the wheel stops.
    const std::int64_t before = CoinsOf(player.Account());
    player.Touch(button);
    return AwaitPrize(player, before, factor);
}

TEST(HourlyBonus, IsCollectedPlainOrDoubled) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(1));
    for (const auto& [button, factor] : {std::pair("collect", 1), {"double", 2}}) {
        const std::int64_t before = CoinsOf(anna.Account());
        // Read before the level is raised, so it is the announced sum. If that is 200, "double"
        // must pay 400 whatever the new level would give.
        const std::int64_t due = anna.Get<BonusInfoRepresentation>().HourlyBonusInfo->ClaimRewardCoins;
        anna.Account().rep.Level += 5; // as a starter pack does: the bonus is still what was announced
        anna.Touch("CollectBonusButton");
        anna.Touch(button);
        anna.Await("WaitForBonus", 60);
        anna.Pass(3);
        anna.CloseDialogs();
        EXPECT_EQ(CoinsOf(anna.Account()) - before, due * factor);
        ExpectTrueCounter(anna);
        anna.Touch("WaitForBonus");
        anna.Pass(1);
        anna.Leave("HourlyBonusInfoDialog");
        // Without the skipped hour the second round would find no bonus to collect.
        venue.SkipTime(3600);
        AwaitLogin(anna);
    }
}

TEST(HourlyBonus, TheWindowOfTheWaitClosesOnceItIsReady) {
    Venue venue;
    // The 60 keeps the bonus waiting, so the menu offers its wait instead of the collection, and
    // the dialog is open when the time runs out.
    Player anna(venue, {.level = 8, .prepare = [](auto& account) { SetHourlyBonus(account, 1, 60); }});
    anna.Touch("WaitForBonus");
    anna.Await("HourlyBonusInfoDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<BonusInfoRepresentation>().IsReady(); }, 60));
    anna.AwaitGone("HourlyBonusInfoDialog", 2);
}

TEST(HourlyBonus, WithoutAChoiceClosingCollectsThePlainOne) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(1));
    SetRemote("HourlyBonusVersion", "2");
    // This is the whole balance to be reached, not the bonus alone: 1000 coins and a bonus of 200
    // give 1200. It is read before the claim, which sets the next bonus.
    const std::int64_t due = CoinsOf(anna.Account()) + HourlyBonusOf(anna.Account()).ClaimRewardCoins;
    anna.Touch("CollectBonusButton");
    anna.Await("HourlyBonusNoChoiceDialog");
    anna.Pass(2);
    anna.Leave("HourlyBonusNoChoiceDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), due);
    ExpectTrueCounter(anna);
}

TEST(HourlyBonus, AFailedClaimLeavesTheCounterTrue) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(1));
    for (const int factor : {1, 2}) {
        // Holds for all three mishaps of the round, because the first two leave the bonus as it
        // is.
        const std::int64_t due = HourlyBonusOf(anna.Account()).ClaimRewardCoins * factor;
        const auto claim = [&] {
            anna.Touch("CollectBonusButton");
            anna.Touch(factor == 1 ? "collect" : "double");
            // The doubled bonus gets 15 seconds more on its way to the claim, before the wait in
            // ClaimWithMishap begins.
            anna.Pass(factor == 1 ? 0 : 15);
        };
        for (const Mishap mishap : untilPaid) {
            const std::int64_t paid = ClaimWithMishap(venue, anna, "HourlyBonusService.ClaimBonus", mishap, claim);
            EXPECT_EQ(paid, mishap == Mishap::DropAfter ? due : 0);
        }
        // DropAfter has used the bonus up, so the round with the other factor needs a new one.
        venue.Page("/debug/bonus?stage=1");
        AwaitLogin(anna);
    }
}

TEST(Wheel, StopsAtEveryPrizeThatIsPaid) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(4));
    std::set<std::int64_t> prizes;
    for (int field = 0; field < 7; ++field) {
        venue.Page("/debug/wheel/rig?field=" + std::to_string(field));
        anna.Touch("CollectBonusButton");
        // Field 3 is the one that is doubled. Its sum is halved again, so that the set holds the
        // plain prizes of the fields.
        prizes.insert(field == 3 ? SpinAndCompare(anna, "double", 2) / 2 : SpinAndCompare(anna, "spin"));
        anna.Pass(0.6f);
        anna.Shoot("Wheel_won");
        anna.Await("buy");
        if (field < 6) { // every paid spin leads to a richer wheel
            anna.Pass(1.5f);
            anna.Shoot("Wheel_tier" + std::to_string(field));
            SpinAndCompare(anna, "buy");
            anna.Await("buy");
        }
        anna.Leave("SpinTheWheelContainerDialog");
        ExpectTrueCounter(anna);
        // The free spin is gone after each round. This page brings it back, and the log-in tells
        // the game.
        venue.Page("/debug/bonus?stage=4");
        AwaitLogin(anna);
    }
    // Seven different prizes prove that the wheel really stopped at seven fields. One that ignored
    // the rig and repeated a field would leave fewer in the set.
    EXPECT_EQ(prizes.size(), 7u);
    anna.Shoot("Menu_wheelOffer");
    anna.Touch("wheelButton/face");
    anna.Touch("SpinTheWheelContainerDialog/frameClose");
    // The question at closing has a spin button of its own, and what it sells must pay like any
    // other spin.
    SpinAndCompare(anna, "SpinTheWheelClosingPromptDialog/spin");
}

TEST(Wheel, AFailedSpinShowsNoPrizeAndCanBeLeft) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(4));
    venue.Page("/debug/wheel/rig?field=0");
    for (const Mishap mishap : untilPaid) {
        const auto spin = [&] {
            anna.Touch("CollectBonusButton");
            anna.Touch("spin");
            anna.Pass(1);
        };
        // Field 0 of this wheel is worth 500, paid only in the last round. After the first two the
        // bonus must still be there to be touched again.
        EXPECT_EQ(ClaimWithMishap(venue, anna, "HourlyBonusService.ClaimFinalSpinTheWheel", mishap, spin),
                  mishap == Mishap::DropAfter ? 500 : 0);
    }
}

TEST(Wheel, KeepsThePlayerWhileItTurnsAndPaysEvenIfItsDialogGoes) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(4));
    venue.Page("/debug/wheel/rig?field=0");
    // The moments range from just after the start to about the wheel's stop, each tried with a
    // free and then a bought spin. The free one comes first, because the button for buying appears
    // only after it.
    for (const float seconds : {0.1f, 2.0f, 8.5f, 9.5f, 10.5f})
        for (const bool isPaid : {false, true}) {
            SCOPED_TRACE(seconds);
            const std::int64_t before = CoinsOf(anna.Account());
            anna.Touch(isPaid ? "wheelButton/face" : "CollectBonusButton");
            anna.Touch(isPaid ? "buy" : "spin");
            // `isPaid` counts as one second, so 0.1 becomes 1.1 for a bought spin.
            anna.Pass(seconds + isPaid); // after the purchase
            anna.Back();
            anna.Pass(0.5f);
            EXPECT_EQ(anna.ForemostDialog(), "SpinTheWheelContainerDialog");
            // Closes the dialog from the code, past the hold that Back has just met, as something
            // else in the game might. The prize must arrive all the same.
            anna.Get<DialogManager>().ForemostDialog()->CloseDialog();
            anna.Pass(4);
            anna.CloseDialogs({"SpinTheWheelContainerDialog"});
            EXPECT_GT(CoinsOf(anna.Account()), before);
            ExpectTrueCounter(anna);
            if (isPaid) {
                venue.Page("/debug/bonus?stage=4");
                AwaitLogin(anna);
            }
        }
}

TEST(Wheel, AfterTheFirstSpinItsDialogLeadsToTheOffersNewButton) {
    Venue venue;
    Player anna(venue, AtStageOfBonus(4));
    EXPECT_FALSE(anna.Sees("wheelButton/face"));
    anna.Touch("CollectBonusButton");
    anna.Touch("spin");
    anna.Await("buy", 60);
    anna.Touch("SpinTheWheelContainerDialog/frameClose");
    anna.Touch("SpinTheWheelClosingPromptDialog/later");
    const auto isTiny = [] {
        const auto panel = sight::FindAll("SpinTheWheelContainerDialog/frame");
        // A dialog that has vanished doesn't count as tiny: it must be caught while it shrinks. On
        // a screen 1000 wide its frame has to get below 200.
        return !panel.empty() && sight::OnScreen(*panel[0]).size.x < 0.2f * Screen::Width();
    };
    EXPECT_TRUE(anna.PassUntil(isTiny, 5));
}

TEST(Wheel, ASpinThatWasBoughtButNeverTurnedComesWithTheMenusOpening) {
    Venue venue;
    const auto buy = [](auto& account) { devserver::GivePaidSpins(account, 2, 1); };
    Player anna(venue, {.level = 8, .coins = 0, .prepare = buy, .closesDialogs = false});
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinTheWheelContainerDialog"));
    // The tier given to the account has to come back as the wheel's tier. A spin on a cheaper
    // wheel would also pay, and the coins alone wouldn't tell.
    EXPECT_EQ(anna.Find<PremiumRewardWheel>()->Tier(), 2);
    anna.Await("won", 60);
    EXPECT_EQ(CoinsOf(anna.Account()), NumberIn(anna.TextOf("won")));
}

TEST(Wheel, ASpinWhosePurchaseWasCutOffIsNotSoldTwice) {
    Venue venue;
    StartEvent(venue, "SPINOMANIA");
    Player anna(venue, {.level = 8, .coins = 0});
    anna.Tolerate();
    anna.Touch("SpinTheWheelDeluxeButton");
    // The server books the purchase, but its answer is lost. The spin must come from the log-in
    // and not from a second purchase.
    venue.Faults().calls["InAppPurchaseService.ProcessPurchaseGooglePlay"] = Mishap::DropAfter;
    anna.Touch("buy");
    anna.Pass(1);
    venue.Faults().calls.clear();
    anna.Await("won", 60); // it turns by itself after the log-in
    EXPECT_EQ(devserver::TimesBought(anna.Account(), devserver::PaidSpinProduct(0)), 1);
}

TEST(Wheel, OneThatTurnedALatePaidSpinIsNotOfferedAgain) {
    Venue venue;
    StartEvent(venue, "SPINOMANIA");
    Player anna(venue, {.level = 8, .coins = 0, .closesDialogs = false});
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinomaniaDialog"));
    anna.Tolerate("No origin set");
    anna.Get<SpinTheWheelManager>().PurchaseTicket(0, "Journey"); // its turn comes when this dialog is over
    anna.Touch("go");
    anna.Await("won", 60);
    anna.Await("buy");
    anna.Leave("SpinTheWheelContainerDialog");
    anna.AwaitGone("SpinTheWheelContainerDialog");
    // Waits the full 3 when all is well. A spin still believed to be open would bring the dialog
    // back in this time.
    EXPECT_FALSE(anna.PassUntil([&] { return anna.Sees("SpinTheWheelContainerDialog"); }, 3));
}

TEST(Wheel, PaysWhatItShowsWhenItsSaleBeginsAndEnds) {
    Venue venue;
    StartEvent(venue, "SPINOMANIA_BLACK_FRIDAY");
    Player anna(venue, {.level = 8, .coins = 0});
    anna.Tolerate();
    const auto awaitHighest = [&](std::int64_t coins) {
        // Finds the wheel anew each time, because it changes with the spins and with the sale.
        // Field 0 stands for the whole wheel here.
        const auto highest = [&] { return anna.Find<GenericRewardWheel>()->Spinner().Prizes().at(0).Coins; };
        anna.Await("buy");
        EXPECT_TRUE(anna.PassUntil([&] { return highest() == coins; }, 3)) << highest();
    };
    anna.Touch("SpinTheWheelDeluxeButton");
    SpinAndCompare(anna, "buy"); // the lowest wheel is never on sale
    // The sale adds a fifth: 300'000 becomes 360'000, and on the next wheel 600'000 becomes
    // 720'000. Both its end and its beginning have to reach a wheel that is already on the screen.
    awaitHighest(360'000);
    venue.Page("/debug/events/end?kind=SPINOMANIA_BLACK_FRIDAY");
    awaitHighest(300'000);
    SpinAndCompare(anna, "buy");
    awaitHighest(600'000);
    StartEvent(venue, "SPINOMANIA_BLACK_FRIDAY");
    awaitHighest(720'000);

    // A lost connection holds the spin up until the sale is over.
    const std::int64_t before = CoinsOf(anna.Account());
    // SpinAndCompare can't be used, as the sale has to end between the touch and the prize. The
    // purchase falls into the sale and the repeated claim after it, and pointer, sign and payment
    // must still agree.
    venue.Faults().calls["SpinTheWheelService.ClaimPaidWheel"] = Mishap::DropBefore;
    anna.Touch("buy");
    anna.Pass(0.5f);
    venue.Page("/debug/events/end?kind=SPINOMANIA_BLACK_FRIDAY");
    venue.Faults().calls.clear();
    AwaitPrize(anna, before);
}

class FailingWheel : public WithMishap {};
INSTANTIATE_TEST_SUITE_P(All, FailingWheel, testing::ValuesIn(allMishaps), WithMishap::Name);

TEST_P(FailingWheel, ABoughtSpinIsPaidOnce) {
    Venue venue;
    StartEvent(venue, "SPINOMANIA");
    Player anna(venue, {.level = 8, .coins = 0});
    venue.Page("/debug/wheel/rig?field=0");
    const auto buy = [&] {
        anna.Touch("SpinTheWheelDeluxeButton");
        anna.Touch("buy");
        anna.Pass(8);
    };
    const Lookout prize(venue, "won");
    EXPECT_EQ(ClaimWithMishap(venue, anna, "SpinTheWheelService.ClaimPaidWheel", GetParam(), buy) > 0, ServerPaid());
    EXPECT_EQ(prize.HasSeen(), IsSeen());
    // Only opens the dialog and buys nothing. A spin that is still owed turns by itself, while a
    // paid one must not turn again.
    anna.Touch("SpinTheWheelDeluxeButton");
    anna.Pass(15);
    // After Error and DropBefore the prize is seen now, after DropAfter it was seen before. With
    // Late the spin was taken silently and is never shown.
    EXPECT_EQ(prize.HasSeen(), GetParam() != Mishap::Late);
    // Field 0 of the cheapest bought wheel pays 10'000, and with each mishap it must have been
    // paid exactly once by now.
    EXPECT_EQ(CoinsOf(anna.Account()), 10'000);
}

// The second spin is not spent by the repetition of a claim whose answer was lost.
TEST_P(FailingWheel, AWonSpinWaitsInTheMenusOpeningUntilItIsPaid) {
    Venue venue;
    Player anna(venue, {.coins = 0, .prepare = [](auto& account) { WinSpins(account, 2); }, .closesDialogs = false});
    venue.Page("/debug/wheel/rig?field=0");
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinTheWheelContainerDialog"));
    const Lookout prize(venue, "won");
    const auto spin = [&] { anna.Touch("spin"); };
    EXPECT_EQ(ClaimWithMishap(venue, anna, "SpinTheWheelService.ClaimFreeWheel", GetParam(), spin), 500 * ServerPaid());
    EXPECT_EQ(prize.HasSeen(), IsSeen());
    // ServerPaid() counts as 0 or 1: two spins remain if nothing was paid, otherwise one. Had the
    // repeated claim spent the second spin, none would be left.
    EXPECT_EQ(anna.Get<SpinTheWheelBasicNonHourlyClaim>().Tickets(), 2 - ServerPaid());
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinTheWheelContainerDialog"));
    SpinAndCompare(anna, "spin");
}

static std::ptrdiff_t DiceOf(Player& player) {
    // Counts the different dice the account owns on the server, so a second piece of the same die
    // adds nothing.
    return std::ranges::count_if(devserver::Catalogue(), [&](const auto& item) {
        return item.collection == "Dice" && devserver::Owns(player.Account(), "Dice", item.id);
    });
}

TEST_P(FailingWheel, AFullFrenzyBarGivesItsDiceOnce) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    Player anna(venue, {.level = 8, .coins = 0});
    const std::ptrdiff_t before = DiceOf(anna);
    const auto spinTo = [&](int field) {
        venue.Page("/debug/wheel/rig?field=" + std::to_string(field));
        anna.Touch("SpinTheWheelDeluxeButton");
        SpinAndCompare(anna, "buy");
    };
    const Lookout award(venue, "frenzy/confetti"), presentation(venue, "NewCollectableUnlockedDialog");
    // Field 6 fills the bar with one spin. The wheel's own prize is paid as usual, and only the
    // claim for the dice meets the mishap.
    ClaimWithMishap(venue, anna, "SpinningFrenzyEventService.ClaimDice", GetParam(), [&] { spinTo(6); });
    EXPECT_EQ(award.HasSeen(), IsSeen());
    EXPECT_EQ(DiceOf(anna) - before, ServerPaid());

    spinTo(0); // a bar that is still full is claimed with the next points
    anna.Pass(2.9f);
    if (!ServerPaid())
        anna.Shoot("Frenzy_dice");
    anna.Await("buy");
    anna.CloseDialogs({"SpinTheWheelContainerDialog"});
    // The award follows the same rule as a prize: shown now if it was still owed, shown earlier
    // after DropAfter, and left out with Late. The new die itself is presented in each case.
    EXPECT_EQ(award.HasSeen(), GetParam() != Mishap::Late);
    EXPECT_TRUE(presentation.HasSeen());
    EXPECT_EQ(DiceOf(anna) - before, 1);
}

TEST(Wheel, AFrenzyBarThatIsStillFullAtItsEndIsPaid) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    Player anna(venue, {.level = 8});
    const std::ptrdiff_t before = DiceOf(anna);
    devserver::OweFrenzyPoints(venue.Server(), anna.Account(), 6, 4);
    anna.Get<SpinningFrenzyEvent>().AddPoints(200);
    // At most one die may come from the game's own claim. The wait runs its full 3 to give a
    // second one time to appear.
    EXPECT_FALSE(anna.PassUntil([&] { return DiceOf(anna) - before > 1; }, 3));
    devserver::OweFrenzyPoints(venue.Server(), anna.Account(), 6, 4); // of which the game could tell no more
    venue.Page("/debug/events/end?kind=SPINNING_FRENZY");
    // Checked with no frame in between, so it is the ending of the event on the server that pays
    // what was still owed. The 4 counts from the start, including a die the game has claimed
    // itself.
    EXPECT_EQ(DiceOf(anna) - before, 4);
}

TEST(Wheel, AWonSpinBringsNoFrenzyPointsAndShowsNoneToCollect) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    Player anna(venue, {.level = 8, .prepare = [](auto& account) { WinSpins(account, 1); }, .closesDialogs = false});
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinTheWheelContainerDialog"));
    // Without this wait the points could be missing merely because the wheel isn't there yet.
    anna.Await("spin");
    EXPECT_FALSE(anna.Sees("frenzy/points"));
    anna.Touch("spin");
    anna.Await("buy", 60);
    anna.Await("frenzy/points");
}

TEST(Wheel, OffersNoFrenzyPointsOnceTheEventHasEnded) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    Player anna(venue, {.level = 8, .coins = 0});
    anna.Touch("SpinTheWheelDeluxeButton");
    anna.Await("frenzy/points");
    // Ends the event while the wheel stands on the screen. The points must go, but the spin must
    // stay on sale and pay.
    venue.Page("/debug/events/end?kind=SPINNING_FRENZY");
    anna.AwaitGone("frenzy/points", 5);
    EXPECT_FALSE(anna.Find<GenericRewardWheel>()->CarriesFrenzyPoints());
    anna.Pass(2.5f);
    anna.Shoot("Frenzy_over");
    SpinAndCompare(anna, "buy");
}

TEST(Wheel, FrenzyPointsCountOnceThoughTheConnectionBreaks) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    Player anna(venue, {.level = 8, .coins = 0});
    venue.Page("/debug/wheel/rig?field=0");
    const auto points = [&] { return int(anna.Get<SpinningFrenzyEvent>().UserState->Points); };
    for (int due = 0; const Mishap mishap : {Mishap::DropBefore, Mishap::DropAfter}) {
        ClaimWithMishap(venue, anna, "SpinningFrenzyEventService.AddPoints", mishap, [&] {
            anna.Touch("SpinTheWheelDeluxeButton");
            anna.Touch("buy");
            anna.Await("won", 60);
        });
        anna.Pass(2);
        // `due` grows inside the check: 20 after the first round, 40 after the second. If the
        // repetition after DropAfter counted again, it would be 60.
        EXPECT_EQ(points(), due += 20);
    }
}

TEST(Wheel, AFullFrenzyBarPaysCoinsToWhoeverHasAllDice) {
    Venue venue;
    StartEvent(venue, "SPINNING_FRENZY");
    const auto ownAllDice = [](auto& account) {
        for (const auto& item : devserver::Catalogue())
            if (item.collection == "Dice" && item.drops)
                devserver::GivePieces(account, "Dice", item.id);
    };
    Player anna(venue, {.level = 8, .prepare = ownAllDice});
    venue.Page("/debug/wheel/rig?field=6");
    const std::int64_t before = CoinsOf(anna.Account());
    anna.Touch("SpinTheWheelDeluxeButton");
    anna.Touch("buy");
    anna.Await("won", 60);
    anna.Pass(1.8f);
    anna.Shoot("Frenzy_coins");
    const std::int64_t bonus = NumberIn(anna.TextOf("frenzy/coinsText"));
    // The balance rises by two sums, say 10'000 from the wheel and 5'000 from the bar.
    // SpinAndCompare would fail here, since it expects the sign's sum alone.
    EXPECT_EQ(CoinsOf(anna.Account()) - before, NumberIn(anna.TextOf("won")) + bonus);
    anna.Await("buy");
    anna.Leave("SpinTheWheelContainerDialog");
    ExpectTrueCounter(anna);

    for (const Mishap mishap : untilPaid) { // the first spin fills the bar, and it stays full until it is paid
        venue.Page(mishap == Mishap::Error ? "/debug/wheel/rig?field=6" : "/debug/wheel/rig?field=0");
        std::int64_t won = 0;
        const auto spin = [&] {
            anna.Touch("SpinTheWheelDeluxeButton");
            anna.Touch("buy");
            anna.Await("won", 60);
            // Has to be read during the claim, because ClaimWithMishap closes the wheel's dialog
            // before it returns.
            won = NumberIn(anna.TextOf("won"));
        };
        const std::int64_t paid = ClaimWithMishap(venue, anna, "SpinningFrenzyEventService.ClaimCoins", mishap, spin);
        // Without the wheel's prize only the bar's coins remain: nothing in the first two rounds
        // and the whole bonus in the last.
        EXPECT_EQ(paid - won, mishap == Mishap::DropAfter ? bonus : 0);
    }
}

class WheelEvent : public testing::TestWithParam<const char*> {};

TEST_P(WheelEvent, LeadsFromItsAnnouncementToAPrize) {
    Venue venue;
    StartEvent(venue, GetParam());
    Player anna(venue, {.level = 8, .coins = 0, .closesDialogs = false});
    ASSERT_TRUE(CloseAllUpTo(anna, "SpinomaniaDialog"));
    anna.Pass(1);
    anna.Touch("go");
    for (int spin = 0; spin < 3; ++spin) {
        anna.Await("buy");
        anna.Pass(1.5f);
        if (spin == 1)
            anna.Shoot(std::string("Wheel_") + GetParam());
        // True for SPINSANITY and SPINSANITY_CAPPED but not for SPIN_MYSTERY. After two spins the
        // uncapped one shows a fifth tier, and touching "tier0" must lead back to the lowest
        // wheel.
        if (spin == 2 && std::string_view(GetParam()).starts_with("SPINSANITY")) {
            EXPECT_EQ(anna.Sees("tier4"), std::string_view(GetParam()) == "SPINSANITY"); // the capped one is climbed
            anna.Touch("tier0");
            anna.Pass(1.5f);
            EXPECT_EQ(anna.Find<PremiumRewardWheel>()->Tier(), 0);
        }
        SpinAndCompare(anna, "buy");
        // The next round waits for "won" as well and would otherwise be content with this old
        // sign.
        anna.AwaitGone("won", 40);
    }
    anna.CloseDialogs();
    ExpectTrueCounter(anna);
}

// The kinds consist of letters and underscores, so they can serve as test names as they are.
INSTANTIATE_TEST_SUITE_P(All, WheelEvent,
                         testing::Values("SPINOMANIA", "SPINOMANIA_HALLOWEEN", "SPINOMANIA_BLACK_FRIDAY",
                                         "SPINOMANIA_CHRISTMAS", "SPINOMANIA_TREASURE_WHEELS",
                                         "SPINOMANIA_WHEELS_ON_FIRE", "SPINOMANIA_WILD_SPINS", "SPINNING_FRENZY",
                                         "SPINSANITY", "SPINSANITY_CAPPED", "SPIN_MYSTERY"),
                         [](const auto& kind) { return kind.param; });

}
