/*
 * Checks what a hand is worth exactly as the player has laid it out. Melds count where their cards
 * lie side by side, the rest is deadwood, and from these follow the points, the best discard and
 * whether the player may knock. Declare brings the steps together: it takes the discard out and
 * splits what remains.
 */
#include "game/cards/CardSetGrouper.h"
#include "game/cards/GameCardGroupHelper.h"
#include "tests/cards/Hands.h"

#include <gtest/gtest.h>

namespace kivo::GameCardGroupHelper {
namespace {

// The order of the cards in the hand is part of the case, and groups and deadwood are expected in
// the order they are returned.
struct ShownHand {
    const char* hand;
    const char* groups;
    const char* deadwood;
    int32_t points;
    const char* discard;
};

// Points are what remains after the discard: in the first hand 5, 6, 2, 10 and 1 make 24, and
// without the king 14. When everything is melded a card must still go, so one is picked whose loss
// leaves no points, such as 7c from four sevens.
TEST(ShownHand, MeldsPointsAndDiscard) {
    const ShownHand cases[] = {
        {"5h 6h 7h 7c 7d 2s 9c 10c 11c 13d 1s", "[9c 10c 11c][7h 7c 7d]", "5h 6h 2s 13d 1s", 14, "13d"},
        {"4h 5h 6h 7h 7c 7d 1c 2c 3c 13s 13h", "[1c 2c 3c][7h 7c 7d][4h 5h 6h]", "13s 13h", 10, "13s"},
        {"7c 7d 7h 7s 2h 3h 4h 5h 9s 9d 9c", "[7c 7d 7h 7s][2h 3h 4h 5h][9s 9d 9c]", "", 0, "7c"},
        {"1c 2c 3c 5d 5h 5s 9h 10h 11h 12h", "[1c 2c 3c][5d 5h 5s][9h 10h 11h 12h]", "", 0, "9h"},
        // ten cards count in full, a king is discarded before a queen
        {"7h 5h 6h 1c 3c 5c 9d 11d 13s 12s", "", "7h 5h 6h 1c 3c 5c 9d 11d 13s 12s", 66, "13s"},
        // only melds of three: the cheapest pair stays behind
        {"9c 9d 9h 1s 2s 3s 4d 5d 6d", "[9c 9d 9h][1s 2s 3s][4d 5d 6d]", "", 3, "3s"},
        // equal deadwood: the scan from the left wins
        {"10h 11h 12h 12c 12d", "[10h 11h 12h]", "12c 12d", 10, "12c"},
    };
    for (const ShownHand& shown : cases) {
        const CardList hand = Hand(shown.hand);
        EXPECT_EQ(Text(GetValidGroups(hand)), shown.groups);
        EXPECT_EQ(Text(GetDeadwood(hand)), shown.deadwood);
        EXPECT_EQ(CalculateMinimumValuePoints(hand), shown.points) << shown.hand;
        EXPECT_EQ(Text(*FindWorstCardToKnock(hand)), shown.discard) << shown.hand;
    }
}

// The empty hand must not count as 0 points, because 0 would pass as gin.
TEST(ShownHand, EmptyHandCanNeitherKnockNorGoGin) {
    EXPECT_FALSE(CanKnockOrGin(CalculateMinimumValuePoints(CardList()), false));
    EXPECT_FALSE(Declare(CardList()));
}

TEST(ShownHand, OnlyGinEndsAJustGinRound) {
    EXPECT_TRUE(CanKnockOrGin(10, false));
    EXPECT_FALSE(CanKnockOrGin(11, false));
    EXPECT_FALSE(CanKnockOrGin(10, true));
    EXPECT_TRUE(CanKnockOrGin(0, true));
}

// The hand is judged again without the discard. Once 3s is gone, 1s 2s are no longer a run and
// turn into deadwood, whereas 7d 7h 7s remain a set without 7c.
TEST(ShownHand, DeclarationAccountsForEveryCard) {
    const struct {
        const char *hand, *discarded, *groups, *deadwood;
    } cases[] = {
        {"4h 5h 6h 7h 7c 7d 1c 2c 3c 13s 13h", "13s", "[1c 2c 3c][7h 7c 7d][4h 5h 6h]", "13h"},
        {"7c 7d 7h 7s 2h 3h 4h 5h 9s 9d 9c", "7c", "[7d 7h 7s][2h 3h 4h 5h][9s 9d 9c]", ""},
        {"9c 9d 9h 1s 2s 3s 4d 5d 6d", "3s", "[9c 9d 9h][4d 5d 6d]", "1s 2s"},
    };
    for (const auto& expected : cases) {
        const auto declared = Declare(Hand(expected.hand));
        ASSERT_TRUE(declared);
        EXPECT_EQ(Text(declared->discarded), expected.discarded);
        EXPECT_EQ(Text(declared->groups), expected.groups);
        EXPECT_EQ(Text(declared->deadwood), expected.deadwood);
    }
}

} // namespace
} // namespace kivo::GameCardGroupHelper
