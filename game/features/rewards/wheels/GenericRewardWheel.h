#pragma once
#include "game/features/rewards/shared/RewardGame.h"
#include "game/features/rewards/wheels/WheelSpinner.h"

namespace kivo {

class CurrentVisisbleWheelProvider;
class SpinningFrenzyEvent;
class SpinTheWheelManager;

// What all wheels do: the server chooses the prize, and the wheel turns until that stands under the pointer.
// Its animator has the states FadeIn, Idle, Warmup, Spin, Win and FadeOut.
class GenericRewardWheel : public RewardGame {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    const WheelSpinner& Spinner() const { return *wheelSpinner; }
    bool CarriesFrenzyPoints() const;
    const Transform& SpinningFrenzySource() const { return wheelSpinner->GetTransform(); }
    bool IsIdle() const { return animator->IsInState("Idle"); }

protected:
    virtual void OnShown() = 0;      // its entrance is over
    virtual bool IsOutdated() const; // it promises what an event no longer gives, or not yet
    bool SetPrizes(const std::vector<WheelPrize>& prizes, bool animated = false);
    bool BeginSpin(); // false if it has begun before: a wheel spins once
    void SpinTo(std::int64_t prize, std::int64_t claimed);

    SpinTheWheelManager* manager = nullptr;
    SpinningFrenzyEvent* frenzy = nullptr;
    Ref<WheelSpinner> wheelSpinner;
    bool spinning = false;

private:
    Routine Enter();
    Routine Turn(int index, std::int64_t claimed, bool doubled);

    CurrentVisisbleWheelProvider* visibleWheel = nullptr;
    Ref<Text> rewardText;
    Ref<Transform> coinParticlesSource;
    std::vector<Ref<Transform>> coinTransforms; // lie about and tremble
    float coinsFlyingDelay = 1;
    AssetRef<AudioUnit> rewardCheerSound;
};

// The wheel that is on show in this scene, if any.
class CurrentVisisbleWheelProvider {
public:
    Event<const Ref<GenericRewardWheel>&> OnWheelChanged;

    const Ref<GenericRewardWheel>& Get() const { return wheel; }
    void Set(const Ref<GenericRewardWheel>& newWheel) {
        wheel = newWheel;
        OnWheelChanged.RaiseGuarded("change of the wheel", wheel);
    }

private:
    Ref<GenericRewardWheel> wheel;
};

}
