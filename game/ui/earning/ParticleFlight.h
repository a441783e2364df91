#pragma once
#include "engine/motion/Tween.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/ui/earning/IEarning.h"
#include "game/ui/earning/ParticleAttractor.h"

namespace kivo {

// Puts an emitter and the place that attracts its particles at two points of the window, then lets it burst.
class UIParticlesSourceAndTarget : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(frameRateControl); }
    void Start() override;

    void Set(Vec3 sourceScreenPos, Vec3 targetScreenPos, std::vector<Vec3> bezierCurvePositionsList = {});
    void Set(const Transform& sourceTransform, const Transform& targetTransform);

private:
    Routine Show(Vec3 from, Vec3 to, std::vector<Vec3> bend);
    void MoveTargetAlong(std::vector<Vec3> controlPoints);

    IFrameRateControl* frameRateControl = nullptr;
    Ref<ParticleSystem> sourceParticleSystem;
    Ref<RectTransform> source, target;
    bool autoDestroy = true;
    bool _useBezierCurves = false; // the goal itself travels, and the particles follow it
};

// The usual flight: a burst of coins or charges. A particle arrives when its life is over.
//
//   <ShakeOnParticleHit sourceAndTarget="#flight" particleSystemCallbacks="#coins"/>
//
// See content/ui/earning: the emitter's duration must leave its last particle time to arrive.
class ShakeOnParticleHit : public KivoBehaviour, public IEarningAnimation {
public:
    static constexpr float DELAY_BETWEEN_HITS_SCALE = 0.1f;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { _instantiator = &c; }
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    Ref<IEarningAnimation> Instantiate() override;
    void Set(Vec3 sourcePos, Vec3 targetPos, const Ref<Transform>& scaleTransform,
             const std::vector<Vec3>& bezierCurvePointsList) override;
    void Set(const Transform& sourceTransform, const Transform& targetTransform, const Ref<Transform>& scaleTransform);
    void ScalePulse() override;
    void PositionWiggle() override;

private:
    void ParticleArrived();
    void TellFirstHit();
    void TellLastHit();

    Container* _instantiator = nullptr;
    Ref<UIParticlesSourceAndTarget> sourceAndTarget;
    Ref<ParticleSystemCallbacks> particleSystemCallbacks;
    bool _workOnParticleSystemCallbacks = true; // pulses at every arrival by itself
    float _minWigglePosOffset = 5, _maxWigglePosOffset = 15;
    float _moveTimeAwayFromMiddle = 0.05f, _moveTimeBackToMiddle = 0.06f, _delayBetweenHitsWiggle = 0.05f;
    Ease _easeAwayFromMiddle = Ease::Linear, _easeBackToMiddle = Ease::Linear;

    bool flying = false, didHit = false, didEnd = false;
    Ref<Transform> scaleOnHit;
    double lastHitTime = -1;
    Tween pulse, wiggle;
    Ref<RectTransform> _targetRt;
    Vec2 _originalPos{0, 0};
};

}
