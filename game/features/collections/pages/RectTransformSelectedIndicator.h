#pragma once
#include "engine/core/RectTransform.h"
#include "engine/motion/Tween.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Slides a marker to the chosen one of its siblings.
class RectTransformSelectedIndicator : public KivoBehaviour {
public:
    enum class Priority { Low, High };
    void Describe(Fields& f) override;
    void OnEnable() override { jumps = true; }
    void LateUpdate() override;

    void SetSelected(const Ref<RectTransform>& target, Priority priority);

private:
    void Slide();

    Ref<RectTransform> _selectedItemIndicator, selected;
    Tween slide;
    Priority slidePriority = Priority::High;
    bool jumps = true; // until it has stood on its first target
};

}
