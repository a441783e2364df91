// The server fails, is late or is away: the player is told, gets back to the menu, and has lost nothing.
#include "devserver/tables/Tables.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

using Mishap = devserver::Faults::Mishap;

static void ExpectQuietMenu(Player& anna, std::int64_t coins) {
    EXPECT_TRUE(anna.PassUntil([&] { return anna.ForemostDialog().empty() && anna.CanTouch(firstRoom); }, 90))
        << sight::Describe();
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.Coins == coins; }, 90)) << +anna.Account().rep.Coins;
    EXPECT_FALSE(devserver::TableOf(anna.Account()));
}

TEST(Trouble, ASearchThatFailsEnds) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    const std::pair<const char*, Mishap> mishaps[] = {{"MatchmakingService.StartMatchmakingBet", Mishap::Error},
                                                      {"MatchmakingService.StartMatchmakingBet", Mishap::DropBefore},
                                                      {"MatchmakingService.StartMatchmakingBet", Mishap::DropAfter},
                                                      {"JoinService.JoinGame", Mishap::Error},
                                                      {"JoinService.JoinGame", Mishap::DropBefore}};
    for (const auto& [call, mishap] : mishaps) {
        SCOPED_TRACE(call + std::to_string(static_cast<int>(mishap)));
        venue.Faults().calls = {{call, mishap}};
        GoToRoom(anna, firstRoom);
        anna.Touch(firstRoom);
        anna.Await("MatchMakingDialog");
        anna.AwaitGone("MatchMakingDialog", 60);
        venue.Faults().calls.clear();
        anna.Pass(10);
        anna.CloseDialogs();
        GoToRoom(anna, firstRoom);
        ExpectQuietMenu(anna, 1'000);
    }
}

TEST(Trouble, ASearchIsCancelledHoweverLateTheServerIs) {
    devserver::Options options = Venue::Quiet();
    options.computerAfter = -1;
    Venue venue(options);
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    GoToRoom(anna, firstRoom);
    for (const double delay : {0.0, 3.0}) {
        venue.Faults().answerDelay = delay;
        anna.Touch(firstRoom);
        anna.Pass(2);
        anna.Touch("MatchMakingDialog/cancel");
        ExpectQuietMenu(anna, 1'000);
    }
    venue.Faults().answerDelay = 0;
    anna.Touch(firstRoom);
    anna.Pass(3);
    venue.StopServer();
    anna.AwaitGone("MatchMakingDialog", 60);
}

TEST(Trouble, PrivateGamesCanBeLeft) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    GoToRoom(anna, "CustomGameButton");
    anna.Touch("CustomGameButton");
    anna.Touch("create/button");
    anna.Touch("bet", 0);
    anna.Await("created");
    venue.Faults().errorShare = 1;
    anna.CloseDialogs();
    anna.Touch("PlayWithFriendsButton");
    anna.Pass(2);
    anna.CloseDialogs();
    EXPECT_EQ(anna.ForemostDialog(), "");
}

TEST(Trouble, ATableThatStaysAwayCanBeGivenUp) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    SitDown(anna);
    venue.StopServer();
    anna.Await("GameReconnectDialog", 60);
    anna.Pass(2);
    anna.Touch("GameReconnectDialog/resign");
    anna.AwaitScene("Authentication");
}

}
