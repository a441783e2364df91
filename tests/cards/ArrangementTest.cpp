/*
 * Checks how a hand is split into melds and deadwood and then laid out for the player.
 * CardSetGrouper runs its group algorithms, lets transform algorithms improve the result and keeps
 * working when one of them throws. The sorter orders the cards left over, and ArrangeHand puts
 * melds and leftovers into one list. Known hands fix the exact output, and random hands check the
 * rules that must hold whatever is dealt. The grouper's error log is shared by all groupers, so a
 * test that sets it must also take it away.
 */
#include "game/cards/CardSet.h"
#include "game/cards/CardSetGrouperAlgorithms.h"
#include "game/cards/CardSetRemainingCardSorter.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/cards/HandArrangement.h"
#include "tests/cards/Hands.h"

#include <gtest/gtest.h>

namespace kivo {
namespace {

using Method = CardSetGrouper::ResultChooseMethod;

// Results are compared as text, so the order of the groups and of the cards within them counts
// too. A hand without melds comes back whole as remaining cards, and an empty hand gives two empty
// texts.
TEST(CardSetGrouper, FindsTheMeldsOfKnownHands) {
    const struct {
        const char* hand;
        Method method;
        const char *groups, *rest;
    } cases[] = {
        {"2c 3c 4c 5c 5d 5h 5s 6d 7d 13h", Method::MINIMIZE_DEADWOOD, "[2c 3c 4c][5d 6d 7d][5h 5s 5c]", "13h"},
        {"7h 6s 7s 8h 6h 2d 9s 6d 9h 3h 9c", Method::FOR_KNOCK_OR_GIN, "[9s 9h 9c][6h 7h 8h]", "2d 3h 7s 6s 6d"},
        {"4c 1c 2h 4d 3c 4s 2c 2s 11s 2d", Method::MINIMIZE_DEADWOOD, "[2h 2s 2d][4c 4d 4s][1c 2c 3c]", "11s"},
        {"7c 12h 11h 2s 13c 11d 13s 10h 5c 11s", Method::MINIMIZE_DEADWOOD, "[10h 11h 12h]",
         "2s 5c 7c 11s 11d 13c 13s"},
        {"13c 2d 9h 5s", Method::FOR_KNOCK_OR_GIN, "", "13c 2d 9h 5s"},
        {"", Method::FOR_KNOCK_OR_GIN, "", ""},
    };
    for (const auto& expected : cases) {
        const auto result = CardSetGrouper::CreateDefault().GroupCards(Hand(expected.hand), expected.method);
        EXPECT_EQ(Text(result.ValidGroups), expected.groups) << expected.hand;
        EXPECT_EQ(Text(result.RemainingCards), expected.rest) << expected.hand;
    }
}

TEST(CardSetGrouper, FailingAlgorithmsAreLoggedAndSkipped) {
    struct Broken : ICardSetGroupAlgorithm, ICardSetResultTransformAlgorithm {
        CardSetGrouperResult GroupCards(const CardList&) const override { throw std::runtime_error("no groups"); }
        std::string_view Name() const override { return "Broken"; }
        std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult) const override {
            throw std::runtime_error("no transform");
        }
    };
    // Returns an empty result whatever cards it was given, to show that a transform's answer is
    // checked against the input before it is taken over.
    struct LosesCards : ICardSetResultTransformAlgorithm {
        std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult) const override {
            return CardSetGrouperResult();
        }
    };
    // Static, so that the lambda below can write to it without a capture. It outlives the test,
    // hence the clearing before use when tests are repeated in one process.
    static std::string log;
    log.clear();
    CardSetGrouper::SetErrorLog([](std::string_view line) { log += std::string(line) + "\n"; });
    CardSetGrouper grouper;
    grouper.AddGroupAlgorithm(std::make_unique<Broken>());
    grouper.AddTransformAlgorithm(std::make_unique<Broken>());
    grouper.AddTransformAlgorithm(std::make_unique<LosesCards>());
    // No algorithm delivers a usable result, so the three cards must all come back as remaining.
    // Had the answer of LosesCards been accepted, this text would be empty.
    EXPECT_EQ(Text(grouper.GroupCards(Hand("5c 6c 7c"), Method::MINIMIZE_DEADWOOD).RemainingCards), "5c 6c 7c");
    // The exceptions leave lines in the log, while the result that lost its cards is dropped
    // without one.
    EXPECT_EQ(log, "ICardSetGroupAlgorithm error: Broken\nno transform\n");
    CardSetGrouper::SetErrorLog(nullptr);
}

// The card must end up in a run of at least three: 4h 5h and 7h 8h are joined by 6h into five
// cards, but 4h 8h leave 6h without a neighbour, and 3c 4c are just two.
TEST(CardSetGrouper, RunThroughOneCard) {
    const auto find = [](const char* deadwood, const char* card) {
        return CardSetGrouperUtils::FindRunWithCardInIt(Hand(deadwood), Hand(card)[0]);
    };
    EXPECT_EQ(Text(find("4h 5h 7h 8h", "6h").value()), "4h 5h 6h 7h 8h");
    EXPECT_FALSE(find("4h 8h", "6h"));
    EXPECT_FALSE(find("1c 3c 11s", "4c"));
}

