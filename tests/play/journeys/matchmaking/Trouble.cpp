// The server fails, is late or is away: the player is told, gets back to the menu, and has lost nothing.
#include "devserver/friends/FriendsService.h"
#include "devserver/tables/Tables.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

using Mishap = devserver::Faults::Mishap;

// Waits instead of reading once, so coins that come back late still count. First no dialog may be
// left and the first room's button must take a touch, then the server's balance must reach the
// given amount. The check for a table comes last, when both have settled.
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
    // Each pair names a call and what happens to it, and makes one round of the loop. All rounds
    // share one account, so a stake lost in an early round also shows in the later ones, which
    // expect the full 1,000 again.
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
        // The mishap ends before the wait of 10, so the game recovers with a server that answers
        // properly. Otherwise the second GoToRoom could meet the same trouble.
        venue.Faults().calls.clear();
        anna.Pass(10);
        anna.CloseDialogs();
        GoToRoom(anna, firstRoom);
        ExpectQuietMenu(anna, 1'000);
    }
}

TEST(Trouble, ASearchIsCancelledHoweverLateTheServerIs) {
    devserver::Options options = Venue::Quiet();
    // The test needs a search that finds nobody, since a table would fail the last check of
    // ExpectQuietMenu.
    options.computerAfter = -1;
    Venue venue(options);
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    GoToRoom(anna, firstRoom);
    // With no delay the server has had time to answer before cancel is pressed. With 3 the press
    // comes after only 2, while the answer to the search is still on its way.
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
    // Nobody presses cancel this time, so the search dialog has to close by itself once the game
    // knows that it is offline.
    venue.StopServer();
    anna.Await("offlineOverlay", 60);
    anna.AwaitGone("MatchMakingDialog");
}

// Each test makes its preparations with a working server and calls Begin where the trouble named
// by the parameter shall start. What comes after must then hold for all three kinds, or ask
// GetParam where they differ.
struct EveryTrouble : testing::TestWithParam<std::string> {
    EveryTrouble() { anna.Tolerate(); }

    // An answer that is 600 late outlasts the longest single wait in these tests, which is 60, so
    // "Late" amounts to no answer at all until End.
    void Begin() {
        if (GetParam() == "Errors")
            venue.Faults().errorShare = 1;
        else if (GetParam() == "Late")
            venue.Faults().answerDelay = 600;
        else
            venue.StopServer();
    }
    // A stopped server isn't started again, so after "Away" the rest of a test has to succeed
    // without one. For the other two both settings are cleared, whichever of them was used.
    void End() {
        if (GetParam() == "Away")
            return;
        venue.Faults().errorShare = 0;
        venue.Faults().answerDelay = 0;
    }
    void Open(std::string_view button) {
        GoToRoom(anna, button);
        anna.Touch(button);
    }
    // Trouble may already have closed the dialog or covered the button. Then nothing is pressed
    // and the test goes on, where a plain Touch would insist on the button.
    void TouchIfStillThere(std::string_view button) {
        anna.Pass(1);
        if (anna.CanTouch(button))
            anna.Touch(button);
    }
    void ExpectToBeTold() {
        const auto isTold = [&] {
            return anna.Sees("offlineOverlay") || anna.Sees("NOTIFICATION_ERROR_COMMON") ||
                anna.Sees("NOTIFICATION_GAMECANCELLED");
        };
        EXPECT_TRUE(anna.PassUntil(isTold, 60)) << sight::Describe();
    }

