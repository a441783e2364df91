/*
 * Draws living particles towards a target, and separately tells listeners when particles are born
 * and die. Once a frame the attractor moves the system to its source, then brakes and pulls the
 * particles one by one, working in world space and writing positions back in the system's own
 * space. Offsets are remembered by particle seed and dropped when the particle dies. The callbacks
 * part uses custom.x of a particle as its mark: 0 means that its birth has not been told yet.
 */
#include "game/ui/earning/ParticleAttractor.h"
#include "engine/core/Time.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(ParticleAttractor)
KIVO_COMPONENT(ParticleSystemCallbacks)

void ParticleAttractor::Describe(Fields& f) {
    f("sourceParticleSystem", sourceParticleSystem)("source", source)("target", target)("speed", speed);
    f("velocityDecelerationOverTime", velocityDecelerationOverTime)("lerpSpeedOverFixedTime", lerpSpeedOverFixedTime);
    f("_addStartOffsetToTarget", _addStartOffsetToTarget)("particleOffsetUsageInTime", particleOffsetUsageInTime);
    f("_timeAtWhichToSampleOffsetsSeconds", _timeAtWhichToSampleOffsetsSeconds);
    f("_initialIgnoreTimeSeconds", _initialIgnoreTimeSeconds);
}

void ParticleAttractor::Start() {
    _startTime = Time::Now();
    // LateUpdate uses the system without checking it, so the component has to switch itself off
    // here when there is none.
    if (!sourceParticleSystem || !target) {
        LogUtil::LogError(sourceParticleSystem ? "Target is null." : "ParticleSystem is null.");
        return SetEnabled(false);
    }
    sourceParticleSystem->Died().Subscribe(
        this, [this](const Particle& gone) { _initialParticleOffsetByRandomSeed.erase(gone.seed); });
}

void ParticleAttractor::LateUpdate() {
    // Must come before the matrices are taken, or they would describe last frame's place.
    if (source)
        sourceParticleSystem->GetTransform().SetPosition(source->Position());
    if (sourceParticleSystem->Particles().empty() || !target)
        return;
    const Mat4 toWorld = sourceParticleSystem->SpaceToWorld(), toSpace = glm::inverse(toWorld);
    for (Particle& particle : sourceParticleSystem->Particles())
        Pull(particle, toWorld, toSpace);
}

void ParticleAttractor::Pull(Particle& particle, const Mat4& toWorld, const Mat4& toSpace) {
    // With a lifetime of 2 and 1.5 remaining, age is 0.5 and share 0.25. Braking is read by age,
    // the pull by share.
    const float age = particle.startLifetime - particle.remainingLifetime, share = age / particle.startLifetime;
    const Vec3 world(toWorld * Vec4(particle.position, 1));
    const Vec3 goal = target->Position() + OffsetOf(particle, world, age, share);

    if (Time::Now() - _startTime >= _initialIgnoreTimeSeconds) {
        const float slowness = velocityDecelerationOverTime.Evaluate(age) * Time::Delta();
        const float length = glm::length(particle.velocity);
        // A speed of 3 with a slowness of 0.5 becomes 2.5. A slowness at or above the speed stops
        // the particle instead of turning it round.
        particle.velocity = length > slowness ? particle.velocity * (1 - slowness / length) : Vec3(0);
    }
    // Never past the goal, however long a frame takes.
    const float pull = std::min(speed * Time::Delta() * lerpSpeedOverFixedTime.Evaluate(share), 1.0f);
    // At speed 6, a frame of 0.02 and a factor of 0.5, pull is 0.06: the particle covers 6% of
    // what is left.
    particle.position = Vec3(toSpace * Vec4(SlerpUnclamped(world, goal, pull), 1));
}

Vec3 ParticleAttractor::OffsetOf(const Particle& particle, Vec3 world, float age, float share) {
    if (!_addStartOffsetToTarget)
        return Vec3(0);
    if (const auto known = _initialParticleOffsetByRandomSeed.find(particle.seed);
        known != _initialParticleOffsetByRandomSeed.end())
        return known->second * particleOffsetUsageInTime.Evaluate(share);
    // The frame that takes the sample still returns no offset; the stored one is used from the
    // next call on.
    if (age > _timeAtWhichToSampleOffsetsSeconds)
        _initialParticleOffsetByRandomSeed[particle.seed] = sourceParticleSystem->GetTransform().Position() - world;
    return Vec3(0);
}

Vec3 SlerpUnclamped(Vec3 from, Vec3 to, float share) {
    const float a = glm::length(from), b = glm::length(to);
    if (a < 1e-4f || b < 1e-4f)
        return glm::mix(from, to, share);
    const Vec3 start = from / a, end = to / b;
    // Rounding can push the dot product slightly beyond 1, for which acos has no result.
    const float angle = std::acos(glm::clamp(glm::dot(start, end), -1.0f, 1.0f));
    const float sine = std::sin(angle);
    if (sine < 1e-4f) // the same or the opposite direction
        return glm::mix(from, to, share);
    const Vec3 direction = (start * std::sin((1 - share) * angle) + end * std::sin(share * angle)) / sine;
    return direction * glm::mix(a, b, share);
}

// --- births and deaths

void ParticleSystemCallbacks::Awake() {
    ps = GetComponent<ParticleSystem>();
    ps->Died().Subscribe(this, &ParticleSystemCallbacks::Died);
}

void ParticleSystemCallbacks::LateUpdate() {
    for (std::size_t i = 0; i < ps->Particles().size(); ++i) { // a listener may emit more
        if (ps->Particles()[i].custom.x != 0)
            continue;
        // Counting up first makes the first number 1, so 0 stays free as the mark. The listener
        // gets a copy, since emitting more may move the stored particles.
        ps->Particles()[i].custom = Vec4(++uniqueID, 0, 0, 0);
        OnParticleBirth.RaiseGuarded("a particle's birth", Particle(ps->Particles()[i]));
    }
}

void ParticleSystemCallbacks::Died(const Particle& particle) {
    if (particle.custom.x == 0) // it lived for less than a frame
        OnParticleBirth.RaiseGuarded("a particle's birth", particle);
    OnParticleDeath.RaiseGuarded("a particle's death", particle);
}

bool ParticleSystemCallbacks::IsOver() const {
    // A single burst at 0 with the clock at 0.3 and no rate brings nothing more. A looping system
    // that plays and has a burst is never over.
    const bool more = ps->IsPlaying() &&
        (ps->rate > 0 || std::any_of(ps->bursts.begin(), ps->bursts.end(), [this](const auto& burst) {
                          return ps->loop || burst.time >= ps->Clock();
                      }));
    return ps->Particles().empty() && !more;
}

}
