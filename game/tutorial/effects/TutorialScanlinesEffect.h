#pragma once
#include "engine/core/Container.h"
#include "game/ui/effects/MaterialEffects.h"

namespace kivo {

class TutorialResources;

// Lines that run over the table's picture, as on a recording that is wound forward. Testers switch it with the space
// key.
class TutorialScanlinesEffect : public Mortal, public Tickable {
public:
    void Inject(Container& c);
    void Tick() override;
    void StartEffect();
    void StopEffect();

private:
    void FadeTo(float intensity);

    Ref<Camera> mainCamera;
    Container* container = nullptr;
    TutorialResources* tutorialResources = nullptr;
    Ref<ShaderEffect_Scanlines> scanlines; // on the camera from the first time on
    bool isStarted = false;
};

}
