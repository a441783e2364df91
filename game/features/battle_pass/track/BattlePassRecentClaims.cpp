/*
 * Fills the rows of a live feed from the broadcast that tells of claimed battle pass rewards, one
 * claim with its player and reward to a row.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/player/portraits/views/UserView.h"
#include "game/ui/lists/LiveFeed.h"
#include "game/ui/rewards/RewardView.h"
#include "protocol/records/shared/BattlePass.h"

namespace kivo {

// Somebody, and what the pass has just given them.
class RecentBattlePassClaimView : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("userView", userView)("rewardView", rewardView)("fade", fade); }
    void Show(const DataMainServer::BattlePassService::BroadcastRewardClaimedEvt& claim) {
        userView->Set(claim.UserRep);
        rewardView->Set(claim.Reward);
        // From starts the fade at 0 whatever the group's alpha was, so a row that is filled again
        // fades in anew.
        Tween::Fade(fade, 1, 0.2f).From(0.0f).Ease(Ease::InSine);
    }

private:
    Ref<UserView> userView;
    Ref<RewardView> rewardView;
    Ref<CanvasGroup> fade;
};
KIVO_COMPONENT(RecentBattlePassClaimView)

// Beside a feed. It begins once the dialog has built its rows.
class BattlePassRecentClaims : public KivoBehaviour {
public:
    void Start() override {
        using Claim = DataMainServer::BattlePassService::BroadcastRewardClaimedEvt;
        RunAfter(0.65f, [this] {
            // The last function is true only for a claim with both a user and a reward, the two
            // fields that Show hands on unchecked.
            GetComponent<LiveFeedView>()->Follow<Claim, RecentBattlePassClaimView>(
                "battlePassRewardClaimed_v2", 6, [](const Claim& claim, auto& row) { row.Show(claim); },
                [](const Claim& claim, bool) { return claim.UserRep && claim.Reward; });
        });
    }
};
KIVO_COMPONENT(BattlePassRecentClaims)

}
