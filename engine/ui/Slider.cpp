/*
 * Turns pointer positions and arrow keys into a value, and the value into anchors of a handle or
 * fill inside its parent, the track. Presses and drags go through PointOnTrack, which gives a
 * place from 0 to 1 on the track. The setters then clamp the value, and if it changed, Show moves
 * the parts and the event goes out. Both widgets keep a grip from the press, which later drags
 * subtract so that the handle doesn't jump under the pointer.
 */
#include "engine/ui/Slider.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(Slider)
KIVO_COMPONENT(Scrollbar)

static int AxisOf(SlideDirection direction) {
    return direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft ? 0 : 1;
}
static bool IsReversed(SlideDirection direction) {
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

// Spans the rectangle between two points of its parent along one axis, each from 0 to 1.
static void SetSpan(RectTransform& rect, int axis, float low, float high) {
    // The other axis keeps its anchors. If nothing moved, SetAnchors isn't called at all.
    Vec2 min = rect.AnchorMin(), max = rect.AnchorMax();
    if (min[axis] == low && max[axis] == high)
        return;
    min[axis] = low;
    max[axis] = high;
    rect.SetAnchors(min, max);
}

// Empty if there is no part, if its parent is no RectTransform, or if the screen point can't be
// brought into the track. The result isn't clamped: on a track 200 wide that starts at -100, local
// x 50 gives 0.75 and 120 gives 1.1. The lower bound on the size keeps a collapsed track from
// dividing by zero.
static std::optional<Vec2> PointOnTrack(const Ref<RectTransform>& part, const PointerEvent& event) {
    const auto* track = part ? dynamic_cast<const RectTransform*>(part->Parent()) : nullptr;
    if (!track)
        return {};
    const auto local = ScreenSpace::ToLocal(*track, event.position, event.PressCamera());
    if (!local)
        return {};
    return (*local - track->GetRect().min) / glm::max(track->GetRect().size, Vec2(0.001f));
}

// --- slider

void Slider::Describe(Fields& f) {
    Selectable::Describe(f);
    f("minimum", minimum)("maximum", maximum)("value", value)("wholeNumbers", wholeNumbers)("direction", direction);
    f("fill", fill)("handle", handle)("changed", changed)("SetValue", &Slider::SetValue);
}

void Slider::OnEnable() {
    Selectable::OnEnable();
    Show();
}
void Slider::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    Show();
}

float Slider::NormalizedValue() const {
    // Works with swapped limits, too: from 10 down to 0, value 7 gives -3 / -10 = 0.3. Equal
    // limits would divide by zero, so they give 0.
    return maximum == minimum ? 0 : std::clamp((value - minimum) / (maximum - minimum), 0.0f, 1.0f);
}

void Slider::Set(float wanted, bool withEvent) {
    wanted =
        std::clamp(wholeNumbers ? std::round(wanted) : wanted, std::min(minimum, maximum), std::max(minimum, maximum));
    // Compared after clamping, so a drag that goes on past the end of the track raises no more
    // events.
    if (std::exchange(value, wanted) == wanted)
        return;
    Show();
    if (withEvent)
        changed.Raise(value);
}

void Slider::Show() {
    const int axis = AxisOf(direction);
    const bool reversed = IsReversed(direction);
    // part is how full the slider is, place is where that lies on the track. At 0.3 from right to
    // left, the place is 0.7 and the fill spans 0.7 to 1.
    const float part = NormalizedValue(), place = reversed ? 1 - part : part;
    if (fill) {
        const auto image = fill->GetComponent<Image>();
        if (image && image->type == ImageType::Filled)
            image->SetFillAmount(part);
        else
            SetSpan(*fill, axis, reversed ? place : 0, reversed ? 1 : place);
    }
    if (handle)
        SetSpan(*handle, axis, place, place);
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (event.button != PointerButton::Left || !IsInteractable())
        return;
    grip = Vec2(0);
    // Taking the handle off its centre keeps that distance as the grip and leaves the value alone.
    // A press elsewhere on the track has no grip, so the handle's centre comes to the pointer at
    // once.
    if (handle && ScreenSpace::Contains(*handle, event.position, event.PressCamera())) {
        const auto on = PointOnTrack(handle, event);
        grip = on ? *on - Vec2(handle->AnchorMin()) : Vec2(0);
    } else
        Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    const auto point = PointOnTrack(handle ? handle : fill, event);
    if (!point)
        return;
    const int axis = AxisOf(direction);
    const float part = std::clamp((*point)[axis] - grip[axis], 0.0f, 1.0f);
    SetNormalizedValue(IsReversed(direction) ? 1 - part : part);
}

