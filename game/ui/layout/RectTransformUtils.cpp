/*
 * Converts between the spaces of rectangles and the screen by finding the canvas that an object
 * stands on and the camera that shows it. The public methods differ in two choices that they pass
 * down: whether disabled canvases count, and whether a canvas in the world uses its camera. Both
 * end in CameraFor, and a null camera stands for an overlay.
 */
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/layout/ScreenUtils.h"

namespace kivo {

namespace {

enum class Search { Active, All };
enum class Through { ScreenCamera, AnyCamera }; // whether a canvas in the world is seen through its camera, too

// Begins with the object itself and climbs through its parents. With Search::Active a disabled
// canvas is passed over, and the climb goes on to the next one.
Ref<Canvas> NearestCanvas(const Transform& from, Search search) {
    for (const SceneObject* object = &from.Owner(); object; object = object->Parent())
        if (const Ref<Canvas> canvas = object->GetComponent<Canvas>();
            canvas && (search == Search::All || canvas->IsActiveAndEnabled()))
            return canvas;
    return {};
}

Ref<Camera> CameraFor(const Transform& from, Search search, Through through) {
    const Ref<Canvas> canvas = NearestCanvas(from, search);
    if (!canvas || (canvas->Root().mode == CanvasMode::World && through == Through::ScreenCamera))
        return {};
    return canvas->EventCamera();
}

Vec2 ToScreen(const Transform& from, Vec3 world, Search search, Through through) {
    return ScreenSpace::FromWorld(CameraFor(from, search, through).Get(), world);
}

}

Vec2 RectTransformUtils::GetRectAnchorScreenPosition(const Transform& transform) {
    return GetRectScreenPosition(transform, transform.Position());
}

Vec2 RectTransformUtils::GetRectCenterScreenPosition(const RectTransform& transform) {
    return GetRectScreenPosition(transform, Vec2(0.5f));
}

// Mixes the corners in world space, so it also holds for a turned rectangle. With corners at (0,
// 0) and (200, 100), uv (0.25, 0.5) gives left (0, 50), right (200, 50) and then (50, 50). Values
// outside 0 to 1 end on the edge.
Vec2 RectTransformUtils::GetRectScreenPosition(const RectTransform& transform, Vec2 uvLerp) {
    const Vec2 uv = glm::clamp(uvLerp, Vec2(0), Vec2(1));
    const auto [bottomLeft, topLeft, topRight, bottomRight] = transform.WorldCorners();
    const Vec3 left = glm::mix(bottomLeft, topLeft, uv.y), right = glm::mix(bottomRight, topRight, uv.y);
    return ToScreen(transform, glm::mix(left, right, uv.x), Search::Active, Through::AnyCamera);
}

Vec2 RectTransformUtils::GetRectScreenPosition(const Transform& context, Vec3 worldPosition) {
    return ToScreen(context, worldPosition, Search::Active, Through::ScreenCamera);
}

Vec2 RectTransformUtils::ScreenPointToLocalPointInRectangle(const RectTransform& rect, Vec2 screenPos) {
    const Ref<Camera> camera = CameraFor(rect, Search::All, Through::AnyCamera);
    return ScreenSpace::ToLocal(rect, screenPos, camera.Get()).value_or(Vec2(0));
}

Vec2 RectTransformUtils::DevicePixelsToLocalSizeInRectangle(const RectTransform& pointOfReference,
                                                            Vec2 screenSpaceVector) {
    const Vec2 points{ScreenUtils::DevicePixelsToScreenPointsX(screenSpaceVector.x),
                      ScreenUtils::DevicePixelsToScreenPointsY(screenSpaceVector.y)};
    // The difference of two points removes the offset of the rectangle's own origin: if (50, 0)
    // lands at (-275, -200) and (0, 0) at (-300, -200), the vector is (25, 0).
    return ScreenPointToLocalPointInRectangle(pointOfReference, points) -
        ScreenPointToLocalPointInRectangle(pointOfReference, Vec2(0));
}

// Takes the top right corner minus the bottom left one, so a rectangle turned by half a circle
// gives negative values.
Vec2 RectTransformUtils::GetScreenSpaceWidthHeight(const RectTransform& context) {
    const auto corners = context.WorldCorners();
    return ToScreen(context, corners[2], Search::All, Through::ScreenCamera) -
        ToScreen(context, corners[0], Search::All, Through::ScreenCamera);
}

// Copies neither parent, rotation nor scale. With stretched anchors the size still depends on the
// target's own parent.
void RectTransformExtensions::CopyValuesFrom(RectTransform& target, const RectTransform& source) {
    target.SetAnchors(source.AnchorMin(), source.AnchorMax());
    target.SetAnchoredPosition(source.AnchoredPosition());
    target.SetSizeDelta(source.SizeDelta());
    target.SetPivot(source.Pivot());
}

}
