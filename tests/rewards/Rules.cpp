/*
 * Checks the rules of the reward games without a scene: the layout of a wheel, who gets a ticket,
 * the shuffling of boxes, the scratching of a foil and the start of a bonus day. Each test builds
 * its own small input. The shuffles draw from a generator with a fixed seed, so a failure can be
 * repeated.
 */
#include "engine/core/Random.h"
#include "game/features/rewards/lucky_box/LuckyBoxShuffle.h"
#include "game/features/rewards/scratch_cards/ScratchFoil.h"
#include "game/features/rewards/shared/TicketHandlerChain.h"
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/rewards/wheels/WheelSpinner.h"

#include <gmock/gmock.h>

namespace kivo {

TEST(WheelLayout, BeginsWithTheHighestPrizeAndKeepsThePointsWithTheirs) {
    const auto prizes = SpinTheWheelUtils::LayOut({10, 20, 30, 40, 50, 900, 60}, [](int slot) { return slot; });
    std::vector<std::int64_t> coins, points;
    for (const WheelPrize& prize : prizes) {
        coins.push_back(prize.Coins);
        points.push_back(prize.SpinningFrenzyPoints);
    }
    // Seven prizes fill twelve slots: the layout starts at 900, runs on through the list from its
    // beginning, and then repeats the first five. The points show the original index of each
    // prize.
    EXPECT_THAT(coins, testing::ElementsAre(900, 60, 10, 20, 30, 40, 50, 10, 20, 30, 40, 50));
    EXPECT_THAT(points, testing::ElementsAre(5, 6, 0, 1, 2, 3, 4, 0, 1, 2, 3, 4));
    EXPECT_EQ(SpinTheWheelUtils::IndexOfNearest(prizes, 59), 1); // an amount that was rounded elsewhere
    EXPECT_TRUE(SpinTheWheelUtils::LayOut({1, 2, 3, 4}, [](int) { return 0; }).empty());
}

TEST(TicketHandlers, AreAskedByPriorityUntilOneTakesTheTicket) {
    struct Taker {
        std::string& asked;
        char name;
        bool takes;
        // The comma notes the name first and then returns whether the ticket was taken.
        bool Take() { return asked += name, takes; }
    };
    std::string asked;
    Taker menu{asked, 'm', true}, dialog{asked, 'd', true}, busy{asked, 'b', false};
    TicketHandlerChain<Taker, &Taker::Take> chain;
    chain.AddHandler(&dialog, 5);
    chain.AddHandler(&menu, 1);
    chain.AddHandler(&busy, 9);
    chain.NotifyPurchaseHandler();
    chain.RemoveHandler(&dialog);
    chain.NotifyPurchaseHandler();
    // Busy is asked first and declines, then dialog takes the ticket and menu isn't asked: "bd".
    // Without dialog the second round reaches menu: "bm".
    EXPECT_EQ(asked, "bdbm");
}

TEST(LuckyBoxShuffle, TheCloverEndsWhereTheEyeFollowsIt) {
    Random chance(7);
    for (int i = 0; i < 300; ++i) {
        const LuckyBoxShuffle::Round round = LuckyBoxShuffle().Draw(3, chance);
        ASSERT_EQ(round.moves.size(), 3u);
        EXPECT_TRUE(round.moves[0].Touches(round.cloverAtFirst));
        // Follows the clover independently of the shuffler's own answer. It starts with -1, a sum
        // that no pair has.
        int clover = round.cloverAtFirst, carried = 0, lastPair = -1;
        for (const auto& move : round.moves) {
            const int pair = move.FirstPosition + move.SecondPosition;
            EXPECT_NE(std::exchange(lastPair, pair), pair);
            if (move.Touches(clover)) {
                // The sum of both positions less the present one gives the other: in a swap of 0
                // and 2, a clover at 0 goes to 2 - 0 = 2.
                clover = pair - clover;
                ++carried;
            }
        }
        EXPECT_EQ(clover, round.cloverAtLast);
        EXPECT_GE(carried, 2);
    }
}

TEST(LuckyBoxShuffle, EndsWithATableThatAllowsNoSecondMove) {
    Random chance(7);
    // The only move in the table can't follow itself, so the round stops short of the three moves
    // asked for.
    EXPECT_LE((LuckyBoxShuffle{._moves = {{0, 1}}}.Draw(3, chance).moves.size()), 1u);
}

TEST(ScratchFoil, AFastStrokeLeavesNoGapsAndCountsOnce) {
    ScratchFoil foil({.width = 100, .height = 100, .pixels = std::vector<std::uint8_t>(100 * 100 * 4, 255)});
    EXPECT_FALSE(foil.Rub({2, 2}, {3, 3}, 0.1f));
    // Both ends lie outside the foil, so the strip is only cleared if the points between them are
    // filled in.
    EXPECT_TRUE(foil.Rub({-1, 0.25f}, {2, 0.25f}, 0.1f));
    EXPECT_GT(foil.Erased({{0, 0.22f}, {1, 0.06f}}), 0.99f);
    EXPECT_EQ(foil.Erased({{0, 0.5f}, {1, 0.5f}}), 0);
    // The same stroke again must not add to the total; counted twice, it would leave the allowed
    // range.
    foil.Rub({-1, 0.25f}, {2, 0.25f}, 0.1f);
    EXPECT_NEAR(foil.Erased(), 0.15f, 0.05f); // the brush has a soft edge
}

TEST(WelcomeBonus, ADayBeginsAtThreeInTheMorning) {
    const auto at = [](int day, int hour, int minute) {
        return DateTime(2024, 2, day, hour, minute, 0, DateKind::Local);
    };
    EXPECT_EQ(WelcomeBonusManager::NextDayBegins(at(28, 2, 59)), at(28, 3, 0));
    // Three o'clock sharp already belongs to the new day, so the next one begins a day later, on
    // the 29th of a leap year.
    EXPECT_EQ(WelcomeBonusManager::NextDayBegins(at(28, 3, 0)), at(29, 3, 0));
}

}
