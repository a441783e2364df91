#pragma once
#include "engine/ui/Canvas.h"
#include "game/ui/rewards/IUserView.h"
#include "game/ui/rewards/RewardViewBase.h"

namespace kivo {

// A row of a feed: who claimed what. It fades in when it is filled.
class DefaultEventBroadcasterItemView : public Component {
public:
    void Describe(Fields& f) override {
        f("userView", userView)("rewardView", rewardView)("fadeCanvasGroup", fadeCanvasGroup);
    }
    void Show(const Shared<DataMainServer::UserRep>& user,
              const Shared<DataMainServer::ClaimableReward::Reward>& reward);
    void Hide();
    void FadeIn();
    RectTransform& Rect() const { return GetRect(); }

private:
    Ref<IUserView> userView;
    Ref<RewardViewBase> rewardView;
    Ref<CanvasGroup> fadeCanvasGroup;
};

}
