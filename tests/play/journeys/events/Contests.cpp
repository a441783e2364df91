/*
 * Plays timed events from their start to their payout and compares what the dialogs promise with
 * what the account and the client's state hold afterwards. The tests set up a Venue, start the
 * event and only then create the Player, so the event is already running when the player arrives.
 * From there the player works through the menu, wins or loses matches, and in some tests sees the
 * event ended through a debug page. The FailingContest cases repeat claims under a given mishap
 * and take their expectations from ServerPaid() and IsSeen().
 */
#include "devserver/tables/Tables.h"
#include "game/cards/CardStringParser.h"
#include "game/features/events/just_gin/JustGinDialog.h"
#include "game/features/lobby/hot_board/HotBoard.h"
#include "game/table/game/JustGinHelper.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

// Wins three matches, ends the event and claims the prize. The kind is the key used on the debug
// page, while the name is the prefix of the buttons and dialogs on screen, so the two must belong
// to the same event.
static void QualifyAndCollect(const std::string& kind, const std::string& name, bool joinFails) {
    Venue venue;
    StartEvent(venue, kind);
    Player anna(venue, {.level = 8, .coins = 5000});
    if (joinFails) {
        anna.Tolerate("JoinLeaderboardEvent");
        venue.Faults().calls["LeaderboardGameEventService.JoinLeaderboardEvent"] = Mishap::Error;
    }
    for (int wins = 0; wins < 3; ++wins) {
        // Two wins are in by now, yet the failed join has left the button without its badge. The
        // fault must be cleared before the new login, or the join made up for there would fail as
        // well and the ranking awaited below would not come.
        if (joinFails && wins == 2) {
            EXPECT_FALSE(anna.Sees(name + "Button/badge"));
            venue.Faults().calls.clear();
            LogInAgain(anna);
        }
        anna.Touch(name + "Button");
        // Passes 0 and 1 still find the qualification view; pass 2, after two wins, must find the
        // player's own place in the ranking.
        anna.Await(wins < 2 ? "qualification" : "ranking/own");
        anna.Pass(1);
        anna.Shoot(name + "_" + std::to_string(wins));
        anna.Leave(name + "MenuDialog");
        WinAMatch(anna);
        anna.CloseDialogs();
    }
    EXPECT_TRUE(anna.Sees(name + "Button/badge"));

    venue.Page("/debug/events/end?kind=" + kind);
    AwaitLogin(anna);
    // The balance is read only now, after the three matches, so that the difference taken at the
    // end holds the prize alone.
    const std::int64_t before = CoinsOf(anna.Account());
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, name + "RewardsDialog"));
    // The amount has to be read while the dialog is open, for claiming closes it.
    const std::int64_t shown = NumberIn(anna.TextOf(name + "RewardsDialog/coins"));
    anna.Touch(name + "RewardsDialog/claim");
    anna.AwaitGone(name + "RewardsDialog");
    EXPECT_EQ(CoinsOf(anna.Account()) - before, shown);
    EXPECT_FALSE(anna.Sees(name + "Button"));
}

TEST(Contests, TwoWinsQualifyForTheBrawlAndItsEndPays) {
    QualifyAndCollect("BOARD_BRAWL", "BoardBrawl", false);
}

TEST(Contests, AFailedJoinOfPeaceAndRollIsMadeUpForAtTheNextLogin) {
    QualifyAndCollect("PEACE_AND_ROLL", "PeaceAndRoll", true);
}

// Adds nothing to WithMishap but a suite name of its own, under which the TEST_P cases here run
// once for each entry of allMishaps.
class FailingContest : public WithMishap {};
INSTANTIATE_TEST_SUITE_P(All, FailingContest, testing::ValuesIn(allMishaps), WithMishap::Name);

