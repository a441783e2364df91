#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Particles.h"
#include "engine/sound/AudioSource.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Gives the particles beside it one of several colours, another one each time: no two fireworks are the same.
class RandomTint : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("colors", colors).Required(); }
    void Awake() override;

private:
    std::vector<Color> colors;
};

// Particles that fly with the interface's camera.
class SetParticlesCustomSimSpaceToUiCamera : public KivoBehaviour {
public:
    void Inject(Container& c) override { c.WithId(camera, "UICamera"); }
    void Start() override;

private:
    Ref<Camera> camera;
};

// Takes an effect away once nothing of it is left. Looks once in 60 frames, each effect in another one.
class EffectEnd : public KivoBehaviour {
public:
    void Start() override;
    void LateUpdate() override;

protected:
    virtual bool IsOver() const = 0;
    Ref<ParticleSystem> system;

private:
    int checkTime = 0;
};

// When its particles are gone and its sounds, those below it included, are silent.
class KillWhenDead : public EffectEnd {
public:
    void Start() override;

protected:
    bool IsOver() const override;

private:
    std::vector<Ref<AudioSource>> audioSources;
};

// When no particle is there, even if more would come.
class KillWhenParticleCountIsZero : public EffectEnd {
protected:
    bool IsOver() const override { return system && (!system->IsAlive() || system->Particles().empty()); }
};

// Removes an effect that plays once.
class ParticleSystemAutoDestroy : public KivoBehaviour {
public:
    void Start() override { Owner().DestroyAfter(GetComponent<ParticleSystem>()->duration); }
};

}
