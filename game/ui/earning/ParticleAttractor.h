#pragma once
#include "engine/draw/Particles.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Pulls particles to a place: at first they fly as they were thrown, then slower, then they are drawn in.
class ParticleAttractor : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void LateUpdate() override;

    const Ref<Transform>& Target() const { return target; }
    void SetTarget(Ref<Transform> value) { target = std::move(value); }

private:
    void Pull(Particle& particle, const Mat4& toWorld, const Mat4& toSpace);
    Vec3 OffsetOf(const Particle& particle, Vec3 world, float age, float share);

    Ref<ParticleSystem> sourceParticleSystem;
    Ref<Transform> source, target;                                  // the system follows its source, if there is one
    Curve velocityDecelerationOverTime = Curve::Linear(0, 0, 1, 1); // units a second, every second, by age
    Curve lerpSpeedOverFixedTime = Curve::Linear(0, 0, 1, 1);       // a factor, by the share of its life
    float speed = 6;
    bool _addStartOffsetToTarget = false; // particles keep their distance from each other
    Curve particleOffsetUsageInTime = Curve::Linear(0, 0, 1, 1);
    float _timeAtWhichToSampleOffsetsSeconds = 0.1f, _initialIgnoreTimeSeconds = 0;

    std::unordered_map<std::uint32_t, Vec3> _initialParticleOffsetByRandomSeed;
    double _startTime = 0;
};

// Tells of every particle that is born and of every one whose time is over.
class ParticleSystemCallbacks : public KivoBehaviour {
public:
    Event<const Particle&> OnParticleBirth, OnParticleDeath;
    void Awake() override;
    void LateUpdate() override;
    bool IsOver() const; // nothing flies and nothing will come

private:
    void Died(const Particle& particle);
    Ref<ParticleSystem> ps;
    std::uint32_t uniqueID = 0;
};

// From one direction and distance to another, both seen from the origin: a curve rather than a line.
Vec3 SlerpUnclamped(Vec3 from, Vec3 to, float share);

}
