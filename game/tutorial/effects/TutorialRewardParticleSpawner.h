#pragma once
#include "engine/draw/Camera.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// Lets rewards burst out of the place that the player touched last, above the raised cards, each with a higher note.
class TutorialRewardParticleSpawner : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialRewardParticles";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;
    void PlaySoundEffect();
    void SpawnRewardParticles();

private:
    Ref<Camera> mainCamera;
    Ref<Transform> particleTemplate;
    AssetRef<AudioUnit> TutorialRewardChips;
    Vec3 lastMousePos{0, 0, 0}; // pixels
    float rewardPitch = 1;
    Container* container = nullptr;
};

}
