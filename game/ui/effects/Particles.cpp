/*
 * Tints particles, ties them to a camera's space and destroys effects that are over.
 * EffectEnd::Start must run before the late updates, since it finds the system and draws the frame
 * for the checks; the subclasses decide through IsOver what counts as over.
 */
#include "game/ui/effects/Particles.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(RandomTint)
KIVO_COMPONENT(SetParticlesCustomSimSpaceToUiCamera)
KIVO_COMPONENT(KillWhenDead)
KIVO_COMPONENT(KillWhenParticleCountIsZero)
KIVO_COMPONENT(ParticleSystemAutoDestroy)

void RandomTint::Awake() {
    if (!colors.empty())
        GetComponent<ParticleSystem>()->color =
            colors[static_cast<std::size_t>(Random::Shared().Below(static_cast<int>(colors.size())))];
}

void SetParticlesCustomSimSpaceToUiCamera::Start() {
    const Ref<ParticleSystem> system = GetComponent<ParticleSystem>();
    system->space = ParticleSpace::Custom;
    system->customSpace = &camera->GetTransform();
}

static constexpr int framesBetweenChecks = 60;

void EffectEnd::Start() {
    system = GetComponent<ParticleSystem>();
    // An effect that draws 17 looks at frames 17, 77, 137 and so on.
    checkTime = Random::Shared().Below(framesBetweenChecks);
}

// After the particles have moved: a new effect has its first ones by now.
void EffectEnd::LateUpdate() {
    if (Time::Frame() % framesBetweenChecks == checkTime && IsOver())
        Owner().Destroy();
}

void KillWhenDead::Start() {
    EffectEnd::Start();
    audioSources = GetComponentsInChildren<AudioSource>();
}

bool KillWhenDead::IsOver() const {
    // An object with neither particles nor sounds is never over, so it isn't destroyed. Empty
    // references among the sources count as silent.
    if ((!system && audioSources.empty()) || (system && system->IsAlive()))
        return false;
    return std::none_of(audioSources.begin(), audioSources.end(),
                        [](const Ref<AudioSource>& source) { return source && source->IsPlaying(); });
}

}
