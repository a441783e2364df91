/*
 * Keeps rectangles and cameras clear of the strip that a phone's notch takes from the screen. The
 * helper's Tick compares orientation, screen size and notch with the last values and raises an
 * event when they differ. Followers adjust once as they begin and then again with each event. They
 * ask the helper for the notch or for reduced bounds and turn the answer into anchors, a viewport
 * or a shift.
 */
#include "game/ui/layout/SafeArea.h"
#include "engine/core/Time.h"
#include "engine/draw/Screen.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(RectTransformSafeAreaAdjuster)
KIVO_COMPONENT(CameraSafeAreaAdjuster)
KIVO_COMPONENT(CameraTransformSafeAreaAdjuster)

SafeAreaHelper::SafeAreaHelper(std::vector<ScreenOrientation> allowedScreenOrientations)
    : allowed(std::move(allowedScreenOrientations)) {
    if (!KivoDebugCheck::IsDebugWeakCheck())
        return;
    std::string names;
    for (const ScreenOrientation orientation : allowed)
        names += (names.empty() ? "" : ",") + EnumName(orientation);
    LogUtil::Log("Initialized with " + names);
}

void SafeAreaHelper::Tick() {
    // Looks only at every thirtieth frame, so at 60 frames a second a change is noticed within
    // half a second.
    if (Time::Frame() % 30 != 0)
        return;
    const ScreenOrientation now = Device::Current().orientation;
    if (now != CurrentOrientation) {
        LogUtil::Log("Changed orientation: {0} => {1}", EnumName(CurrentOrientation), EnumName(now));
        CurrentOrientation = now;
        // Forces the event after a turn. From LandscapeLeft to LandscapeRight, width, height and
        // notch can all stay equal although the notch has changed sides.
        measured = Vec3(0);
    }
    // Measured after the orientation is stored, because GetNotchSize picks the side by it.
    const Vec3 size(Screen::Width(), Screen::Height(), GetNotchSize()); // a desktop's window changes, too
    if (std::exchange(measured, size) != size)
        OnShouldUpdateSafeArea.RaiseGuarded("safe area");
    if (std::find(allowed.begin(), allowed.end(), now) != allowed.end() || !Device::Current().IsMobilePlatform())
        return;
    if (now == ScreenOrientation::AutoRotation)
        LogUtil::Log("Ignoring autoRotation orientation.");
    else
        LogUtil::LogWarning("Cannot handle orientation: {0}", EnumName(now));
}

// The safe area is counted from the lower left, so in Portrait the notch lies between its upper
// edge and the screen's: a height of 2500 and an edge at 2400 give 100, of which iOS keeps 70.
// Orientations without a case give 0.
float SafeAreaHelper::GetNotchSize() const {
    const Platform platform = Device::Current().platform;
    const Rect safe = Screen::SafeArea();
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    constexpr float covered = 0.7f; // of the strip that iOS reserves
    const float factor = platform == Platform::Browser ? 0 : platform == Platform::iOS ? covered : 1;
    switch (CurrentOrientation) {
    case ScreenOrientation::Portrait:
        return factor * (height - safe.Max().y);
    case ScreenOrientation::PortraitUpsideDown:
        return factor * safe.min.y;
    case ScreenOrientation::LandscapeLeft:
        return factor * safe.min.x;
    case ScreenOrientation::LandscapeRight:
        return factor * (width - safe.Max().x);
    default:
        return 0;
    }
}

// Here y runs down from the top. In Portrait, bounds of 1000 by 2000 with a notch of 100 begin at
// y 100 and are 1900 high. In the two opposite orientations the start stays and only the far end
// is cut.
Rect SafeAreaHelper::CalculateBoundsRect(Rect bounds) const {
    const float notch = GetNotchSize();
    const bool upright = CurrentOrientation == ScreenOrientation::Portrait ||
        CurrentOrientation == ScreenOrientation::PortraitUpsideDown;
    if (CurrentOrientation == ScreenOrientation::Portrait)
        bounds.min.y += notch;
    else if (CurrentOrientation == ScreenOrientation::LandscapeLeft)
        bounds.min.x += notch;
    bounds.size -= upright ? Vec2(0, notch) : Vec2(notch, 0);
    return bounds;
}

