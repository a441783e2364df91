#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Camera.h"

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
    std::shared_ptr<Material> scanlines; // on the camera while it is seen
    bool isStarted = false;
};

}
