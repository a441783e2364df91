#pragma once
#include "game/ui/earning/EarningKind.h"

namespace kivo {

// A counter that flights can reach. What it shows may stay behind the real amount while something is on its way.
class IEarningTarget {
public:
    virtual ~IEarningTarget() = default;
    virtual kivo::EarningKind* EarningKind() const = 0; // none: only reached when it is named
    virtual bool Paused() const = 0;
    virtual void SetPaused(bool paused) = 0;
    virtual std::int64_t VisibleCurrency() const = 0;
    virtual void SetVisibleCurrency(std::int64_t amount) = 0;
    virtual Ref<Transform> AnimationTarget() const = 0; // where flights aim
    virtual Ref<Transform> ScaleTarget() const = 0;     // what pulses when something arrives

    virtual void OnAnimationStart(bool /*playSounds*/) {}
    virtual void OnTargetScaled(bool /*playSounds*/) {}
    virtual void OnFirstParticleHit(bool /*playSounds*/) {}
    virtual void OnParticleHit(bool /*accepted*/, bool /*playSounds*/) {}
    virtual void OnParticleSpawned(bool /*playSounds*/) {}
    virtual void OnLastParticleHit(bool /*playSounds*/) {}
};

// Pieces that fly from one point of the window to another. The object in the template only makes copies; a copy flies
// once and destroys itself. Whatever ends it early, it still reports its first and its last hit.
class IEarningAnimation {
public:
    virtual ~IEarningAnimation() = default;

    Event<> OnFirstParticleHit, OnLastParticleHit, OnParticleHit, OnParticleSpawned;
    Event<> OnTargetScaled; // the goal was made to pulse or wiggle

    virtual Ref<IEarningAnimation> Instantiate() = 0;
    // The path bends towards the points in between, if there are any.
    virtual void Set(Vec3 source, Vec3 target, const Ref<Transform>& scaleTransform,
                     const std::vector<Vec3>& bezierCurvePointsList) = 0;
    virtual void PositionWiggle() = 0; // the goal refuses a piece
    virtual void ScalePulse() = 0;     // the goal takes a piece
};

}
