/*
 * Tests two rules that read a player's past games: who gets an easy game, and whom not to meet
 * next. A history is written as a string of letters, which After turns into the statistics that
 * the rules take.
 */
#include "game/features/matchmaking/OpponentRules.h"

#include <gmock/gmock.h>

namespace kivo {

// The oldest game first: w and l against people, whose id is their place; W and L against the computer.
static LocalStats_ns::LocalStats After(std::string_view games) {
    LocalStats_ns::LocalStats stats;
    for (const char game : games) {
        auto log = std::remove_cvref_t<decltype(stats.NetworkGameLogs[0])>::New();
        log->Won = game == 'w' || game == 'W';
        log->PlayedWithAI = game == 'W' || game == 'L';
        // Taken before the push, so the first game's opponent is "0".
        log->OpponentUserId = std::to_string(stats.NetworkGameLogs.size());
        stats.ConsecutiveLoseCount = log->Won ? 0 : stats.ConsecutiveLoseCount + 1;
        stats.NetworkGameLogs.push_back(log);
    }
    return stats;
}

TEST(OpponentRules, ABeginnerWhoKeepsLosingGetsAnEasyGame) {
    // lllllLll has a streak of eight and still gets no easy game: one of the losses was against
    // the computer.
    const struct {
        const char* games;
        int level, stake;
        bool easy;
    } cases[] = {{"", 1, 100, false},       {"llll", 1, 100, false},  {"lllll", 10, 400, true},
                 {"lllll", 11, 100, false}, {"lllll", 1, 500, false}, {"lllllLll", 1, 100, false},
                 {"lwlwll", 1, 100, true},  {"lwlwlw", 1, 100, false}};
    for (const auto& c : cases)
        EXPECT_EQ(NeedsAnEasyGame(After(c.games), c.level, c.stake), c.easy) << c.games << " at level " << c.level;
}

TEST(OpponentRules, TheLastPersonIsNotMetAgain) {
    // The games against the computer at the end are passed over; the last person is the l at place
    // 1.
    EXPECT_THAT(GetDontMatchWithUsers(After("wlWL")), testing::ElementsAre("1"));
    EXPECT_THAT(GetDontMatchWithUsers(After("W")), testing::IsEmpty());
}

}