void Slider::OnDrag(PointerEvent& event) {
    if (event.button == PointerButton::Left && IsInteractable())
        Follow(event);
}

void Slider::OnMove(AxisEvent& event) {
    const bool horizontal = event.direction == MoveDirection::Left || event.direction == MoveDirection::Right;
    // Keys across the slider's axis, or on a disabled one, go to the base class. Those along it
    // change the value.
    if (event.direction == MoveDirection::None || horizontal != (AxisOf(direction) == 0) || !IsInteractable())
        return Selectable::OnMove(event);
    // A reversed direction swaps the keys: from right to left, Left raises the value.
    const bool more =
        (event.direction == MoveDirection::Right || event.direction == MoveDirection::Up) != IsReversed(direction);
    const float step = wholeNumbers ? 1 : (maximum - minimum) * 0.1f;
    SetValue(value + (more ? step : -step));
}

// --- scroll bar

void Scrollbar::Describe(Fields& f) {
    Selectable::Describe(f);
    f("value", value)("size", size)("direction", direction)("handle", handle)("changed", changed);
}

void Scrollbar::OnEnable() {
    Selectable::OnEnable();
    Show();
}
void Scrollbar::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    Show();
}

void Scrollbar::Set(float wanted, bool withEvent) {
    wanted = std::clamp(wanted, 0.0f, 1.0f);
    // Like the slider, it stays silent when the clamped value is the old one.
    if (std::exchange(value, wanted) == wanted)
        return;
    Show();
    if (withEvent)
        changed.Raise(value);
}

void Scrollbar::SetSize(float part) {
    // The lower limit leaves a handle to take hold of, however long the content is.
    part = std::clamp(part, 0.05f, 1.0f);
    if (std::exchange(size, part) != part)
        Show();
}

void Scrollbar::Show() {
    if (!handle)
        return;
    // The handle's low edge travels over what the handle leaves free. With size 0.2 and value 0.5
    // it spans 0.4 to 0.6, and value 1 ends exactly at 1.
    const float place = (IsReversed(direction) ? 1 - value : value) * (1 - size);
    SetSpan(*handle, AxisOf(direction), place, place + size);
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    const auto point = PointOnTrack(handle, event);
    if (!point || !IsInteractable())
        return;
    const int axis = AxisOf(direction);
    const float low = handle->AnchorMin()[axis];
    const bool onHandle = (*point)[axis] >= low && (*point)[axis] <= low + size;
    // The grip is measured from the low edge. Off the handle it is half the size, which centres
    // the handle on the pointer: size 0.2 pressed at 0.7 gives (0.7 - 0.1) / 0.8 = 0.75, and so a
    // span from 0.6 to 0.8.
    grip = onHandle ? (*point)[axis] - low : size * 0.5f;
    if (!onHandle)
        OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent& event) {
    const auto point = PointOnTrack(handle, event);
    // A handle as long as its track has nowhere to go, and 1 - size would be a division by zero
    // below.
    if (!point || size >= 1 || event.button != PointerButton::Left || !IsInteractable())
        return;
    const float place = std::clamp(((*point)[AxisOf(direction)] - grip) / (1 - size), 0.0f, 1.0f);
    SetValue(IsReversed(direction) ? 1 - place : place);
}

}
