/*
 * Remembers where the pointer was while the button was down and lets copies of a template burst
 * there. The sound is a call of its own, with the pitch rising by 0.07 each time: 1, 1.07, 1.14.
 */
#include "game/tutorial/effects/TutorialRewardParticleSpawner.h"
#include "engine/core/Container.h"
#include "game/foundation/device/KivoInput.h"

namespace kivo {

KIVO_COMPONENT(TutorialRewardParticleSpawner)

void TutorialRewardParticleSpawner::Describe(Fields& f) {
    f("particleTemplate", particleTemplate).Required()("TutorialRewardChips", TutorialRewardChips).Required();
}

void TutorialRewardParticleSpawner::Inject(Container& c) {
    c.WithId(mainCamera, "MainCamera");
    container = &c;
}

void TutorialRewardParticleSpawner::Awake() {
    particleTemplate->SetActive(false);
}

void TutorialRewardParticleSpawner::Update() {
    if (KivoInput::GetMouseButton(0))
        lastMousePos = KivoInput::mousePosition();
}

void TutorialRewardParticleSpawner::SpawnRewardParticles() {
    const Ref<SceneObject> burst = container->Instantiate(&particleTemplate->Owner());
    const float depth = mainCamera->WorldToScreen(GetTransform().Position()).z;
    // The depth follows the spawner's own distance from the camera, shortened to 0.7: at a
    // distance of 10 the burst appears at 7, in front of the spawner.
    burst->GetTransform().SetPosition(mainCamera->ScreenToWorld({lastMousePos.x, lastMousePos.y, 0.7f * depth}));
    burst->SetLayer("RaisedCards", true);
    burst->SetActive(true);
    burst->DestroyAfter(10);
}

void TutorialRewardParticleSpawner::PlaySoundEffect() {
    TutorialRewardChips->Play({}, rewardPitch);
    rewardPitch += 0.07f;
}

}
