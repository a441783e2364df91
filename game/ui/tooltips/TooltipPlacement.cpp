/*
 * Sets a box at a point of the window, measures it with its children in the parent's space, and
 * shifts it by as much as it sticks out of the parent's rectangle.
 */
#include "game/ui/tooltips/TooltipPlacement.h"

namespace kivo {

// Of a box and all that is seen below it, in the space of its parent.
static Rect BoundsInParent(const RectTransform& root, const RectTransform& parent) {
    // Starts inside out, so that the first corner sets both ends.
    Vec2 low(1e9f), high(-1e9f);
    for (const Ref<RectTransform>& rect : root.GetComponentsInChildren<RectTransform>())
        for (const Vec3& corner : rect->WorldCorners()) {
            const Vec2 point(parent.InverseTransformPoint(corner));
            low = glm::min(low, point);
            high = glm::max(high, point);
        }
    return {low, high - low};
}

Rect TooltipPlacement::Place(RectTransform& tooltipRoot, Vec2 screenSpacePos, float margin) {
    Canvas::UpdateAll(); // the box is as large as its text only now
    const auto& parent = dynamic_cast<const RectTransform&>(*tooltipRoot.Parent());
    tooltipRoot.SetLocalPosition(Vec3(ScreenSpace::ToLocal(parent, screenSpacePos, nullptr).value_or(Vec2(0)), 0));

    Rect bounds = BoundsInParent(tooltipRoot, parent);
    // Half the margin goes to each side: with 20, a box from 0 to 100 counts as -10 to 110.
    bounds = {bounds.min - Vec2(margin / 2), bounds.size + Vec2(margin)};
    const Rect& area = parent.GetRect();
    Vec2 push(0);
    for (int axis = 0; axis < 2; ++axis) {
        // In an area from 0 to 800, bounds from 750 to 850 give a push of -50.
        push[axis] += std::max(0.0f, area.min[axis] - bounds.min[axis]);
        push[axis] -= std::max(0.0f, bounds.min[axis] + bounds.size[axis] - area.min[axis] - area.size[axis]);
    }
    tooltipRoot.SetLocalPosition(tooltipRoot.LocalPosition() + Vec3(push, 0));
    return bounds;
}

}
