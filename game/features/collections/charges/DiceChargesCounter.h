#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/ui/earning/EarningTarget.h"

namespace kivo {

class ChargesManager;
class EarningKinds;
class EarningSounds;

// The counter flashes green when it takes a charge, and red, with sparks, when it is full.
class TextParticleHitEffect : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void Play(bool hitAccepted);

private:
    Ref<Text> labelText;
    Ref<Image> _chargesFillBarImage;
    Color acceptedHitColor{0, 1, 0, 1}, rejectedHitColor{1, 0, 0, 1};
    Color acceptedHitColorBgGlow{10 / 255.f, 1, 40 / 255.f, 0.65f},
        rejectedHitColorBgGlow{1, 20 / 255.f, 20 / 255.f, 0.85f};
    Tween colorTweenText, colorTweenBg;
};

// The player's charges, where earned ones fly to: the part "ChargesCounter".
class DiceChargesCounter : public EarningTarget {
public:
    void Inject(Container& c) override;
    void Awake() override { InitializeInactive(); }
    void InitializeInactive(); // for one that isn't shown yet

    kivo::EarningKind* EarningKind() const override;
    void OnParticleHit(bool accepted, bool playSounds) override;
    bool VisibleIsMax() const;

private:
    EarningKinds* _earningKinds = nullptr;
    EarningSounds* _earningSounds = nullptr;
    ChargesManager* chargesManager = nullptr;
    bool initialized = false;
};

}
