#include "game/tutorial/effects/TutorialScanlinesEffect.h"
#include "engine/core/Input.h"
#include "engine/motion/Tween.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/tutorial/effects/TutorialFades.h"
#include "game/tutorial/engine/TutorialResources.h"

namespace kivo {

void TutorialScanlinesEffect::Inject(Container& c) {
    c(tutorialResources).WithId(mainCamera, "MainCamera");
    container = &c;
}

void TutorialScanlinesEffect::Tick() {
    if (Input::WasKeyPressed(Key::Space) && KivoDebugCheck::IsDebugWeakCheck())
        isStarted ? StopEffect() : StartEffect();
}

void TutorialScanlinesEffect::FadeTo(float intensity) {
    Tween::Kill(scanlines.get());
    Tween::To([s = scanlines.get()] { return s->GetFloat("_Intensity"); },
              [s = scanlines.get()](float v) { s->SetFloat("_Intensity", v); }, intensity, 0.5f, mainCamera)
        .Ease(Ease::OutSine)
        .Tag(scanlines.get())
        .OnComplete(this, [this] {
            if (!isStarted)
                mainCamera->effect = nullptr;
        });
}

void TutorialScanlinesEffect::StartEffect() {
    if (std::exchange(isStarted, true))
        return;
    container->Get<TutorialFastForwardUI>()->Show();
    if (!scanlines) {
        scanlines = tutorialResources->scanlinesShader->Clone();
        scanlines->SetFloat("_Intensity", 0);
        scanlines->SetFloat("_ValueX", 13);
        scanlines->SetFloat("_Speed", -10);
    }
    mainCamera->effect = scanlines;
    FadeTo(0.4f);
}

void TutorialScanlinesEffect::StopEffect() {
    if (!std::exchange(isStarted, false))
        return;
    container->Get<TutorialFastForwardUI>()->Hide();
    FadeTo(0);
}

}
