/*
 * Plays scratch cards, lucky boxes and the welcome bonus through the menu's own buttons, and
 * compares the sums on the screen with the coins the server holds. A journey sets up a Venue,
 * starts the event it needs and lets a Player arrive, mostly with 0 coins, so that the balance is
 * simply the sum of what was won. Where a claim is to fail, ClaimWithMishap runs the touches while
 * the server misbehaves, and the journey then checks that the prize is neither lost nor paid
 * twice.
 */
#include "devserver/rewards/RewardGames.h"
#include "game/features/rewards/lucky_box/LuckyBoxClaim.h"
#include "game/features/rewards/scratch_cards/ScratchCardScratcher.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

// Rubs square after square until the card tells its prize.
static std::int64_t ScratchTheCard(Player& player) {
    // Looked up anew at each use, since frames pass between the uses and a kept pointer could
    // outlive its card.
    const auto card = [&] { return player.Find<ScratchCardScratcher>(); };
    EXPECT_TRUE(player.PassUntil([&] { return card() && card()->IsScratchable(); }, 40));
    player.Back(); // a card that was begun isn't left
    int rubbed = 0;
    // Runs over a copy of the list, with a Ref to each square, so the loop doesn't depend on what
    // rubbing does to the card's own list.
    for (const Ref<ScratchableItem>& square : std::vector(card()->Squares())) {
        if (!card()->IsScratchable())
            break;
        RubOff(player, *square);
        if (++rubbed == 2)
            player.Shoot("ScratchCard_half");
    }
    player.Await("won");
    player.Pass(0.5f);
    player.Shoot("ScratchCard_won");
    const std::int64_t shown = NumberIn(player.TextOf("won"));
    // The sign must agree with the foil: a sign of 500 needs at least three squares whose Coins()
    // are 500.
    EXPECT_GE(std::ranges::count(card()->Squares(), shown, [](const auto& square) { return square->Coins(); }), 3);
    // Otherwise a caller's next card could find this sign still standing and read the old sum from
    // it.
    player.AwaitGone("won");
    return shown;
}

TEST(ScratchCards, TheFreeCardAndThePaidOnesPayWhatLiesUnderTheFoil) {
    Venue venue;
    StartEvent(venue, "SCRATCH_CARD");
    Player anna(venue, {.level = 8, .coins = 0});
    anna.Touch("ScratchCardButton");
    std::int64_t shown = 0;
    for (int tier = 0; tier < 4; ++tier) {
        anna.Await("buy");
        anna.Pass(1);
        anna.Shoot("ScratchCard_tier" + std::to_string(tier));
        anna.Touch("buy");
        shown += ScratchTheCard(anna);
        // From 0 coins, prizes of 100 and then 250 must leave 100 and then 350. Compared after
        // each card, so that one paying too much can't hide one paying too little.
        EXPECT_EQ(CoinsOf(anna.Account()), shown);
    }
    anna.Await("buy");
    anna.Pass(1);
    // Closing while another card is on offer brings a question first, which has to be left as
    // well.
    anna.Touch("ScratchCardsContainerDialog/frameClose");
    anna.Await("ScratchCardClosingPromptDialog");
    anna.Pass(1);
    anna.Shoot("ScratchCard_closingPrompt");
    anna.Leave("ScratchCardClosingPromptDialog");
    ExpectTrueCounter(anna);
}

// Both toys' journeys on this fixture run once for each of the four mishaps, each time with a new
// venue and player.
class FailingToy : public WithMishap {};
INSTANTIATE_TEST_SUITE_P(All, FailingToy, testing::ValuesIn(allMishaps), WithMishap::Name);

