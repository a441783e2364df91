#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/rewards/RewardViewBase.h"

namespace kivo {

// Several rewards side by side, which fly to their counters one after the other.
class RewardContainerView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { _instantiator = &c; }

    void Set(const std::vector<Shared<DataMainServer::ClaimableReward::Reward>>& rewards); // in place of those shown
    void AnimateEarningOfAllRewards(float delay, Callback<> onDone); // calls back once, whatever becomes of the view

private:
    Container* _instantiator = nullptr;
    Ref<RewardViewBase> _template;
    Ref<Transform> _container;
    std::vector<Ref<RewardViewBase>> _rewardViews;
};

}
