/*
 * Carries out the general steps that need more than a line in the header: waiting for a scene or a
 * touch, playing a sound, running an action and reporting progress.
 */
#include "game/tutorial/stages/GenericStages.h"
#include "engine/core/Format.h"
#include "engine/core/Scenes.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/device/KivoInput.h"
#include "game/services/analytics/Analytics.h"

namespace kivo {

TutorialStage::Result TutorialStage_WaitForSceneChange::Tick(float) {
    // The name alone isn't enough: loading must be over too before the next step looks for things
    // in the scene.
    return DoneWhen(Scenes::ActiveName() == sceneName && !Scenes::IsLoading());
}

void TutorialStage_PlaySound::Begin() {
    SoundManager2D::playOneShotSound(clip);
}

TutorialStage::Result TutorialStage_TouchToSkip::Tick(float) {
    return DoneWhen(KivoInput::GetMouseButtonDown(0));
}

void TutorialStage_Action::Begin() {
    Guard("tutorial action", [&] {
        if (onBegin)
            onBegin();
        if (onBeginWithContainer)
            onBeginWithContainer(*scene);
    });
}

void TutorialStage_Analytics::Begin() {
    const std::string event = "TutorialStage_" + tag;
    // Debug builds write the event to the log instead, so test runs don't count as players.
    if (Device::Current().isDebugBuild)
        Log::Info(Format("ANALYTICS: {0}", event));
    else
        Analytics::Event(event);
}

}
