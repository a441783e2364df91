#pragma once
#include "engine/core/SceneObject.h"
#include "protocol/records/shared/Reward.h"

namespace kivo {

// Shows a reward and can fly it to its counter. Screens hold their reward views by this.
class RewardViewBase : public Component {
public:
    virtual void Set(const Shared<DataMainServer::ClaimableReward::Reward>& reward) = 0;
    virtual bool IsDisplayingText() const = 0;
    virtual void AnimateEarningOfReward(Callback<> onDone) = 0; // calls back at once if there is nothing to fly
    virtual bool CanAnimateEarning() const = 0;
};

}
