#pragma once
#include "engine/ui/Selectable.h"

namespace kivo {

// Finds and clicks buttons as a person could.
struct AutomatedTestingUtils {
    static std::string ObjectPathStr(const Component& thing) { return thing.Owner().Path(); }
    static std::string ButtonStr(const Selectable& button); // its path and what it says
    static Ref<Selectable> GetClickableButtonUnderPos(Vec2 screen);
    static bool IsButtonClickable(const Selectable& button);
    static void SimulateButtonClick(const Ref<Selectable>& button, std::optional<Vec2> screen = {});
    static bool SimulateButtonClick(Vec2 screen); // false where there is none
};

}
