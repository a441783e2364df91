/*
 * Lets a player fulfil, claim, swap and refill quests and compares the game's QuestManager with
 * the account at the server. The tests put quests straight into the account, so that a slot is
 * done, or lacks a known number of steps, before the dialog opens. Faults make calls fail, lose
 * their answers or answer late; the sums of coins and charges then show that nothing is paid twice
 * or lost.
 */
#include "devserver/collections/Charges.h"
#include "devserver/services/QuestsService.h"
#include "devserver/tables/Tables.h"
#include "game/features/quests/QuestManager.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/player/inventory/ChargesManager.h"
#include "tests/play/player/Errands.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

using devserver::GiveQuest;

// Counts at the server, so a sum shows what was paid and not what the screen expects.
static std::int64_t CoinsOf(Player& player) {
    return player.Account().rep.Coins;
}

// The first slot is done and worth 600 coins.
static Arrival WithACompletedQuest(int weeklyPoints = 0) {
    // The handler runs after this function has returned, so it takes weeklyPoints by value.
    return {.level = 12, .coins = 1'000, .prepare = [=](devserver::Player& account) {
                GiveQuest(account, 1, QuestType::PLAY_GAMES, 3, 3);
                devserver::SetWeeklyQuestPoints(account, weeklyPoints);
            }};
}

// The slot's button opens a choice; the second button takes the 600 coins, or 1,200 with
// ClaimDoubleButton.
static void ClaimFirst(Player& player, const char* button = "ClaimNormalButton") {
    player.Touch("Slot1/ClaimButton");
    player.Touch(button);
}

TEST(Quests, APlayedMatchAdvancesThemAndOneIsClaimed) {
    devserver::Options options = Venue::Quiet();
    options.targetPoints = 1; // the first round that scores
    Venue venue(options);
    // One match fulfils slot 1, a win advances slot 2 without finishing it, and slot 3 waits for
    // an arena game, which this is not.
    Player anna(venue, {.level = 12, .coins = 1'000, .prepare = [](devserver::Player& account) {
                            GiveQuest(account, 1, QuestType::PLAY_GAMES, 1);
                            GiveQuest(account, 2, QuestType::WIN_GAMES, 3);
                            GiveQuest(account, 3, QuestType::PLAY_ARENA_GAME, 2);
                        }});
    SitDown(anna);
    anna.Back();
    anna.Pass(1);
    EXPECT_TRUE(anna.Reads(QuestDescription::Get(QuestType::WIN_GAMES)));
    anna.Shoot("PauseMenu_challenges");
    anna.Back();
    PlayToTheEnd(anna);
    // Either side may win, so the expected progress of slot 2 is taken from the result: 1 or 0.
    const int wins = venue.Server().Get<devserver::Tables>().finished.back().Winner() == &anna.Account();
    LeaveTable(anna);
    anna.CloseDialogs();
    anna.Await("ClaimTip");
    anna.Shoot("MainMenu_challenge_done");

    QuestManager& quests = anna.Get<QuestManager>();
    EXPECT_EQ(quests.GetQuest(2)->ProgressCurrent, wins);
    EXPECT_EQ(quests.GetQuest(3)->ProgressCurrent, 0);
    const std::int64_t before = CoinsOf(anna);
    anna.Touch("QuestsButton");
    ClaimFirst(anna);
    anna.Await("Slot1/RefillButton");
    anna.Pass(1);
    anna.Shoot("QuestsDialog_claimed");
    EXPECT_EQ(CoinsOf(anna), before + 600);

    venue.Page("/debug/quests/end-day");
    anna.AwaitGone("Slot1/RefillButton");
    EXPECT_EQ(quests.GetQuest(2)->ProgressCurrent, wins); // as the server has it
}

