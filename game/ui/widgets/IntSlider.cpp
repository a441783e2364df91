/*
 * Shows how many stages are reached: SetStage keeps the number between 0 and the count of stages,
 * then RefreshObjects switches the objects of each.
 */
#include "game/ui/widgets/IntSlider.h"

namespace kivo {

KIVO_COMPONENT(IntSlider)

void IntSlider::SetStage(int value) {
    stage = std::clamp(value, 0, static_cast<int>(sliderStages.size()));
    RefreshObjects();
}

void IntSlider::RefreshObjects() {
    const auto set = [](const std::vector<Ref<SceneObject>>& objects, bool active) {
        for (const Ref<SceneObject>& object : objects)
            if (object)
                object->SetActive(active);
    };
    for (std::size_t i = 0; i < sliderStages.size(); ++i) {
        // With stage 2, indexes 0 and 1 are reached.
        const bool reached = static_cast<int>(i) < stage;
        set(sliderStages[i].objectsToEnable, reached);
        set(sliderStages[i].objectsToDisable, !reached);
    }
}

}
