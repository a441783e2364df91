/*
 * Derives a camera's orthographic size, position or viewport from what it has to show, copies
 * settings between cameras, and shakes transforms. The size of an orthographic camera is half the
 * height it sees, so a wanted width becomes a size when divided by twice the aspect ratio.
 * Components working in LateUpdate repeat this every frame and so follow a changing window or
 * target, while CameraFitWidth fits once in Start. Both shaking components go through ShakeMore.
 */
#include "game/ui/cameras/CameraFitting.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/ui/input/Contacts.h"

namespace kivo {

KIVO_COMPONENT(CameraAlignWithMap)
KIVO_COMPONENT(CameraViewFitUI)
KIVO_COMPONENT(CameraViewportFit)
KIVO_COMPONENT(CameraFitWidth)
KIVO_COMPONENT(CameraSetOpaqueSortMode)
KIVO_COMPONENT(CopyCameraProperties)
KIVO_COMPONENT(CameraShakerMainMenu)
KIVO_COMPONENT(CameraShake)

void CameraAlignWithMap::Describe(Fields& f) {
    f("cam", cam)("MapSpriteTransform", MapSpriteTransform)("markerLeft", markerLeft)("markerRight", markerRight);
    f("markerTop", markerTop)("OrtographicSizePadding", OrtographicSizePadding);
}

void CameraAlignWithMap::AlignWithMap() {
    if (!cam)
        cam = GetComponent<Camera>();
    // A markerLeft that is already set skips the search for all three, so whoever assigns it must
    // assign the other two as well.
    if (!markerLeft && MapSpriteTransform) {
        markerLeft = MapSpriteTransform->FindChild("CameraMarkers/markerLeft");
        markerRight = MapSpriteTransform->FindChild("CameraMarkers/markerRight");
        markerTop = MapSpriteTransform->FindChild("CameraMarkers/markerTop");
    }
    if (!markerLeft)
        return;
    const float left = markerLeft->Position().x, right = markerRight->Position().x;
    // Markers at x = -4 and 6 with an aspect of 0.5 give a size of 10 / (2 * 0.5) = 10 and a
    // centre at x = 1. With the top marker at y = 12 the camera stands at y = 2.
    const float size = (right - left) / (2 * cam->Aspect());
    Transform& eye = cam->GetTransform();
    eye.SetPosition({(left + right) / 2, markerTop->Position().y - size, eye.Position().z});
    // The padding comes in after the position is set, so the view grows evenly around the same
    // centre. With size 10, aspect 0.5 and padding 0.1 it reaches 1 unit above the top marker and
    // 0.5 beyond each side marker.
    cam->orthographicSize = size * (1 + OrtographicSizePadding);
}

void CameraViewFitUI::Describe(Fields& f) {
    f("Target", Target)
        .Required()("CameraUI", CameraUI)("ClampToLeft", ClampToLeft)("ShiftX", ShiftX)("ShiftY", ShiftY);
}

void CameraViewFitUI::Start() {
    const Ref<Canvas> canvas = Target->GetComponentInParent<Canvas>();
    // A camera assigned by hand wins over the one of the canvas.
    if (!CameraUI && canvas)
        CameraUI = canvas->EventCamera();
}

void CameraViewFitUI::LateUpdate() {
    // Corners 0 and 2 are opposite ones, so their difference on the screen is the size of the
    // viewport. That fits only while the target is not rotated.
    const auto corners = Target->WorldCorners();
    const Vec2 low = ScreenSpace::FromWorld(CameraUI.Get(), corners[0]);
    const Vec2 high = ScreenSpace::FromWorld(CameraUI.Get(), corners[2]);
    // ClampToLeft and the shifts move the origin and leave the size alone: a target from x = 100
    // to 400 becomes 0 to 300 when clamped, not 0 to 400.
    GetComponent<Camera>()->viewport = Rect{{ShiftX + (ClampToLeft ? 0 : low.x), low.y + ShiftY}, high - low};
}

void CameraViewportFit::LateUpdate() {
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    const float shape = TargetWidth / TargetHeight;
    // The default shape is 1080 / 1920 = 0.5625. A window of 1080 x 2400 has 0.45, which is
    // narrower, so the height becomes 1080 / 0.5625 = 1920 and the upper 480 pixels stay outside.
    // A wider window is used whole.
    GetComponent<Camera>()->viewport = Rect{{0, 0}, {width, width / height < shape ? width / shape : height}};
}

void CameraFitWidth::Start() {
    const Ref<Camera> camera = GetComponent<Camera>();
    // A box 8 wide with an aspect of 0.5 gives a size of 8. The aspect is read only here, so a
    // later change of the window does not alter the fit.
    camera->orthographicSize = GetComponent<BoxCollider2D>()->WorldBounds().Width() / (2 * camera->Aspect());
}

void CameraSetOpaqueSortMode::OnEnable() {
    GetComponent<Camera>()->opaqueSorting = opaqueSortMode;
    Log::Info("Set sort mode to " + EnumName(opaqueSortMode));
}

void CopyCameraProperties::Describe(Fields& f) {
    f("Source", Source)("target", target)("PixelRect", PixelRect)("OrtographicSize", OrtographicSize);
    // The copying of the transform is described under the name "Transform", though the member is
    // CopyTransform; the two names have to be kept apart when renaming.
    f("FieldOfView", FieldOfView)("Transform", CopyTransform)("ProjectionMatrix", ProjectionMatrix);
    f("CullingMask", CullingMask);
}

void CopyCameraProperties::CopyNow() {
    // Without an assigned target the camera on this object is taken and kept for later calls.
    if (!target)
        target = GetComponent<Camera>();
    if (!Source)
        return Log::Error("CopyCameraProperties is missing Source Camera");
    if (PixelRect)
        target->viewport = Source->viewport;
    if (OrtographicSize)
        target->orthographicSize = Source->orthographicSize;
    if (FieldOfView)
        target->fieldOfView = Source->fieldOfView;
    if (CopyTransform) {
        // Position and rotation are copied in world space but the scale relative to the parent, so
        // under differently scaled parents the two end up with different world scales.
        target->GetTransform().SetPosition(Source->GetTransform().Position());
        target->GetTransform().SetRotation(Source->GetTransform().Rotation());
        target->GetTransform().SetLocalScale(Source->GetTransform().LocalScale());
    }
    if (ProjectionMatrix)
        target->projection = Source->ProjectionMatrix();
    if (CullingMask)
        target->layers = Source->layers;
}

// --- shakes

// On top of a shake that still runs, and yet the camera comes to rest where it belongs.
static void ShakeMore(Transform& camera, float strength, float seconds, Shaking style) {
    Tween::ShakePosition(camera, Vec3(strength), seconds, style).Blended();
}

void CameraShakerMainMenu::Describe(Fields& f) {
    f("camera3dShake", camera3dShake)("cameraUiShake", cameraUiShake)("shake3D", shake3D)("shakeUI", shakeUI);
    f("ShakeError", &CameraShakerMainMenu::ShakeError);
}

void CameraShakerMainMenu::ShakeError() {
    // The two transforms shake for the same half second, each with its own strength, vibrato and
    // randomness. Both must be assigned.
    ShakeMore(*camera3dShake, shake3D.strength, 0.5f, {shake3D.vibrato, shake3D.randomness, true});
    ShakeMore(*cameraUiShake, shakeUI.strength, 0.5f, {shakeUI.vibrato, shakeUI.randomness, true});
}

void CameraShake::Shake(float scale, float duration) {
    // 10 and 90 are the vibrato and randomness that CameraShakerMainMenu::Strength has as
    // defaults; only strength and duration are left to the caller.
    ShakeMore(GetTransform(), scale, duration, {10, 90, true});
}

}