TEST_P(FailingToy, ACardIsKeptUnlessItWasPaid) {
    Venue venue;
    StartEvent(venue, "SCRATCH_CARD");
    Player anna(venue, {.level = 8, .coins = 0});
    const auto take = [&] {
        anna.Touch("ScratchCardButton");
        anna.Pass(2);
        anna.Touch("buy");
    };
    const auto takeAndRub = [&] {
        take();
        // Only after DropAfter does the card tell its prize while the claim is still under way.
        // With the other mishaps ScratchTheCard would wait for it in vain.
        if (IsSeen()) {
            const std::int64_t shown = ScratchTheCard(anna);
            EXPECT_EQ(CoinsOf(anna.Account()), shown);
        }
    };
    // Has to be declared after the venue, because its destructor still takes leave of it, and
    // before the claim, whose frames it must watch.
    const Lookout prize(venue, "won");
    const std::int64_t paid =
        ClaimWithMishap(venue, anna, "ScratchCardService.ClaimScratchCard", GetParam(), takeAndRub);
    EXPECT_EQ(paid > 0, ServerPaid());
    EXPECT_EQ(prize.HasSeen(), IsSeen());
    if (ServerPaid())
        take(); // the next card, not the free one that is gone
    else
        anna.Touch("ScratchCardButton");
    const std::int64_t shown = ScratchTheCard(anna);
    // An unpaid card leaves `paid` at 0, and the same card is scratched now. A paid one of 300
    // followed by a new one of 200 must give 500.
    EXPECT_EQ(CoinsOf(anna.Account()), paid + shown);
}

TEST(ScratchCards, TheFreeCardIsNotLostToAFailedRequest) {
    Venue venue;
    StartEvent(venue, "SCRATCH_CARD");
    Player anna(venue, {.level = 8, .coins = 0});
    const auto take = [&] {
        anna.Touch("ScratchCardButton");
        anna.Pass(2);
        anna.Touch("buy");
    };
    // One player can meet all three, because the first two leave the free card unclaimed.
    // DropAfter comes last, as it uses the card up.
    for (const Mishap mishap : untilPaid) {
        std::int64_t shown = 0;
        const auto takeAndRub = [&] {
            take();
            if (mishap == Mishap::DropAfter) // the log-in tells of the card
                shown = ScratchTheCard(anna);
        };
        EXPECT_EQ(ClaimWithMishap(venue, anna, "ScratchCardService.ClaimTier0Ticket", mishap, takeAndRub), shown);
    }
}

TEST(ScratchCards, TheFreeCardSaysWhenItsEventIsOver) {
    Venue venue;
    StartEvent(venue, "SCRATCH_CARD");
    Player anna(venue, {.level = 8});
    anna.Touch("ScratchCardButton");
    anna.Pass(2);
    // The event ends while the dialog is open, so "buy" can still be touched and the refusal has
    // to come after it.
    venue.Page("/debug/events/end?kind=SCRATCH_CARD");
    anna.Pass(1);
    anna.Touch("buy");
    anna.Pass(0.5f);
    EXPECT_TRUE(anna.Reads(Translator::T("EVENT_ENDED")));
    anna.Leave("ScratchCardsContainerDialog");
}

TEST(ScratchCards, OneThatWasWonElsewhereDoesNotCostTheFreeOne) {
    Venue venue;
    StartEvent(venue, "SCRATCH_CARD");
    const auto win = [](auto& account) { devserver::GiveScratchCards(account, 0, 1); };
    // The card is on the account before the player arrives, and the dialogs of the menu's opening
    // are left standing for the loop to go through.
    Player anna(venue, {.level = 8, .coins = 0, .prepare = win, .closesDialogs = false});
    std::int64_t shown = 0;
    for (const char* card : {"won", "free"}) {
        SCOPED_TRACE(card);
        ASSERT_TRUE(CloseAllUpTo(anna, "ScratchCardsContainerDialog"));
        shown += ScratchTheCard(anna);
        anna.Await("buy"); // of the next card, which costs money
        EXPECT_EQ(CoinsOf(anna.Account()), shown);
        ReopenMenu(anna);
    }
    // Set up after the second ReopenMenu, so it watches just the opening in which no card should
    // be left.
    const Lookout third(venue, "ScratchCardsContainerDialog");
    anna.CloseDialogs();
    EXPECT_FALSE(third.HasSeen());
}