// Two wins qualify for a prize whose claim then meets the mishap. If the server paid, the offer
// must not return; if it didn't, the offer must come back and a second claim must pay.
TEST_P(FailingContest, TheBrawlsPrizeIsOfferedUntilItIsPaid) {
    Venue venue;
    StartEvent(venue, "BOARD_BRAWL");
    Player anna(venue, {.level = 8, .coins = 5000});
    for (int wins = 0; wins < 2; ++wins) {
        WinAMatch(anna);
        anna.CloseDialogs();
    }
    venue.Page("/debug/events/end?kind=BOARD_BRAWL");
    AwaitLogin(anna);
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "BoardBrawlRewardsDialog"));
    // This is the final balance, not a difference: with 6000 coins and a prize of 500 it is 6500.
    // It is fixed before the first claim, so a prize paid twice or not at all would miss it.
    const std::int64_t due = CoinsOf(anna.Account()) + NumberIn(anna.TextOf("BoardBrawlRewardsDialog/coins"));
    const auto claim = [&] { anna.Touch("BoardBrawlRewardsDialog/claim"); };
    EXPECT_EQ(ClaimWithMishap(venue, anna, "PersistentNotificationsService.RemoveNotification", GetParam(), claim) > 0,
              ServerPaid());
    ReopenMenu(anna);
    if (ServerPaid()) {
        // The lookout stands before the dialogs are closed, so that an offer coming up in between
        // is noticed too.
        const Lookout offer(venue, "BoardBrawlRewardsDialog");
        anna.CloseDialogs();
        EXPECT_FALSE(offer.HasSeen());
        return;
    }
    ASSERT_TRUE(CloseAllUpTo(anna, "BoardBrawlRewardsDialog"));
    claim();
    anna.AwaitGone("BoardBrawlRewardsDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), due);
}

// Goes from the menu to a dealt hand. It returns only after the deal, so callers can play the
// outcome at once; the hot board event must be running.
static void SitDownAtHotBoard(Player& player) {
    GoToRoom(player, "HotBoardOverlay");
    player.Touch("HotBoardOverlay");
    player.Touch("HotBoardInfoDialog/play");
    AwaitDeal(player);
}

// Reads the run of wins from the client's storage, not from the server. HotBoardState is followed
// without a check, so it must be filled by then.
static int HotRunOf(Player& player) {
    return player.Get<HotBoardRepStorage>().HotBoardState->SelfCurrentWins;
}

