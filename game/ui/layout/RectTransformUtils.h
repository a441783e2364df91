#pragma once
#include "engine/ui/Canvas.h"

namespace kivo {

// Between rectangles on canvases and pixels of the window, counted from its lower left corner. Something that stands on
// no canvas counts as if it stood on an overlay.
class RectTransformUtils {
public:
    static Vec2 GetRectAnchorScreenPosition(const Transform& transform); // of its pivot
    static Vec2 GetRectCenterScreenPosition(const RectTransform& transform);
    // u from the left edge, v from the bottom, both from 0 to 1.
    static Vec2 GetRectScreenPosition(const RectTransform& transform, Vec2 uvLerp);
    static Vec2 GetRectScreenPosition(const Transform& context, Vec3 worldPosition);

    // In the rectangle's own space; (0, 0) where the view runs along it.
    static Vec2 ScreenPointToLocalPointInRectangle(const RectTransform& rect, Vec2 screenPos);
    static Vec2 DevicePixelsToLocalSizeInRectangle(const RectTransform& pointOfReference, Vec2 screenSpaceVector);
    static Vec2 GetScreenSpaceWidthHeight(const RectTransform& context);
};

class RectTransformExtensions {
public:
    static void CopyValuesFrom(RectTransform& target, const RectTransform& source);
};

// The rectangle of an object or component; none for what stands in the 3D world.
class RectTransformGetters {
public:
    static Ref<RectTransform> GetRectTransform(const SceneObject& object) {
        return object.GetComponent<RectTransform>();
    }
    static Ref<RectTransform> GetRectTransform(const Component& component) {
        return GetRectTransform(component.Owner());
    }
};

}