TEST(LuckyBox, PaysItsBill) {
    Venue venue;
    StartEvent(venue, "LUCKY_BOX");
    Player anna(venue, {.level = 8, .coins = 0});
    anna.Touch("LuckyBoxMenuButton");
    anna.Pass(1.5f);
    anna.Shoot("LuckyBox_shuffle");
    std::int64_t shown = 0;
    for (const char* box : {"buy0", "buy1", "buy2"}) {
        anna.Await(box, 40);
        anna.Pass(0.5f);
        anna.Shoot("LuckyBox_choice");
        // Sets the switch for this box and remembers it in one go: off, on, off. It is therefore
        // off again when the journey ends. The std::string makes the comparison one of text and
        // not of pointers.
        const bool hasJackpot = DebugSwitches::Current().ForceLuckyBoxJackpot = box == std::string("buy1");
        anna.Touch(box);
        if (hasJackpot) {
            anna.Await("jackpotSign/word");
            anna.Pass(0.5f);
            anna.Shoot("LuckyBox_jackpot");
        }
        anna.Await("again", 40);
        anna.Pass(2);
        anna.Shoot("LuckyBox_bill");
        shown += NumberIn(anna.TextOf("total"));
        EXPECT_EQ(CoinsOf(anna.Account()), shown);
        anna.Touch("again");
    }
    anna.Await("buy0", 40);
    anna.Leave("LuckyBoxDialog");
    ExpectTrueCounter(anna);
}

TEST(LuckyBox, OneThatWasNeverOpenedComesWithTheMenusOpening) {
    Venue venue;
    const auto buy = [](auto& account) { devserver::GiveLuckyBoxes(account, 3, 1); };
    Player anna(venue, {.level = 8, .coins = 0, .prepare = buy, .closesDialogs = false});
    // Nothing is bought here: the box opens by itself, and its bill alone must account for the
    // balance.
    ASSERT_TRUE(CloseAllUpTo(anna, "LuckyBoxDialog"));
    anna.Await("again", 40);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), NumberIn(anna.TextOf("total")));
    anna.Touch("again"); // its event is over, and no other is offered
    anna.AwaitGone("LuckyBoxDialog");
}

TEST_P(FailingToy, ABoxThatWasBoughtIsOpenedOnce) {
    Venue venue;
    StartEvent(venue, "LUCKY_BOX");
    Player anna(venue, {.level = 8, .coins = 0});
    const auto buy = [&] {
        anna.Touch("LuckyBoxMenuButton");
        anna.Await("buy1", 40);
        anna.Touch("buy1");
        anna.Pass(8);
        // With Late the server has paid too, but the bill must not appear.
        EXPECT_EQ(anna.Sees("again"), IsSeen());
        anna.Leave("LuckyBoxDialog"); // while it is open, it tries again at every log-in
    };
    const std::int64_t paid = ClaimWithMishap(venue, anna, "LuckyBoxService.ClaimLuckyBox", GetParam(), buy);
    EXPECT_EQ(paid > 0, ServerPaid());
    anna.Touch("LuckyBoxMenuButton");
    // A paid box is used up, so the dialog offers the choice again. An unpaid one opens without a
    // new purchase and goes straight to its bill.
    anna.Await(ServerPaid() ? "buy1" : "again", 40);
    anna.Pass(2);
    EXPECT_EQ(CoinsOf(anna.Account()), ServerPaid() ? paid : NumberIn(anna.TextOf("total")));
}

TEST(LuckyBox, LeavesAnotherPurchaseOfItsPriceToTheStore) {
    Venue venue;
    StartEvent(venue, "LUCKY_BOX");
    Player anna(venue, {.level = 8, .coins = 0});
    Phone::Current().purchases.Script({"Pay later"});
    PersonalizedIapRewards coins;
    coins.Coins = 777;
    // Coins are bought under the product id that the lucky box uses at the moment. Delivery waits
    // until the box's dialog is open, where the box could mistake the purchase for its own.
    anna.Get<PersonalizedIAPHelper>().DeclareAndPurchase(coins, anna.Get<LuckyBoxManager>().CurrentProductId(),
                                                         "Journey");
    anna.Pass(1);
    anna.Touch("LuckyBoxMenuButton");
    anna.Await("buy1", 40);
    Phone::Current().purchases.Deliver();
    anna.Await("CoinsPurchasedAnimation");
    EXPECT_EQ(CoinsOf(anna.Account()), 777);
}