TEST_P(FailingContest, AHotWinIsCelebratedWhereItsOutcomeIsKnown) {
    Venue venue;
    StartEvent(venue, "HOT_BOARD");
    Player anna(venue, {.level = 12, .coins = 50'000});
    SitDownAtHotBoard(anna);
    const Lookout notice(venue, "HotBoardPanel");
    // Winning and leaving both happen inside the callback, so that the claim sent on the way falls
    // under the mishap. The time passed at the table gives the notice a chance to appear before
    // the player leaves.
    ClaimWithMishap(venue, anna, "HotBoardService.ClaimWin", GetParam(), [&] {
        Win(anna);
        anna.Pass(5);
        LeaveTable(anna);
    });
    EXPECT_EQ(notice.HasSeen(), IsSeen());
    // The bool compares as a number: a first win that the server counted makes a run of 1, any
    // other leaves it at 0.
    EXPECT_EQ(HotRunOf(anna), ServerPaid());
}

// Plays win, loss, win, with the mishap striking the reset that follows the loss. The run must end
// at 1; had the loss been forgotten, the second win would make it 2.
TEST_P(FailingContest, ALostGameEndsTheHotRunAllTheSame) {
    Venue venue;
    StartEvent(venue, "HOT_BOARD");
    Player anna(venue, {.level = 12, .coins = 50'000});
    const auto play = [&](void (*outcome)(Player&)) {
        SitDownAtHotBoard(anna);
        outcome(anna);
        anna.Pass(3);
        LeaveTable(anna);
        anna.CloseDialogs();
    };
    play(Win);
    ClaimWithMishap(venue, anna, "HotBoardService.ResetWinCount", GetParam(), [&] { play(Lose); });
    play(Win);
    EXPECT_EQ(HotRunOf(anna), 1);
}

TEST(HotBoard, ItsPointFliesToTheSeasonPass) {
    Venue venue;
    StartEvent(venue, "HOT_BOARD");
    StartEvent(venue, "BATTLE_PASS&days=20");
    Player anna(venue, {.level = 12, .coins = 50'000});
    SitDownAtHotBoard(anna);
    Win(anna);
    anna.Await("HotBoardPanel/point");
    anna.Pass(0.5f);
    anna.Shoot("Notice_hotPoint");
    // Together with the half second before the picture, 0.8 seconds have passed since the point
    // appeared. By then its centre must lie within the season pass panel, so a change to the
    // flight's timing has to be matched here.
    anna.Pass(0.3f);
    const Ref<SceneObject> point = sight::FindAll("HotBoardPanel/point").at(0);
    EXPECT_TRUE(sight::OnScreen(*sight::FindAll("PassPointsPanel").at(0)).Contains(sight::OnScreen(*point).Center()));
}

// Climbs two rungs, then loses. The loop expects the info dialog to be open at its start: the
// touch above opens it for the first pass, and CloseAllUpTo leaves it open for the next.
TEST(HotBoard, PaysMoreForEveryWinInARowUntilOneIsLost) {
    Venue venue;
    StartEvent(venue, "HOT_BOARD");
    Player anna(venue, {.level = 12, .coins = 50'000});
    GoToRoom(anna, "HotBoardOverlay");
    anna.Shoot("Menu_hotBoard");
    anna.Touch("HotBoardOverlay");
    for (const char* rung : {"one", "two"}) {
        anna.Await("HotBoardInfoDialog");
        anna.Pass(3);
        // The promise is read before playing, because the notice at the table has to show the same
        // amount after the win.
        const std::int64_t promised = NumberIn(anna.TextOf(std::string(rung) + "/coins"));
        anna.Touch("HotBoardInfoDialog/play");
        AwaitDeal(anna);
        Win(anna);
        anna.Await("HotBoardPanel");
        anna.Pass(1);
        anna.Shoot("Notice_hotBoard");
        EXPECT_EQ(NumberIn(anna.TextOf("HotBoardPanel/run")), HotRunOf(anna));
        EXPECT_EQ(NumberIn(anna.TextOf("HotBoardPanel/coins")), promised);
        LeaveTable(anna);
        ASSERT_TRUE(CloseAllUpTo(anna, "HotBoardInfoDialog"));
        anna.Await(std::string(rung) + "/current");
    }
    anna.Pass(3);
    anna.Shoot("HotBoard_twoWins");
    anna.Touch("HotBoardInfoDialog/play");
    AwaitDeal(anna);
    Lose(anna);
    LeaveTable(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "HotBoardInfoDialog"));
    // The loss ends the current run but not the record: rung two stays marked as the best, while
    // no rung is marked as current.
    anna.Await("two/best");
    EXPECT_FALSE(anna.Sees("HotBoardInfoDialog/current"));
    anna.Leave("HotBoardInfoDialog");
    ExpectTrueCounter(anna);
}

TEST(HotBoard, TakesNoStakeOnceItIsOver) {
    Venue venue;
    StartEvent(venue, "HOT_BOARD");
    Player anna(venue, {.level = 12, .coins = 50'000});
    GoToRoom(anna, "HotBoardOverlay");
    anna.Touch("HotBoardOverlay");
    // The dialog must be open before the event ends, so that its play button outlives the event
    // and can still be touched.
    anna.Await("HotBoardInfoDialog/play");
    venue.Page("/debug/events/end?kind=HOT_BOARD");
    anna.Pass(1);
    const Lookout search(venue, "MatchMakingDialog");
    anna.Touch("HotBoardInfoDialog/play");
    anna.AwaitGone("HotBoardInfoDialog");
    EXPECT_TRUE(anna.Reads(Translator::T("EVENT_ENDED")));
    // Some time passes after the refusal, so that a search starting late would still be caught by
    // the lookout.
    anna.Pass(2);
    EXPECT_FALSE(search.HasSeen());
}

TEST(JustGin, IsPlayedWithoutKnocking) {
    Venue venue;
    StartEvent(venue, "JUST_GIN_GAME");
    Player anna(venue, {.level = 8, .coins = 5000});
    anna.Touch("JustGinButton");
    anna.Touch("JustGinStartMatchmakingButton", 0);
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()) != nullptr; }, 90));
    // The hand has to be prepared before the round is dealt, which is why the table is fetched as
    // soon as the server has one and AwaitDeal follows later.
    devserver::Table& table = *devserver::TableOf(anna.Account());
    const int seat = table.GetSetup().seats[0].userId == anna.Account().Id() ? 0 : 1;
    // Two points of deadwood: in any other room a knock.
    const_cast<rummy::MatchRules&>(table.GetMatch().Rules()).preparedHands[seat] =
        CardStringParser::ParseClientCards("1s 2s 3s 7d 7h 7c 10h 11h 12h 2d", 0);
    // Set up before the deal, so that it covers the whole match until it is asked after
    // PlayToTheEnd.
    const Lookout knockButton(venue, "knockFace");
    AwaitDeal(anna);

    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    // This is a copy of the running round, so the draw and the refused knock below leave the match
    // itself as it was.
    rummy::Round trial = *table.GetMatch().CurrentRound();
    const CardList hand = trial.Hand(seat);
    const Card drawn = trial.Draw(seat, trial.CanTakeDiscard() ? rummy::Pile::Discard : rummy::Pile::Stock);
    std::vector<std::vector<int>> melds(3);
    // Relies on the prepared order of the hand: cards 0 to 2, 3 to 5 and 6 to 8 form the three
    // melds, and card 9, the two of diamonds, is left as deadwood. The drawn card is the one
    // discarded, so it adds no points.
    for (int i = 0; i < 9; ++i)
        melds[i / 3].push_back(hand[i].Uid);
    EXPECT_THAT([&] { trial.Knock(seat, drawn.Uid, melds, {hand[9].Uid}); },
                testing::ThrowsMessage<rummy::WrongMove>(testing::HasSubstr("too much deadwood to knock: 2")));

    EXPECT_TRUE(anna.Get<JustGinHelper>().IsPlayingJustGinGameNow());
    anna.Shoot("Table_justGin");
    PlayToTheEnd(anna);
    EXPECT_FALSE(knockButton.HasSeen());
    LeaveTable(anna);
    anna.CloseDialogs();
    ExpectTrueCounter(anna);
}

// Buys the offers in turn: the piggy bank first, then gift boxes, then charges. Once all three are
// taken, the dialog shows the rule instead.
TEST(JustGin, ItsOffersFollowEachOther) {
    Venue venue;
    StartEvent(venue, "JUST_GIN_GAME");
    Player anna(venue, {.level = 8, .coins = 5000});
    WinAMatch(anna); // which fills the piggy bank
    anna.CloseDialogs();
    anna.Touch("JustGinButton");
    anna.Touch("breakPiggy");
    // Worked out before buying, since the purchase changes the balance and closes the dialog that
    // names the amount.
    const std::int64_t expected = CoinsOf(anna.Account()) + NumberIn(anna.TextOf("JustGinEventPiggyDialog/coins"));
    anna.Touch("JustGinEventPiggyDialog/buy");
    anna.AwaitGone("JustGinEventPiggyDialog");
    anna.Await("PiggyBankBreakingDialog");
    anna.Pass(8);
    EXPECT_EQ(CoinsOf(anna.Account()), expected);
    for (const char* offer : {"buyGiftboxes", "buyCharges"}) {
        anna.CloseDialogs({"JustGinDialogDialog"});
        anna.Touch("JustGinButton");
        anna.Await(offer);
        anna.Pass(1);
        anna.Shoot(std::string("JustGin_") + offer);
        anna.Touch(offer);
        anna.Pass(8);
    }
    anna.CloseDialogs();
    anna.Touch("JustGinButton");
    anna.Await("JustGinDialog/rule");
}

}
