/*
 * Turns pointer events into swipes, dragged elements, copied text and a changed drawing order. The
 * swipe is judged only when the drag ends, from its start point and time. ButtonDrag and
 * CopyTextOnLongPress merely note state in their pointer handlers and act on it in Update.
 */
#include "game/ui/input/Gestures.h"
#include "engine/core/Input.h"
#include "engine/core/Time.h"
#include "engine/motion/Tween.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(SwipeDetector)
KIVO_COMPONENT(ButtonDrag)
KIVO_COMPONENT(CopyTextOnLongPress)
KIVO_COMPONENT(SetAsLastSiblingAfterTouch)

// --- swipes

void SwipeDetector::OnBeginDrag(PointerEvent& event) {
    isDragging = true;
    startPosition = event.position;
    startTime = Time::Now();
}

void SwipeDetector::OnEndDrag(PointerEvent& event) {
    // An end without a begin is ignored.
    if (!std::exchange(isDragging, false))
        return;
    const float distance = event.position.x - startPosition.x;
    constexpr double rounding = 1e-6;
    // Only the horizontal way counts: 60 pixels in 0.3 s is a right swipe, 60 in 0.5 s is none,
    // and exactly -50 still passes as a left one. The small tolerance keeps rounding from refusing
    // a stroke right at the time limit.
    if (std::abs(distance) < swipeThreshold || Time::Now() - startTime > swipeTimeThreshold + rounding)
        return;
    Log::Info(distance > 0 ? "Right swipe detected!" : "Left swipe detected!");
    (distance > 0 ? OnRightSwipe : OnLeftSwipe).RaiseGuarded("swipe");
}

// --- drags

std::optional<Vec2> ButtonDrag::GrabPoint(const PointerEvent& event) const {
    return ScreenSpace::ToLocal(dynamic_cast<RectTransform&>(*GetTransform().Parent()), event.position,
                                event.PressCamera());
}

void ButtonDrag::OnBeginDrag(PointerEvent& event) {
    if (const auto point = GrabPoint(event)) {
        // Keeps the distance between pointer and element, so that the element does not jump to the
        // pointer. Grabbed at (110, 40) while at (100, 30), it keeps (10, 10); a pointer at (150,
        // 40) then puts it at (140, 30).
        beginDragLocalPos = *point - Vec2(GetTransform().LocalPosition());
        currentPosition = *point - beginDragLocalPos;
    }
}

void ButtonDrag::OnDrag(PointerEvent& event) {
    // If the pointer gives no local point, the last position stays.
    if (const auto point = GrabPoint(event))
        currentPosition = *point - beginDragLocalPos;
}

void ButtonDrag::OnEndDrag(PointerEvent& event) {
    OnDrag(event);
    // Applies the final position now, because Update does nothing once currentPosition is reset.
    Update();
    currentPosition.reset();
}

void ButtonDrag::Update() {
    if (currentPosition)
        GetTransform().SetLocalPosition({*currentPosition, 0});
}

// --- long presses

void CopyTextOnLongPress::OnPointerDown(PointerEvent&) {
    pressed = true;
    pressTime = Time::RealSinceStart();
}

void CopyTextOnLongPress::Update() {
    if (!pressed || Time::RealSinceStart() - pressTime <= TimeBeforeAction)
        return;
    // One press copies once, however long it is held.
    pressed = false;
    const Ref<Text> text = GetComponent<Text>();
    Device::Vibrate(400, 128);
    Tween::Complete(text); // its own colour comes back, not a half-faded green
    const Color color = text->GetColor();
    text->SetColor({0, 1, 0, 1});
    Tween::Color(text, color, 0.5f).Ease(Ease::InSine);
    // Written takes precedence if it is set; otherwise the shown text is copied.
    Input::SetClipboard(Written.empty() ? text->GetText() : Written);
}

}
