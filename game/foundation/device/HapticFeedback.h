#pragma once
#include "engine/core/Enum.h"

namespace kivo {

KIVO_ENUM(ImpactFeedbackStyle, Heavy, Medium, Light, Rigid, Soft)

// What the hand feels.
class IHapticFeedback {
public:
    virtual ~IHapticFeedback() = default;
    virtual void Vibrate(ImpactFeedbackStyle style) = 0;
    virtual void SelectionChanged() = 0; // a short tick
};

}
