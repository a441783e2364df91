#pragma once
#include "game/ui/earning/EarningTarget.h"
#include "game/ui/rewards/ClaimableView.h"
#include "game/ui/rewards/RewardView.h"

namespace kivo {

class EarningSounds;

// For whoever makes screens: every kind of reward, and flights to two counters.
//   kivo --scene Rewards                     press something to see it fly
//   kivo --scene Rewards --play coins        flies at once: coins, charges, panel, button, circle, spend, item
class RewardsShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Play(std::string what);

private:
    void Claim(EarningKind& kind, int count, Ref<IEarningAnimation> flight, const Ref<RectTransform>& from);

    class Arguments* arguments = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    class EarningAnimations* flights = nullptr;
    EarningKinds* kinds = nullptr;
    Container* container = nullptr;
    Ref<RectTransform> button, panel, circle, price;
    std::vector<Ref<RewardViewBase>> rewards;
    Ref<ClaimableView> claimable;
    Ref<PointCheckboxView> checkbox;
};

// A counter that starts with an amount and takes what is earned.
class ShowroomCounter : public EarningTarget {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override { SetCurrency(amount); }
    kivo::EarningKind* EarningKind() const override { return ofCharges ? &kinds->Charges : &kinds->Coins; }
    void OnAnimationStart(bool playSounds) override;
    void OnTargetScaled(bool playSounds) override;

private:
    EarningKinds* kinds = nullptr;
    EarningSounds* sounds = nullptr;
    std::int64_t amount = 0;
    bool ofCharges = false;
};

}