// Cuts the same strip from both ends, so the content stays centred: a width of 2000 with a notch
// of 100 leaves 1800, starting at 100.
Rect SafeAreaHelper::CalculateBoundsRectBothSides(Rect bounds) const {
    const bool landscape = CurrentOrientation == ScreenOrientation::LandscapeLeft ||
        CurrentOrientation == ScreenOrientation::LandscapeRight;
    const Vec2 notch = landscape ? Vec2(GetNotchSize(), 0) : Vec2(0, GetNotchSize());
    return {bounds.min + notch, bounds.size - 2.0f * notch};
}

// --- followers

void SafeAreaFollower::Awake() {
    if (safeAreaHelper) // one that code adds is told by Set
        BeginToFollow();
}

void SafeAreaFollower::BeginToFollow() {
    // The event comes only with a change, so the first adjustment has to be made here.
    Follow();
    safeAreaHelper->OnShouldUpdateSafeArea.Subscribe(this, &SafeAreaFollower::Follow);
}

void RectTransformSafeAreaAdjuster::UpdateTransform() {
    Rect all = GetComponentInParent<Canvas>()->PixelRect();
    if (all.size.x <= 0 || all.size.y <= 0) // before the canvas was first measured
        all = {{0, 0}, {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}};
    const Rect safe =
        bothSides ? safeAreaHelper->CalculateBoundsRectBothSides(all) : safeAreaHelper->CalculateBoundsRect(all);
    const Vec2 low = (safe.min - all.min) / all.size, high = (safe.Max() - all.min) / all.size;
    // Anchors count y from the bottom, so the two ends swap: a strip of 5 percent at the top gives
    // low.y 0.05 and high.y 1, and thus anchors from 0 to 0.95.
    GetRect().SetAnchors({low.x, 1 - high.y}, {high.x, 1 - low.y});
}

void CameraSafeAreaAdjuster::Set(SafeAreaHelper& helper, Ref<Camera> reference, bool referenceCameraAlreadyUsesNotch) {
    // Has to be read before the helper is assigned. It tells a first call, which must subscribe,
    // from a later one, which only refreshes the viewport.
    const bool follows = safeAreaHelper != nullptr;
    safeAreaHelper = &helper;
    referenceCamera = std::move(reference);
    alreadyUsesNotch = referenceCameraAlreadyUsesNotch;
    if (follows)
        UpdateCamera();
    else
        BeginToFollow();
}

void CameraSafeAreaAdjuster::UpdateCamera() {
    if (Device::Current().platform == Platform::Browser)
        return;
    const Rect all = referenceCamera->PixelRect();
    // A reference that already leaves out the notch is taken as it is, or the strip would be cut
    // twice.
    GetComponent<Camera>()->viewport = alreadyUsesNotch ? all : safeAreaHelper->CalculateBoundsRect(all);
}

void CameraTransformSafeAreaAdjuster::Awake() {
    // Must come before the base's Awake, which may begin to follow at once, while the shift is
    // counted from this value.
    startPosX = GetTransform().LocalPosition().x;
    SafeAreaFollower::Awake();
}

void CameraTransformSafeAreaAdjuster::UpdateTransform() {
    const float side = Device::Current().orientation == ScreenOrientation::LandscapeRight ? -1.0f : 1.0f;
    Vec3 position = GetTransform().LocalPosition();
    // With a notch of 100 on a width of 2000, a ratio of 2 shifts by 0.1. Starting from startPosX
    // keeps repeated events from adding up, and the least width of 1 avoids a division by zero.
    position.x = startPosX +
        side * notchToXShiftRatio * safeAreaHelper->GetNotchSize() / static_cast<float>(std::max(Screen::Width(), 1));
    GetTransform().SetLocalPosition(position);
}

}