// Numbers stay ascending, and the suits are free to move only among cards of equal number. In the
// first case 3d comes before 3c, which puts it beside 1d and leaves 3c beside 12c.
TEST(RemainingCardSorter, PutsSharedSuitsSideBySide) {
    const char* cases[][2] = {
        {"1d 12c 13s 3c 3d", "1d 3d 3c 12c 13s"},
        {"9s 7h 8s 8h 10s", "7h 8h 8s 9s 10s"},
        {"4h 5c 5d 5h 7c", "4h 5h 5c 5d 7c"},
        {"3h 5c 5d 5h 7c", "3h 5h 5d 5c 7c"},
        {"8s 8c", "8c 8s"},
        {"5s 5c 8c 8s", "5c 5s 8c 8s"},
        {"", ""},
    };
    for (const auto& [cards, sorted] : cases)
        EXPECT_EQ(Text(CardSetRemainingCardSorter::SortRemainingCards(Hand(cards))), sorted);
}

// Melds go by their points: 5d 6d 7d is worth 18, the three fives 15 and 2c 3c 4c 9, with the king
// last as deadwood. Sorting pays for 2c 4c 3c, which is no run as it lies, but not for 2c 3c 4c.
TEST(HandArrangement, HighestMeldsFirstThenDeadwood) {
    EXPECT_EQ(Text(ArrangeHand(Hand("2c 3c 4c 5c 5d 5h 5s 6d 7d 13h"))), "5d 6d 7d 5c 5h 5s 2c 3c 4c 13h");
    EXPECT_TRUE(WillSortLowerDeadwood(Hand("2c 4c 3c 13h")));
    EXPECT_FALSE(WillSortLowerDeadwood(Hand("2c 3c 4c 13h")));
}

// Sorting never costs a gin, nor points of a knock.
TEST(HandArrangement, WhatIsBetterAsItLiesStays) {
    // Points are those left after a discard from eleven cards. In the third hand three melds leave
    // 3s and 4s, and without 4s 3 points remain.
    const struct {
        const char* hand;
        int points;
    } cases[] = {
        {"2c 2h 2s 5s 6s 7s 8s 3h 4h 5h 5c", 0},
        {"4c 4s 5s 6s 7s 2h 3h 4h 1c 1d 1h", 0},
        {"1h 2h 3h 4c 4d 4h 1d 2d 3d 3s 4s", 3},
    };
    for (const auto& [hand, points] : cases) {
        EXPECT_EQ(GameCardGroupHelper::MinimumValuePoints(Hand(hand)), points) << hand;
        EXPECT_FALSE(WillSortLowerDeadwood(Hand(hand))) << hand;
    }
    // Gin is there as 9c 9h 9s, 9d 10d 11d and four eights, with 10s to discard. Taking 8s 9s 10s
    // as a run would break up the nines, so the arrangement must not choose it.
    EXPECT_EQ(GameCardGroupHelper::MinimumValuePoints(ArrangeHand(Hand("9c 9h 9s 9d 10d 11d 8c 8d 8h 8s 10s"))), 0);
}

// Whatever is dealt, one deck or two: no card is lost, melds are melds, and no plain grouping does better.
TEST(HandArrangement, HoldsForRandomHands) {
    // A fixed seed deals the same hands in each run, so a failing hand can be met again.
    std::mt19937 random(20);
    const CardSetGrouper grouper = CardSetGrouper::CreateDefault();
    for (int round = 0; round < 6000; ++round) {
        // Every fifth round uses two decks, and the sizes below go round from 8 to 11 cards. As 5
        // and 4 share no factor, each size meets both kinds of deck.
        const int decks = round % 5 == 4 ? 2 : 1;
        const CardList hand = RandomHand(random, 8 + round % 4, decks);
        for (const Method method : {Method::MINIMIZE_DEADWOOD, Method::FOR_KNOCK_OR_GIN}) {
            const auto result = grouper.GroupCards(hand, method);
            ASSERT_TRUE(CardSetGrouper::ValidateCardSetResultAgainstInput(hand, result)) << Text(hand);
            // The plain algorithm, tried with runs first and with sets first, sets the limit that
            // the full grouper may not exceed under the same method.
            for (const bool runsFirst : {true, false})
                ASSERT_LE(CardSetGrouper::GetDeadwoodPointsForMethod(result, method),
                          CardSetGrouper::GetDeadwoodPointsForMethod(
                              CardSetGrouperAlgorithm_GroupCards(runsFirst).GroupCards(hand), method))
                    << Text(hand);
        }
        const CardList arranged = ArrangeHand(hand);
        ASSERT_TRUE(std::is_permutation(hand.begin(), hand.end(), arranged.begin(), arranged.end())) << Text(hand);
        if (decks == 1) {
            ASSERT_TRUE(CardSet::IsGroupsValid(GameCardGroupHelper::GetValidGroups(arranged))) << Text(hand);
        }
    }
}

} // namespace
} // namespace kivo
