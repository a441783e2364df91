/*
 * Walks through the leaderboards as a player sees them and checks their tabs, rows, prizes and
 * behaviour when answers are late or fail. The tests open the dialog from the menu and switch
 * between its tabs, with the server's faults turned on just before the switch that should meet
 * them. For the prizes, debug pages set a score and end the day, and the menu is then loaded anew
 * to bring up the claims.
 */
#include "devserver/collections/Items.h"
#include "devserver/friends/FriendsService.h"
#include "engine/core/Scenes.h"
#include "game/localization/Translator.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/Entrances.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

TEST(Leaderboards, ShowWhatWasWonAndKeepTheOwnRowInSight) {
    Venue venue;
    Player anna(venue, {.level = 8, .name = "Annabel"});
    devserver::MakeFriends(anna.Account(), *venue.Server().Residents().back());
    anna.Touch("LeaderboardsButton");
    anna.Await("LeaderboardUser");
    EXPECT_FALSE(anna.Sees("LeaderboardUser/Annabel")) << "no medal for nothing";
    EXPECT_LE(sight::FindAll("LeaderboardUser").size(), 16u) << "nobody stands round a row that isn't there";
    anna.Leave("LeaderboardsDialog");
    // A single win gives the own row a score, which the bar below the list then has to show as
    // something other than zero.
    WinAMatch(anna);
    anna.CloseDialogs();
    anna.Touch("LeaderboardsButton");
    EXPECT_NE(anna.TextOf("userSnappingBar/score"), "0");
    anna.Pass(1);
    anna.Shoot("LeaderboardsDialog_today");
    // Kept for its length alone. The countdown runs on, so its text can't be compared later, but
    // its form must be the same after a round through the other tabs.
    const std::string left = anna.TextOf("countdown/time");

    anna.Touch("LeaderboardsDialog/allTime");
    // The all-time list doesn't end with the day, so it has no countdown.
    anna.AwaitGone("countdown");
    anna.Touch("LeaderboardsDialog/country");
    anna.Pass(1);
    anna.Shoot("LeaderboardsDialog_country");
    anna.Touch("LeaderboardsDialog/world");
    anna.Touch("LeaderboardsDialog/today");
    EXPECT_EQ(anna.TextOf("countdown/time").size(), left.size());
    EXPECT_NE(anna.TextOf("countdown/time"), "00:00:00");
    anna.Touch("LeaderboardUser", 0);
    anna.Await("UserProfileDialog");
    anna.Back();

    anna.Touch("LeaderboardsDialog/clubs");
    anna.Await("ClubLeaderboardItem");
    anna.Pass(1);
    anna.Shoot("LeaderboardsDialog_clubs");
    // Places are counted from one, so a number 0 would mean that the index is shown as it is.
    EXPECT_TRUE(anna.Sees("ClubLeaderboardItem/#1"));
    EXPECT_FALSE(anna.Sees("ClubLeaderboardItem/#0"));
}

TEST(Leaderboards, OutlastALateAndAFailingServer) {
    Venue venue;
    Player anna(venue, {.level = 8, .name = "Annabel"});
    anna.Tolerate();
    // With four seconds to each answer, the dialog is closed, opened again and switched twice
    // before the first one is there.
    venue.Faults().answerDelay = 4;
    anna.Touch("LeaderboardsButton");
    anna.Touch("LeaderboardsDialog/frameClose"); // before the answer
    anna.AwaitGone("LeaderboardsDialog", 2);
    anna.Touch("LeaderboardsButton");
    anna.Touch("LeaderboardsDialog/yesterday");
    anna.Touch("LeaderboardsDialog/today");
    anna.Pass(10);
    // The answers of the closed dialog and of the tab that was left arrive as well. A fourth place
    // found twice would mean that two of them were put into one list.
    EXPECT_EQ(sight::FindAll("LeaderboardsDialog/#4").size(), 1u); // nobody twice

    venue.Faults().answerDelay = 0;
    venue.Faults().calls["LeaderboardsService.GetLeaderboards"] = devserver::Faults::Mishap::Error;
    anna.Touch("LeaderboardsDialog/allTime");
    anna.Await("ERROR_CANT_LOAD_LEADERBOARD");
    anna.Pass(1);
    anna.Shoot("LeaderboardsDialog_failed");
    venue.Faults().calls.clear();
    anna.Touch("retry");
    anna.Await("LeaderboardUser");
    // Back and forth between two lists that are loaded already. Showing one again must replace its
    // rows, not add to them.
    anna.Touch("LeaderboardsDialog/today");
    anna.Touch("LeaderboardsDialog/allTime");
    anna.Pass(1);
    EXPECT_EQ(sight::FindAll("LeaderboardsDialog/#4").size(), 1u);
    venue.Faults().calls["LeaderboardsService.GetLeaderboards"] = devserver::Faults::Mishap::Error;
    anna.Touch("LeaderboardsDialog/country");
    anna.Await("ERROR_CANT_LOAD_LEADERBOARD");
    venue.Faults().calls.clear();
    // The failed tab is left and chosen again, without the button for another try. A failure must
    // not be kept as if it were the tab's answer.
    anna.Touch("LeaderboardsDialog/world");
    anna.Touch("LeaderboardsDialog/country"); // asks again
    anna.Await("LeaderboardUser");
    anna.Leave("LeaderboardsDialog");

    // This way in leads straight to the clubs, so no row of a single player may be seen.
    anna.Get<Entrances>().ClubLeaderboards("");
    anna.Await("ClubLeaderboardItem");
    EXPECT_FALSE(anna.Sees("LeaderboardUser"));
}

TEST(Leaderboards, YesterdaysWinnerClaimsCoinsAndRing) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0});
    venue.Page("/debug/leaderboards/score?coins=9000000");
    // The score has to be in place before the day is ended, since the day's winners are found by
    // it.
    venue.Page("/debug/leaderboards/end-day");
    anna.Pass(0.5f);
    Scenes::Load("MainMenu");
    // One victory wins both the world and the country, and the two claims come in this order. Both
    // texts are made with place 1.
    for (const char* place : {"CLAIM_COINS_YESTERDAY_RANK_GLOBAL", "CLAIM_COINS_YESTERDAY_RANK_LOCAL"}) {
        EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads(Translator::T(place, 1)); })) << place;
        anna.Pass(2);
        anna.Leave("ClaimCoinsDialog");
    }
    // The player started with no coins, so this is the sum of the two prizes and nothing else.
    EXPECT_EQ(anna.Account().rep.Coins, 55'000);
    EXPECT_TRUE(devserver::TrophiesOf(anna.Account()).contains("ring_leaderboard1"));
}

TEST(Leaderboards, PayNobodyWhoCannotOpenThem) {
    Venue venue;
    // Same score and same end of the day as for the winner, but at level 5 instead of 8. No prize
    // may be waiting, as the player couldn't open the boards it comes from.
    Player anna(venue, {.level = 5});
    venue.Page("/debug/leaderboards/score?coins=9000000");
    venue.Page("/debug/leaderboards/end-day");
    anna.Pass(1);
    EXPECT_TRUE(anna.Get<PersistentNotificationsManager>().GetAll().empty());
}

}
