/*
 * Turns the fast-forward look on and off: the sign fades by itself, while the scanlines on the
 * main camera change their intensity. Both follow isStarted, so a second start or stop in a row
 * does nothing.
 */
#include "game/tutorial/effects/TutorialScanlinesEffect.h"
#include "engine/core/Input.h"
#include "engine/motion/Tween.h"
#include "game/tutorial/effects/TutorialFades.h"
#include "game/tutorial/engine/TutorialResources.h"

namespace kivo {

void TutorialScanlinesEffect::Inject(Container& c) {
    c(tutorialResources).WithId(mainCamera, "MainCamera");
    container = &c;
}

void TutorialScanlinesEffect::Tick() {
    if (Input::WasKeyPressed(Key::Space) && Device::Current().isDebugBuild)
        isStarted ? StopEffect() : StartEffect();
}

// On completion isStarted decides whether the effect stays enabled, so one callback serves both
// directions: after a fade to 0.4 it stays on, after a fade to 0 it goes off.
void TutorialScanlinesEffect::FadeTo(float intensity) {
    Tween::Kill(scanlines);
    Tween::To(scanlines, &ShaderEffect_Scanlines::scanlineIntensity, intensity, 0.5f)
        .Ease(Ease::OutSine)
        .OnComplete(this, [this] { scanlines->SetEnabled(isStarted); });
}

void TutorialScanlinesEffect::StartEffect() {
    if (std::exchange(isStarted, true))
        return;
    container->Get<TutorialFastForwardUI>()->Show();
    if (!scanlines) {
        scanlines = mainCamera->Owner().AddComponent<ShaderEffect_Scanlines>();
        scanlines->scanlinesShader = tutorialResources->scanlinesShader;
        // Starts at 0 so that the first fade begins with invisible lines.
        scanlines->scanlineIntensity = 0;
        scanlines->scanlineWidth = 13;
        scanlines->speed = -10;
    }
    scanlines->SetEnabled(true);
    FadeTo(0.4f);
}

void TutorialScanlinesEffect::StopEffect() {
    if (!std::exchange(isStarted, false))
        return;
    container->Get<TutorialFastForwardUI>()->Hide();
    FadeTo(0);
}

}
