/*
 * Carries a point from one camera's picture into another's space: the first camera projects it to
 * the screen or viewport, and the second turns that back into a position.
 * SetPositionToWorldSpaceTransform does so once in Start, the others again in every LateUpdate.
 */
#include "game/ui/cameras/SeenPlaces.h"

namespace kivo {

KIVO_COMPONENT(SetPositionToWorldSpaceTransform)
KIVO_COMPONENT(SetScreenSpacePositionToRectTransform)
KIVO_COMPONENT(AttachCameraPoint)

void SetPositionToWorldSpaceTransform::Inject(Container& c) {
    c.WithId(mainCamera, "MainCamera").WithId(UICamera, "UICamera");
}

void SetPositionToWorldSpaceTransform::Start() {
    const Vec2 screen(mainCamera->WorldToScreen(WorldLocator->Position()));
    // The cast is to a reference and throws if the parent is no RectTransform, so this object must
    // lie directly below one.
    const auto& parent = dynamic_cast<const RectTransform&>(*GetTransform().Parent());
    // If the point can't be placed on the parent, the object goes to the parent's local origin.
    GetTransform().SetLocalPosition({ScreenSpace::ToLocal(parent, screen, UICamera.Get()).value_or(Vec2(0)), 0});
}

void SetScreenSpacePositionToRectTransform::Follow() {
    if (!cameraTarget || !ObjectToTrack)
        return;
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    const Ref<Camera> viewer = canvas ? canvas->Root().camera : nullptr;
    if (!viewer)
        return Log::Error("Canvas does not have a world camera property assigned!");
    const Vec2 screen(cameraTarget->WorldToScreen(ObjectToTrack->Position()));
    // Without a result the object keeps its last position.
    if (const auto place = ScreenSpace::ToWorld(GetRect(), screen, viewer.Get()))
        GetTransform().SetPosition(*place);
}

void AttachCameraPoint::Initialize(Ref<Transform> newTarget, Ref<Camera> newCameraUI, Ref<Camera> newCameraCharacter) {
    target = std::move(newTarget);
    cameraUI = std::move(newCameraUI);
    cameraCharacter = std::move(newCameraCharacter);
}

void AttachCameraPoint::LateUpdate() {
    // From the one camera's picture to the other's; both may be of different size.
    const Vec3 seen = cameraUI->WorldToViewport(target->Position());
    const Rect pixels = cameraCharacter->PixelRect();
    // Seen at (0.5, 0.25), with pixels starting at (100, 0) and 400 x 800 in size, the point is
    // (300, 200). The depth seen by the first camera is used for the second as well.
    GetTransform().SetPosition(cameraCharacter->ScreenToWorld({pixels.min + Vec2(seen) * pixels.size, seen.z}));
}

}
