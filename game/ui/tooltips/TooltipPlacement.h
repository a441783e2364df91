#pragma once
#include "engine/ui/Canvas.h"

namespace kivo {

// Puts a tooltip's box at a point of the window and pushes it back inside the screen.
class TooltipPlacement {
public:
    // The margin is how much larger than it is the box counts. Answers its bounds, margin included, before the push.
    static Rect Place(RectTransform& tooltipRoot, Vec2 screenSpacePos, float margin);
};

}
