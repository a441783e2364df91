/*
 * Checks which rewards of a pass can be claimed, and why not, on a small pass built by hand.
 * SmallPass supplies the data through the same virtual methods that PassProgress calls, so a test
 * can change or remove its info and ask again at once.
 */
#include "game/features/battle_pass/PassProgress.h"

#include <gtest/gtest.h>

namespace kivo {

namespace {

using Reason = PassProgress::CantClaimReason;

PassReward Charges(int count) {
    DataMainServer::ClaimableReward::Reward reward;
    reward.Charges = count;
    return reward;
}

// Three levels of 100 points; the second has no free reward.
struct SmallPass : PassProgress {
    Shared<BattlePassFullInfo> info = BattlePassFullInfo();

    explicit SmallPass(int level) {
        for (int i = 0; i < 3; ++i) {
            DataMainServer::BattlePassService::BattlePassLevel described;
            // The last level needs no points, so a fill that divides by them has to cope with
            // zero.
            described.RequiredPoints = i == 2 ? 0 : 100;
            described.PaidReward = Charges(10);
            if (i != 1)
                described.FreeReward = Charges(1);
            info->PassInfo.Edit().BattlePassLevelList.push_back(described);
        }
        info->UserInfo.Edit().CurrentLevelInfinite = level;
    }
    // Handed out by reference: a test that sets info to null takes the whole pass away.
    const Shared<BattlePassFullInfo>& FullInfo() const override { return info; }
    bool CanDisplayEvent() const override { return HasPass(); }
};

}

TEST(PassProgress, SaysWhyARewardCannotBeClaimed) {
    // Level 1 is the index being played, so only index 0 is finished.
    SmallPass pass(1);
    EXPECT_TRUE(pass.CanClaim(0, false));
    EXPECT_EQ(pass.CanClaim(0, true).whyNot, Reason::NOT_PURCHASED);
    // Index 1 isn't finished either, but the missing reward is reported before the level.
    EXPECT_EQ(pass.CanClaim(1, false).whyNot, Reason::NO_REWARD);
    EXPECT_EQ(pass.CanClaim(2, false).whyNot, Reason::TOO_LOW_LEVEL);
    pass.info->UserInfo->DidPurchasePaidPass = true;
    EXPECT_TRUE(pass.CanClaim(0, true));
    EXPECT_EQ(pass.CanClaim(1, true).whyNot, Reason::TOO_LOW_LEVEL); // it is still being played
    // Indexes outside the three levels are refused, not looked up.
    EXPECT_FALSE(pass.CanClaim(-1, true));
    EXPECT_FALSE(pass.CanClaim(7, true));
}

TEST(PassProgress, ALevelOfNoPointsAndAMissingPassHarmNothing) {
    SmallPass pass(2);
    EXPECT_TRUE(std::isfinite(pass.GetFill(2)));
    EXPECT_TRUE(pass.AreAllStandardPassPointsCollected());

    pass.info = nullptr;
    EXPECT_FALSE(pass.CanClaim(0, false));
    EXPECT_FALSE(pass.HasCollectableReward());
    EXPECT_TRUE(std::isfinite(pass.GetFill(0)));
}

TEST(PassProgress, ASummaryAddsAmountsUp) {
    // The null between them is skipped, and 5 and 20 become a single entry of 25.
    const auto summary = SummariseRewards({Charges(5), nullptr, Charges(20)});
    ASSERT_EQ(summary.size(), 1u);
    EXPECT_EQ(summary[0].reward->Charges, 25);
}

}