    static constexpr float longestCall = 30;
    Venue venue;
    Player anna{venue, {.level = 9, .coins = 1'000}};
};
// The parameter itself becomes the end of the test's name, so a new value must be unique and made
// of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(, EveryTrouble, testing::Values("Errors", "Late", "Away"),
                         [](const auto& info) { return info.param; });

TEST_P(EveryTrouble, ACreatedGameCanBeLeft) {
    Open("CustomGameButton");
    anna.Touch("create/button");
    anna.Touch("bet", 0);
    anna.Await("created");
    Begin();
    anna.Back();
    anna.Pass(longestCall);
    // With "Errors" and "Late" the wish to close the game has failed and its page must still be
    // there. With "Away" it must be gone. Should the dialog itself be left, the second Back has to
    // close it within 2, too soon for a late answer.
    EXPECT_EQ(anna.Sees("created"), GetParam() != "Away") << "the server keeps the game open";
    if (anna.Sees("CodeJoinDialog"))
        anna.Back();
    anna.AwaitGone("CodeJoinDialog", 2);
}

TEST_P(EveryTrouble, TheKeypadCanBeLeft) {
    Open("CustomGameButton");
    anna.Touch("join/button");
    // A code has five digits. Four are typed while all is well, so the fifth, typed after Begin,
    // completes the code in the middle of the trouble.
    for (int digit = 0; digit < 4; ++digit)
        anna.Touch("key1");
    Begin();
    TouchIfStillThere("key1");
    anna.Pass(longestCall);
    anna.Back();
    anna.AwaitGone("CodeJoinDialog");
}

TEST_P(EveryTrouble, InvitingCanBeLeft) {
    const std::vector<devserver::Player*> residents = venue.Server().Residents();
    const auto isOnline = [](const devserver::Player* resident) { return devserver::IsOnline(*resident); };
    // At least one resident must be online here, because the result of the search is used without
    // a check. The first star gives the pointer, the second the player.
    devserver::MakeFriends(anna.Account(), **std::ranges::find_if(residents, isOnline));
    anna.CloseDialogs();
    Open("PlayWithFriendsButton");
    anna.Touch("PlayWithFriendsDialog/friend");
    anna.Touch("PlayWithFriendsDialog/play");
    anna.Await("waiting");
    Begin();
    TouchIfStillThere("PlayWithFriendsDialog/cancel");
    if (GetParam() == "Away")
        ExpectToBeTold();
    else // it comes back
        anna.Await("PlayWithFriendsDialog/cancel", longestCall);
    anna.Back();
    anna.AwaitGone("PlayWithFriendsDialog");
}

TEST_P(EveryTrouble, AnInvitationCanBePutAway) {
    const char* decline = "FriendGameInvitationDialog/decline";
    venue.Page("/debug/friends/invite");
    anna.Await(decline);
    Begin();
    // Two attempts under trouble take at least 2 * (1 + 30) = 62. After End the third one reaches
    // a working server, except with "Away", where the invitation must go without any answer.
    for (int tries = 0; tries < 2; ++tries) {
        TouchIfStillThere(decline);
        anna.Pass(longestCall);
    }
    End();
    TouchIfStillThere(decline);
    anna.AwaitGone("FriendGameInvitationDialog", 60);
}

TEST_P(EveryTrouble, ARematchIsNotAwaitedForEver) {
    SitDown(anna);
    Win(anna);
    anna.Pass(6);
    if (GetParam() == "Away") { // the wish has arrived, the opponent still thinks
        anna.Touch("rematch");
        anna.Pass(0.3f);
        Begin();
    } else {
        // Here the trouble starts before the wish, so the wish itself fails or stays unanswered.
        // In the other branch it has 0.3 to arrive before the server stops.
        Begin();
        anna.Touch("rematch");
    }
    ExpectToBeTold();
    EXPECT_FALSE(anna.Sees("GameEndRematchDialog/spinner"));
    anna.Touch("GameEndRematchDialog/leave");
    anna.AwaitGone("GameEndRematchDialog", 60);
}

TEST(Trouble, ATableThatStaysAwayCanBeGivenUp) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    anna.Tolerate();
    SitDown(anna);
    venue.StopServer();
    anna.Await("GameReconnectDialog", 60);
    anna.Pass(2);
    anna.Shoot("GameReconnect");
    // The server stays away to the end, so resigning can't wait for its answer. The way out leads
    // to the login scene and not to the menu, which needs a connection.
    anna.Touch("GameReconnectDialog/resign");
    anna.Touch("ConfirmationDialog/RESIGN_BUTTON");
    anna.AwaitScene("Authentication");
}

}