TEST(Quests, AnAdvertDoublesTheRewardAndTheWeekPaysItsOwn) {
    Venue venue;
    Player anna(venue, WithACompletedQuest(3));
    anna.Touch("QuestsButton");
    ClaimFirst(anna, "ClaimDoubleButton");
    // The advert has to run first, hence the longer wait.
    anna.Await("WeeklyClaimButton", 60);
    anna.Pass(3);
    anna.Shoot("QuestsDialog_weekly_reward");
    anna.Touch("WeeklyClaimButton");
    anna.Pass(4);
    EXPECT_EQ(CoinsOf(anna), 1'000 + 1'200 + 2'000);
    anna.Leave("QuestsDialog");
    EXPECT_TRUE(anna.Reads(CoinFormats::ComaSeparated(4'200))) << anna.TextOf("coins");

    // The week's last reward is a box; it opens even for a player who leaves without taking it.
    for (const bool byBackKey : {false, true}) {
        GiveQuest(anna.Account(), 1, QuestType::PLAY_GAMES, 3, 3);
        // One claim from 19 points makes the last reward due. Both ways out, the frame's button
        // and the back key, have to open the box.
        devserver::SetWeeklyQuestPoints(anna.Account(), 19);
        anna.Touch("QuestsButton");
        ClaimFirst(anna);
        anna.Await("WeeklyClaimButton");
        anna.Pass(3);
        EXPECT_EQ(anna.ForemostDialog(), "QuestsDialog");
        anna.Shoot("QuestsDialog_weekly_box");
        if (byBackKey)
            anna.Back();
        else
            anna.Touch("QuestsDialog/frameClose");
        anna.Await("GiftboxOpeningDialog");
        anna.AwaitGone("QuestsDialog");
        anna.CloseDialogs({"GiftboxOpeningDialog", "GiftboxSellOfferV2Dialog", "GiftboxExtraRewardsDialog"});
    }
}

TEST(Quests, SwapsAndRefillsCostChargesOnlyWhenTheServerAgrees) {
    Venue venue;
    Player anna(venue, WithACompletedQuest());
    devserver::GiveCharges(anna.Account(), 100);
    anna.Tolerate();
    const int charges = devserver::ChargesOf(anna.Account());
    // Gives the server four seconds to answer before counting, so a price taken early and given
    // back does not show.
    const auto spent = [&] {
        anna.Pass(4);
        return charges - anna.Get<ChargesManager>().TotalCharges();
    };
    QuestManager& quests = anna.Get<QuestManager>();
    anna.Touch("QuestsButton");

    const QuestType first = quests.GetQuest(2)->QuestType;
    anna.Touch("Slot2/RenewButton");
    EXPECT_EQ(spent(), 0);
    EXPECT_NE(quests.GetQuest(2)->QuestType, first);
    anna.Shoot("QuestsDialog_swap_price");
    // Taken once, because the second tap must fall on the same spot even if the button has changed
    // or gone.
    const Vec2 place = anna.PlaceOf("Slot2/RenewButton");
    for (int half = 0; half < 2; ++half, anna.Pass(0.45f)) // a slow double click pays once
        anna.Tap(place);
    EXPECT_EQ(spent(), 5);

    ClaimFirst(anna);
    // The claimed slot is empty and offers a refill. A refused one leaves the sum at 5; the one
    // that succeeds adds 20, which makes 25.
    venue.Faults().calls["QuestsService.RenewSlot"] = devserver::Faults::Mishap::Error;
    anna.Touch("Slot1/RefillButton");
    EXPECT_EQ(spent(), 5);
    venue.Faults().calls.clear();
    anna.Touch("Slot1/RefillButton");
    EXPECT_EQ(spent(), 25);
    EXPECT_TRUE(quests.GetQuest(1));
    EXPECT_TRUE(anna.PassUntil([&] { return devserver::ChargesOf(anna.Account()) == charges - 25; }));
}

TEST(Quests, ANewDayIsToldToWhoOpensTheDialogAtOnce) {
    Venue venue;
    Player anna(venue, WithACompletedQuest());
    venue.SkipTime(SecondsToMidnight() - 60);
    AwaitLogin(anna);
    anna.CloseDialogs();
    anna.Touch("QuestsButton");
    ClaimFirst(anna);
    anna.Await("Slot1/RefillButton");
    anna.Leave("QuestsDialog");
    // The seconds fall from 60 and jump to a whole day's at midnight, so more than 60 means that
    // the new day has begun.
    anna.PassUntil([] { return SecondsToMidnight() > 60; }, 90);
    anna.Touch("QuestsButton");
    anna.AwaitGone("Slot1/RefillButton");
}

TEST(Quests, AFailedClaimAndAFailedStepAreNotLost) {
    Venue venue;
    Player anna(venue, WithACompletedQuest());
    anna.Tolerate();
    GiveQuest(anna.Account(), 2, QuestType::GIN, 2);
    anna.Touch("QuestsButton");
    venue.Faults().calls["QuestsService.ClaimQuest"] = devserver::Faults::Mishap::Error;
    venue.Faults().calls["QuestsService.SetSlotProgress"] = devserver::Faults::Mishap::Error;
    ClaimFirst(anna);
    anna.Get<QuestManager>().HandleQuestEvent(QuestType::GIN);
    anna.Pass(5);
    EXPECT_EQ(CoinsOf(anna), 1'000);

    // Nobody touches anything from here: the failed claim is sent again by itself and pays its
    // 600.
    venue.Faults().calls.clear();
    anna.Pass(4);
    EXPECT_EQ(CoinsOf(anna), 1'600);
    // The new day brings the server's count, so 1 shows that the failed step has arrived too.
    venue.Page("/debug/quests/end-day");
    anna.Pass(2);
    QuestManager& quests = anna.Get<QuestManager>();
    EXPECT_EQ(quests.GetQuest(2)->ProgressCurrent, 1);

    // What has reached the server counts once, though its answer is lost.
    GiveQuest(anna.Account(), 1, QuestType::PLAY_GAMES, 3, 3);
    GiveQuest(anna.Account(), 3, QuestType::OVER_35, 1);
    int announced = 0;
    const Subscription counting = quests.OnQuestComplete.Watch([&] { ++announced; });
    anna.Pass(1);
    // DropAfter lets the server do the work and loses the answer, so the game cannot tell it from
    // a failure. The step must neither count twice nor be announced twice.
    venue.Faults().calls = {{"QuestsService.SetSlotProgress", devserver::Faults::Mishap::DropAfter}};
    quests.HandleQuestEvent(QuestType::OVER_35);
    anna.Pass(0.5f);
    venue.Faults().calls.clear();
    anna.Pass(5);
    EXPECT_EQ(quests.GetQuest(3)->ProgressCurrent, 1);
    EXPECT_EQ(announced, 1);

    // Nobody has to wait for a late server.
    venue.Faults().answerDelay = 600;
    // The answer would take 600 seconds, yet both dialogs must close within two. The account has
    // been paid meanwhile: 1,600 + 600 = 2,200.
    ClaimFirst(anna);
    for (const std::string dialog : {"QuestBonusChoiceDialog", "QuestsDialog"}) {
        anna.Touch(dialog + "/frameClose");
        anna.AwaitGone(dialog, 2);
    }
    anna.Touch("QuestsButton");
    anna.Pass(1);
    anna.Shoot("QuestsDialog_late");
    anna.Back();
    anna.AwaitGone("QuestsDialog", 2);
    EXPECT_EQ(CoinsOf(anna), 2'200);
}

}
