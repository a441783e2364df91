#include "game/features/events/just_gin/JustGinDialog.h"
#include "tests/play/journeys/rewards/Purse.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

static void QualifyAndCollect(const std::string& kind, const std::string& name) {
    Venue venue;
    StartEvent(venue, kind);
    Player anna(venue, {.level = 8, .coins = 5000});
    for (int wins = 0; wins < 3; ++wins) {
        anna.Touch(name + "Button");
        anna.Await(wins < 2 ? "qualification" : "ranking/own");
        anna.Pass(1);
        anna.Shoot(name + "_" + std::to_string(wins));
        anna.CloseDialogs();
        WinAMatch(anna);
        anna.CloseDialogs();
    }
    EXPECT_TRUE(anna.Sees(name + "Button/badge"));

    venue.Page("/debug/events/end?kind=" + kind);
    AwaitLogin(anna);
    const std::int64_t before = CoinsOf(anna.Account());
    ReopenMenu(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, name + "RewardsDialog"));
    const std::int64_t shown = NumberIn(anna.TextOf(name + "RewardsDialog/coins"));
    anna.Touch(name + "RewardsDialog/claim");
    anna.AwaitGone(name + "RewardsDialog");
    EXPECT_EQ(CoinsOf(anna.Account()) - before, shown);
    EXPECT_FALSE(anna.Sees(name + "Button"));
}

TEST(Contests, TwoWinsQualifyForTheBrawlAndItsEndPays) {
    QualifyAndCollect("BOARD_BRAWL", "BoardBrawl");
}

TEST(Contests, PeaceAndRollGoesTheSameWay) {
    QualifyAndCollect("PEACE_AND_ROLL", "PeaceAndRoll");
}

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
        const std::int64_t promised = NumberIn(anna.TextOf(std::string(rung) + "/coins"));
        anna.Touch("HotBoardInfoDialog/play");
        AwaitDeal(anna);
        Win(anna);
        anna.Await("HotBoardPanel");
        anna.Pass(1);
        anna.Shoot("Notice_hotBoard");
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
    anna.Await("two/best");
    EXPECT_FALSE(anna.Sees("HotBoardInfoDialog/current"));
    anna.CloseDialogs();
    ExpectTrueCounter(anna);
}

TEST(JustGin, IsPlayedWithoutKnocking) {
    Venue venue;
    StartEvent(venue, "JUST_GIN_GAME");
    Player anna(venue, {.level = 8, .coins = 5000});
    anna.Touch("JustGinButton");
    anna.Touch("JustGinStartMatchmakingButton", 0);
    AwaitDeal(anna);
    EXPECT_TRUE(anna.Get<IJustGinMode>().IsPlayingJustGinGameNow());
    anna.Shoot("Table_justGin");
    PlayToTheEnd(anna);
    LeaveTable(anna);
    anna.CloseDialogs();
    ExpectTrueCounter(anna);
}

TEST(JustGin, ItsOffersFollowEachOther) {
    Venue venue;
    StartEvent(venue, "JUST_GIN_GAME");
    Player anna(venue, {.level = 8, .coins = 5000});
    WinAMatch(anna); // which fills the piggy bank
    anna.CloseDialogs();
    anna.Touch("JustGinButton");
    anna.Touch("breakPiggy");
    const std::int64_t expected = CoinsOf(anna.Account()) + NumberIn(anna.TextOf("JustGinEventPiggyDialog/coins"));
    anna.Touch("JustGinEventPiggyDialog/buy");
    anna.Pass(8);
    EXPECT_EQ(CoinsOf(anna.Account()), expected);
    for (const char* offer : {"buyGiftboxes", "buyCharges"}) {
        anna.CloseDialogs();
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
