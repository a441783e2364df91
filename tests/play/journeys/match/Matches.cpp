#include "tests/play/player/Matches.h"

#include "devserver/services/FriendsService.h"
#include "devserver/tables/Tables.h"

namespace kivo::play {

TEST(Matches, OneIsPlayedFromTheMenuToTheMenu) {
    devserver::Options options = Venue::Quiet();
    options.targetPoints = 30;
    Venue venue(options);
    Player anna(venue, {.level = 3, .coins = 1'000});
    anna.Touch("HowToPlayButton");
    anna.Await("HowToPlayDialog");
    anna.CloseDialogs();
    anna.Touch(firstRoom);
    anna.Await("MatchMakingDialog");
    anna.Pass(2);
    anna.Shoot("MatchMakingDialog_searching");
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }, 60));
    const std::int64_t stake = devserver::TableOf(anna.Account())->GetSetup().bet;
    EXPECT_EQ(anna.Account().rep.Coins, 1'000 - stake);
    anna.Pass(1.2f);
    anna.Shoot("MatchMakingDialog_found");
    AwaitDeal(anna);
    PlayTurn(anna);
    anna.Shoot("Game_playing");
    PlayToTheEnd(anna);
    anna.Pass(6);
    anna.Shoot("GameEndRematchDialog_played");

    const devserver::MatchReport report = venue.Server().Get<devserver::Tables>().finished.back();
    EXPECT_FALSE(report.wasResigned);
    const bool won = report.request.players[report.winner] == &anna.Account();
    EXPECT_EQ(anna.Account().rep.Coins, 1'000 + (won ? stake : -stake));
    LeaveTable(anna);
}

TEST(Matches, WonLostAndGivenUp) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000});
    SitDown(anna);
    Win(anna);
    for (int moment = 0; moment < 4; ++moment) {
        anna.Pass(1.5f);
        anna.Shoot("GameEndRematchDialog_won" + std::to_string(moment));
    }
    for (const char* face : {"players/me/Profile", "players/them"}) {
        anna.Touch(face);
        anna.Await("UserProfileDialog");
        anna.Pass(1);
        anna.Back();
        anna.AwaitGone("UserProfileDialog");
    }
    anna.Touch("newOpponent"); // by way of the menu
    anna.AwaitScene("MainMenu");
    Lose(anna);
    anna.Pass(4);
    anna.Shoot("GameEndRematchDialog_lost");
    LeaveTable(anna);
    anna.CloseDialogs();

    SitDown(anna);
    PlayTurn(anna);
    venue.Faults().answerDelay = 3;
    Resign(anna);
    anna.Await("LoadingDialog");
    anna.Back();
    anna.Pass(1);
    EXPECT_TRUE(anna.Sees("LoadingDialog")) << "a hasty key changes nothing";
    anna.AwaitGone("LoadingDialog");
    venue.Faults().answerDelay = 0;
    LeaveTable(anna);
    EXPECT_TRUE(venue.Server().Get<devserver::Tables>().finished.back().wasResigned);
    EXPECT_EQ(venue.Server().Get<devserver::Tables>().finished.size(), 3u);
}

TEST(Matches, OneBringsALevelAndItsOpponentIsRemembered) {
    Venue venue;
    const auto almostThere = [](devserver::Player& account) {
        account.xp.CurrentXP = account.xp.XPNeededToLevelUp - 1;
    };
    Player anna(venue, {.level = 8, .coins = 1'000, .prepare = almostThere});
    const std::vector<devserver::Player*> residents = venue.Server().Residents();
    const auto isAway = [](const devserver::Player* resident) { return !devserver::IsOnline(*resident); };
    devserver::MakeFriends(anna.Account(), **std::ranges::find_if(residents, isAway));
    anna.CloseDialogs();
    SitDown(anna);
    Win(anna);
    for (int moment = 0; moment < 3; ++moment) {
        anna.Pass(1.5f);
        anna.Shoot("GameEndRematchDialog_level" + std::to_string(moment));
    }
    EXPECT_EQ(anna.TextOf("GameEndLevelUp/level"), "9");
    LeaveTable(anna);
    anna.CloseDialogs();

    GoToRoom(anna, "PlayWithFriendsButton");
    anna.Touch("PlayWithFriendsButton");
    anna.Pass(1.5f);
    anna.Shoot("PlayWithFriendsDialog_recent");
    anna.Touch("PlayWithFriendsDialog/offline");
    anna.Await("InGameWarning");
    anna.Pass(0.5f);
    anna.Shoot("InGameWarning");
    anna.Touch("RecentOpponent");
    anna.Await("UserProfileDialog");
}

}
