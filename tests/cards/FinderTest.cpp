/*
 * Checks what counts as a meld and how melds are found in a hand. CardSet judges a list of cards
 * as set, run or sorted run. CardSetAI::GroupCards deals a hand out into runs, sets and a rest,
 * and the joker function then adds one more card to groups found that way.
 */
#include "game/cards/CardSet.h"
#include "game/cards/CardSetAI.h"
#include "tests/cards/Hands.h"

#include <gtest/gtest.h>

namespace kivo {
namespace {

// At least three cards are asked for. A set needs different suits, so 7c 7c 7d is none, and a run
// needs one suit and no copies. The ace is low: 1c 2c 3c is a run, 12c 13c 1c is not. A run ends
// at thirteen cards, and the sorted check also wants them in ascending order.
TEST(CardSet, MeldRules) {
    const struct {
        const char* cards;
        bool set, run, sortedRun;
    } cases[] = {
        {"5h 6h 7h", false, true, true},
        {"7h 5h 6h", false, true, false},
        {"1c 2c 3c", false, true, true},
        {"12c 13c 1c", false, false, false},
        {"4c 5c 5c 6c", false, false, false},
        {"5h 6h 7c", false, false, false},
        {"7c 7d 7h 7s", true, false, false},
        {"7c 7c 7d", false, false, false},
        {"7c 7d", false, false, false},
        {"7c 7d 7h 7s 7c", false, false, false},
        {"1c 2c 3c 4c 5c 6c 7c 8c 9c 10c 11c 12c 13c", false, true, true},
        {"1c 2c 3c 4c 5c 6c 7c 8c 9c 10c 11c 12c 13c 14c", false, false, false},
        {"12c 13c 14c", false, true, false},
        {"", false, false, false},
    };
    for (const auto& expected : cases) {
        const CardList cards = Hand(expected.cards);
        EXPECT_EQ(CardSet::IsValidSet(cards, 3), expected.set) << expected.cards;
        EXPECT_EQ(CardSet::IsValidRun(cards, 3), expected.run) << expected.cards;
        EXPECT_EQ(CardSet::IsValidSortedRun(cards, 3), expected.sortedRun) << expected.cards;
    }
}

// The flag decides who gets a card that fits both ways. With runs first 7h completes 5h 6h 7h and
// leaves 7c 7d behind; with sets first it joins the sevens and 5h 6h are left. The minimum counts
// for both kinds, so with 2 a pair is already a set.
TEST(CardSetAI, GroupsInEitherOrder) {
    const struct {
        const char* hand;
        bool runsFirst;
        int minimum;
        const char *runs, *sets, *rest;
    } cases[] = {
        {"5h 6h 7h 7c 7d 2s 9c 10c 11c 13d 1s", true, 3, "[5h 6h 7h][9c 10c 11c]", "", "1s 2s 7c 7d 13d"},
        {"5h 6h 7h 7c 7d 2s 9c 10c 11c 13d 1s", false, 3, "[9c 10c 11c]", "[7h 7c 7d]", "1s 2s 5h 6h 13d"},
        {"7c 7d 9s", false, 2, "", "[7c 7d]", "9s"},
        {"5h 6h 8h 9h 10h", true, 3, "[8h 9h 10h]", "", "5h 6h"},
        // two decks: a four-card set completes a pair of copies, a long run splits at a copy
        {"7c 7d 7h 7s 7c 7h", false, 3, "", "[7c 7h 7s][7c 7h 7d]", ""},
        {"3h 4h 5h 6h 7h 8h 9h 5h", true, 3, "[5h 6h 7h 8h 9h][3h 4h 5h]", "", ""},
        {"3h 4h 5h 6h 7h 8h 9h 5h 6h", true, 3, "[5h 6h 7h 8h 9h][3h 4h 5h 6h]", "", ""},
        {"", true, 3, "", "", ""},
    };
    for (const auto& expected : cases) {
        CardGroups runs, sets;
        CardList rest;
        CardSetAI::GroupCards(Hand(expected.hand), runs, sets, rest, expected.minimum, expected.runsFirst);
        EXPECT_EQ(Text(runs), expected.runs) << expected.hand;
        EXPECT_EQ(Text(sets), expected.sets) << expected.hand;
        EXPECT_EQ(Text(rest), expected.rest) << expected.hand;
    }
}

TEST(CardSetAI, JokerGoesToTheLastGroupWithRoom) {
    const Card joker{CardSuit::Spades, 5, 99};
    // The only set already has its four suits, so the joker falls to the last run. That run ends
    // with a king, and the joker is placed in front of it.
    CardGroups runs = {Hand("2c 3c 4c"), Hand("11d 12d 13d")}, sets = {Hand("7c 7d 7h 7s")};
    EXPECT_TRUE(CardSetAI::AddJokerCardToGroupsForMaxPoints_Complex(joker, runs, sets));
    EXPECT_EQ(Text(runs), "[2c 3c 4c][5s 11d 12d 13d]");
    // A set of three has room, and sets are served before runs.
    sets.push_back(Hand("9c 9d 9h"));
    EXPECT_TRUE(CardSetAI::AddJokerCardToGroupsForMaxPoints_Complex(joker, runs, sets));
    EXPECT_EQ(Text(sets), "[7c 7d 7h 7s][9c 9d 9h 5s]");
    // Both sets hold four cards by now, so without runs no place is left.
    runs.clear();
    EXPECT_FALSE(CardSetAI::AddJokerCardToGroupsForMaxPoints_Complex(joker, runs, sets));
}

} // namespace
} // namespace kivo
