#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Progress in steps, each of which switches objects on and off.
class IntSlider : public KivoBehaviour {
public:
    struct SliderStage {
        std::vector<Ref<SceneObject>> objectsToEnable, objectsToDisable;
        void Describe(Fields& f) { f("objectsToEnable", objectsToEnable)("objectsToDisable", objectsToDisable); }
    };
    void Describe(Fields& f) override { f("stage", stage)("sliderStages", sliderStages); }
    int Stage() const { return stage; }
    void SetStage(int value); // steps reached
    void RefreshObjects();

private:
    int stage = 0;
    std::vector<SliderStage> sliderStages;
};

}