TEST(LuckyBox, ADearBoxIsNotSoldAtTheCheapOnesPrice) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0});
    // One box of tier 6, then twenty of tier 0, both asked for under a tier1 product. Neither may
    // be granted.
    for (const auto& [tier, count] : {std::pair(6, 1), {0, 20}}) {
        const std::int64_t before = CoinsOf(anna.Account());
        PersonalizedIapRewards wish;
        wish.LuckyBoxTierToTickets[tier] = count;
        anna.Get<PersonalizedIAPHelper>().DeclareAndPurchase(wish, "pelrando.personalized.tier1", "LuckyBox");
        anna.Pass(8);
        anna.CloseDialogs();
        EXPECT_EQ(anna.Get<LuckyBoxClaim>().GetTickets(tier), 0);
        EXPECT_EQ(CoinsOf(anna.Account()) - before, 10'000); // what the money is worth
    }
}

TEST(WelcomeBonus, EveryDayOfTheWeekPays) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        const std::int64_t before = CoinsOf(anna.Account());
        // The page sets the day and ends the connection, so the button may be touched only after
        // the new log-in.
        venue.Page("/debug/welcome?day=" + std::to_string(day));
        AwaitLogin(anna);
        anna.Touch("welcomeBonusButton");
        anna.Pass(1);
        anna.Shoot("WelcomeBonus_day" + std::to_string(day));
        anna.Tap(anna.PlaceOf("Collect") - Vec2(0, 18)); // the sign's lower part
        anna.Pass(2);
        // Not every day asks for a choice. Where one does, the bonus isn't complete until it is
        // made.
        if (anna.Sees("CollectableSelectionDialog")) {
            anna.Touch("CollectableSelectionDialog/Choice_1");
            anna.Touch("CollectableSelectionDialog/claim");
            anna.Pass(2);
        }
        if (day == 1) { // its coins fly to a counter that comes for them and leaves again
            const auto isCounted = [&] {
                // The counter is there only for a while, so its text is read only when it is seen.
                return anna.Sees("WelcomeBonusDialog/flownCoins") &&
                    NumberIn(anna.TextOf("WelcomeBonusDialog/flownCoins")) == CoinsOf(anna.Account());
            };
            EXPECT_TRUE(anna.PassUntil(isCounted));
            anna.Shoot("WelcomeBonus_counted");
            anna.AwaitGone("WelcomeBonusDialog/flownCoins");
            anna.Pass(2);
            // NumberIn joins all digits, so a text like "1h 05m" would give 105. That is no
            // duration, but above 0 it proves that time is left, while a text without digits gives
            // -1.
            EXPECT_GT(NumberIn(anna.TextOf("day2/left")), 0);
            anna.Shoot("WelcomeBonus_waiting");
        }
        anna.CloseDialogs({"WelcomeBonusDialog", "GiftboxOpeningDialog"});
        EXPECT_GT(CoinsOf(anna.Account()), before);
        ExpectTrueCounter(anna);
    }
    EXPECT_FALSE(anna.Sees("welcomeBonusButton"));
}

TEST(WelcomeBonus, ItsGiftboxOpensBeforeWhatElseTheMenuHasToShow) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    venue.Page("/debug/welcome?day=4");
    AwaitLogin(anna);
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "WelcomeBonusDialog"));
    // Queued before the bonus is closed, so that both dialogs are waiting when the menu chooses
    // the next one.
    anna.Get<StartSequence>().AddDialog("UI/WatchAdDialog");
    anna.Touch("WelcomeBonusDialog/frameClose");
    anna.Await("GiftboxOpeningDialog");
    // Runs the whole 5 when all is well: the other dialog must stay away as long as the giftbox is
    // open.
    EXPECT_FALSE(anna.PassUntil([&] { return anna.Sees("WatchAdDialog"); }, 5));
    anna.CloseDialogsUntil([&] { return anna.Sees("WatchAdDialog"); });
    anna.Await("WatchAdDialog");
}

TEST(WelcomeBonus, AFailedClaimCanBeRepeated) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    venue.Page("/debug/welcome?day=1");
    AwaitLogin(anna);
    for (const Mishap mishap : untilPaid) {
        const auto claim = [&] {
            anna.Touch("welcomeBonusButton");
            anna.Touch("today");
        };
        // Error and DropBefore must leave the button and the day's bonus in place, or the next
        // round would have nothing to touch.
        EXPECT_EQ(ClaimWithMishap(venue, anna, "WelcomeBonusService.ClaimWelcomeBonus", mishap, claim) > 0,
                  mishap == Mishap::DropAfter);
    }
}

}
