#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/Particles.h"
#include "engine/sound/VideoPlayer.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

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

// Bends a thing whose material has the shader for it. Its fields may be animated.
class BendMesh : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("amplitude", amplitude)("frequency", frequency)("offsetSin", offsetSin); }
    void LateUpdate() override;

private:
    float amplitude = 0, frequency = 0, offsetSin = 0;
    Vec3 applied{0, 0, 0};
};

// Plays each pass of a film at another speed.
class RandomizeVideoPlaySpeed : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("SpeedOptions", SpeedOptions); }
    void Awake() override;

private:
    void ChangePlaybackSpeed();
    std::vector<float> SpeedOptions{1.0f, 1.2f, 1.4f, 1.8f};
};

// Shows a film in the picture beside it, and a still until it comes.
class TextureVideoPlayer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    int RTWidth = 256, RTHeight = 256;
    std::string FirstFrameTexture; // a picture
    std::shared_ptr<Texture> rt;
};

// A film pauses as long as dialogs are shown.
class StopVideoPlaybackIfADialogIsOpen : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(dialogManager); }
    void Awake() override { lastShownDialogCount = dialogManager->ShownDialogCount(); }
    void Update() override;

private:
    Ref<DialogManager> dialogManager;
    int lastShownDialogCount = 0;
    bool wasPlaying = false;
};

}
