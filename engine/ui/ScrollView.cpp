/*
 * Moves a content rectangle behind a viewport by drag, wheel, coasting, scrollbar or normalised
 * position. A drag writes the content's anchored position at once and adds the way to a sum, which
 * LateUpdate turns into velocity; after the release LateUpdate lets the content coast or pulls it
 * back. Drag, wheel and frame all ask Overshoot how far the content is out of bounds. Scrollbars
 * and listeners are told at the end of LateUpdate, and only after the content's position or one of
 * the sizes has changed.
 */
#include "engine/ui/ScrollView.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"

namespace kivo {

KIVO_COMPONENT(ScrollView)

void ScrollView::Describe(Fields& f) {
    f("content", content)("viewport", viewport)("horizontal", horizontal)("vertical", vertical)("movement", movement);
    f("elasticity", elasticity)("inertia", inertia)("decelerationRate", decelerationRate);
    f("scrollSensitivity", scrollSensitivity)("horizontalScrollbar", horizontalScrollbar);
    f("verticalScrollbar", verticalScrollbar)("hideScrollbars", hideScrollbars)("changed", changed);
}

void ScrollView::OnEnable() {
    if (horizontalScrollbar)
        horizontalScrollbar->changed.Subscribe(this, &ScrollView::SetHorizontalNormalizedPosition);
    if (verticalScrollbar)
        verticalScrollbar->changed.Subscribe(this, &ScrollView::SetVerticalNormalizedPosition);
}

void ScrollView::OnDisable() {
    if (horizontalScrollbar)
        horizontalScrollbar->changed.Unsubscribe(this, &ScrollView::SetHorizontalNormalizedPosition);
    if (verticalScrollbar)
        verticalScrollbar->changed.Unsubscribe(this, &ScrollView::SetVerticalNormalizedPosition);
    // A drag cut off here must not go on after the next enable, nor its speed.
    dragging = false;
    velocity = carried = Vec2(0);
}

RectTransform& ScrollView::Viewport() const {
    return viewport ? *viewport : GetRect();
}

// --- where things are

ScrollView::Bounds ScrollView::ViewBounds() const {
    const Rect& view = Viewport().GetRect();
    return {view.min, view.Max()};
}

ScrollView::Bounds ScrollView::ContentBounds() const {
    // Goes through world space, so scale and rotation of the content count. With rotation the
    // result is the upright box around the four corners.
    const Mat4 toView = Viewport().FromWorld() * content->ToWorld();
    const Rect& rect = content->GetRect();
    // Starts inside out, so the first corner sets both ends.
    Bounds bounds{Vec2(1e9f), Vec2(-1e9f)};
    for (const Vec2 corner : {rect.min, Vec2(rect.min.x, rect.Max().y), rect.Max(), Vec2(rect.Max().x, rect.min.y)}) {
        const Vec2 p(toView * Vec4(corner, 0, 1));
        bounds.low = glm::min(bounds.low, p);
        bounds.high = glm::max(bounds.high, p);
    }
    // Small content counts as large as the view, so that it rests where its pivot holds it.
    const Vec2 missing = glm::max(Viewport().GetRect().size - bounds.Size(), Vec2(0));
    // The missing size is shared out by the pivot. Content 60 high in a view of 100 lacks 40:
    // pivot 1 adds all of it below and the content rests at the top, pivot 0.5 adds 20 on either
    // side.
    bounds.low -= missing * content->Pivot();
    bounds.high += missing * (Vec2(1) - content->Pivot());
    return bounds;
}

// Answers for a move not yet made; the result is to be added to the content's position. Axes that
// do not scroll, and unrestricted movement, give 0.
Vec2 ScrollView::Overshoot(Vec2 movedBy) const {
    constexpr float tolerance = 0.001f;
    Vec2 back(0);
    if (movement == ScrollMovement::Unrestricted)
        return back;
    const Bounds view = ViewBounds(), own = ContentBounds();
    for (int axis = 0; axis < 2; ++axis) {
        if (!Scrolls(axis))
            continue;
        // A negative low is a gap at the left or bottom, a positive high one at the right or top.
        // With the view at 0 to 100 and the content at 10 to 210, low is -10: back by 10 to the
        // left.
        const float low = view.low[axis] - own.low[axis] - movedBy[axis];
        const float high = view.high[axis] - own.high[axis] - movedBy[axis];
        // A view rests at its content's left and top edge when both are out.
        if (axis == 0)
            back.x = low < -tolerance ? low : high > tolerance ? high : 0;
        else
            back.y = high > tolerance ? high : low < -tolerance ? low : 0;
    }
    return back;
}

bool ScrollView::IsContentLarger(int axis) const {
    // Compares the plain sizes, as ContentBounds is never smaller than the view. The margin keeps
    // rounding from bringing up a scrollbar.
    return content && content->GetRect().size[axis] > Viewport().GetRect().size[axis] + 0.01f;
}

float ScrollView::NormalizedPosition(int axis) const {
    if (!content)
        return 0;
    const Bounds view = ViewBounds(), own = ContentBounds();
    const float hidden = own.Size()[axis] - view.Size()[axis];
    // Nothing is hidden, so there is no range to divide by; the answer is one end or the other.
    if (hidden <= 0.001f)
        return view.low[axis] > own.low[axis] + 0.001f ? 1.0f : 0.0f;
    // View 0 to 100 and content -50 to 250 hide 200, of which 50 lie below the view: 0.25.
    return (view.low[axis] - own.low[axis]) / hidden;
}

void ScrollView::SetNormalizedPosition(float part, int axis) {
    if (!content)
        return;
    Layout::Settle(*content); // rows that came in this frame count already
    const Bounds view = ViewBounds(), own = ContentBounds();
    const float hidden = own.Size()[axis] - view.Size()[axis];
    // The reverse of NormalizedPosition: 0.25 of 200 hidden puts the content's low edge 50 below
    // the view's. The part is not clamped.
    const float wanted = view.low[axis] - part * hidden;
    // Already there, so a coasting content keeps its velocity too.
    if (std::abs(wanted - own.low[axis]) < 0.01f)
        return;
    Vec2 position = content->AnchoredPosition();
    position[axis] += wanted - own.low[axis];
    content->SetAnchoredPosition(position);
    velocity[axis] = 0;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    SetNormalizedPosition(position.x, 0);
    SetNormalizedPosition(position.y, 1);
}

// Holds an axis that does not scroll at its present value, so callers may work out both.
// SetNormalizedPosition does not pass through here and can move a locked axis.
void ScrollView::MoveContent(Vec2 position) {
    const Vec2 before = content->AnchoredPosition();
    if (!horizontal)
        position.x = before.x;
    if (!vertical)
        position.y = before.y;
    content->SetAnchoredPosition(position);
}

// --- the pointer

void ScrollView::OnInitializePotentialDrag(PointerEvent& event) {
    if (event.button == PointerButton::Left)
        velocity = Vec2(0); // a finger stops what coasts
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (event.button != PointerButton::Left || !IsActiveAndEnabled() || !content)
        return;
    dragStart = ScreenSpace::ToLocal(Viewport(), event.position, event.PressCamera()).value_or(Vec2(0));
    // Each step is worked out from these starting points and not from the step before, so errors
    // do not pile up.
    contentStart = written = content->AnchoredPosition();
    dragging = true;
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!dragging || event.button != PointerButton::Left || !IsActiveAndEnabled() || !content)
        return;
    const auto pointer = ScreenSpace::ToLocal(Viewport(), event.position, event.PressCamera());
    if (!pointer)
        return;
    // If the last step left the content at 50 and it now stands at 80, the start shifts by 30 as
    // well and the content does not jump back.
    const Vec2 before = content->AnchoredPosition();
    contentStart += before - written; // somebody moved the content meanwhile

    Vec2 position = contentStart + *pointer - dragStart;
    // Overshoot counts from where the content is now, hence the difference to before and not to
    // the start.
    const Vec2 back = Overshoot(position - before);
    position += back;
    if (movement == ScrollMovement::Elastic) { // the further out, the harder it pulls
        const Vec2 view = Viewport().GetRect().size;
        for (int axis = 0; axis < 2; ++axis)
            if (back[axis] != 0 && view[axis] > 0) {
                constexpr float give = 0.55f;
                // In a view 100 wide, a pull of 100 past the edge shows as 35 and one of 200 as
                // 52. The pull stays below 1, so the content never goes out by the full size of
                // the view.
                const float pull = 1 - 1 / (std::abs(back[axis]) * give / view[axis] + 1);
                position[axis] -= std::copysign(pull * view[axis], back[axis]);
            }
    }
    MoveContent(position);
    // Read back, because MoveContent may have held an axis. Several drag events in one frame add
    // up in carried.
    written = content->AnchoredPosition();
    carried += written - before;
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (event.button == PointerButton::Left)
        dragging = false;
}

void ScrollView::OnScroll(PointerEvent& event) {
    if (!IsActiveAndEnabled() || !content)
        return;
    Vec2 turn = event.scroll;
    if (!vertical || !horizontal) { // one wheel serves either way
        // With only the horizontal axis on, a wheel y of -1 becomes a step to the left; with only
        // the vertical on, the same turn is a step up.
        const float strongest = std::abs(turn.x) > std::abs(turn.y) ? -turn.x : turn.y;
        turn = vertical ? Vec2(0, strongest) : Vec2(-strongest, 0);
    }
    Vec2 step = Vec2(-turn.x, -turn.y) * scrollSensitivity;
    // The wheel stops at the edge even when movement is elastic.
    step += Overshoot(step);
    velocity = Vec2(0);
    MoveContent(content->AnchoredPosition() + step);
}

// --- the frame

// Comes to rest at the target in about the given time, without swinging over.
static float Approach(float from, float target, float& speed, float time, float delta) {
    time = std::max(time, 0.0001f);
    const float omega = 2 / time, x = omega * delta;
    // Approximates e to the power of -x, which keeps the spring stable over long frames.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float distance = from - target, push = (speed + omega * distance) * delta;
    speed = (speed - omega * push) * decay;
    const float result = target + (distance + push) * decay;
    // True when the step reached or passed the target from either side; it then ends there.
    if ((target > from) == (result > target)) {
        speed = 0;
        return target;
    }
    return result;
}

void ScrollView::LateUpdate() {
    if (!content)
        return;
    const float delta = Time::UnscaledDelta();
    // Moves toward the speed of this frame by a share. 4 units in 0.02 seconds are 200 a second,
    // and a fifth of the gap is closed: from 0 to 40. A pointer held still before release lets the
    // velocity fade, so nothing is flung.
    if (dragging && inertia && delta > 0)
        velocity += (carried / delta - velocity) * std::min(1.0f, delta * 10);
    carried = Vec2(0);

    const Vec2 back = dragging ? Vec2(0) : Overshoot(Vec2(0));
    if (!dragging && delta > 0 && (back != Vec2(0) || velocity != Vec2(0))) {
        constexpr float rest = 1; // units a second
        Vec2 position = content->AnchoredPosition();
        for (int axis = 0; axis < 2; ++axis) {
            // An axis out of bounds is led by the spring, which takes over the coasting speed; the
            // other axis may still coast.
            if (movement == ScrollMovement::Elastic && back[axis] != 0)
                position[axis] =
                    Approach(position[axis], position[axis] + back[axis], velocity[axis], elasticity, delta);
            else if (inertia) {
                // The power of the time makes the slowing independent of the frame rate.
                velocity[axis] *= std::pow(decelerationRate, delta);
                position[axis] += velocity[axis] * delta;
            } else
                velocity[axis] = 0;
            // The decay alone would never reach 0, and the block would run on every frame.
            if (std::abs(velocity[axis]) < rest)
                velocity[axis] = 0;
        }
        if (movement == ScrollMovement::Clamped)
            position += Overshoot(position - content->AnchoredPosition());
        MoveContent(position);
    }
    ShowScrollbars();
}

void ScrollView::ShowScrollbars() {
    const Vec2 position = content->AnchoredPosition(), size = content->GetRect().size, view = Viewport().GetRect().size;
    // Expects content to be set, which LateUpdate has checked. A change of hideScrollbars alone
    // shows only after the next move or resize.
    if (position == seenPosition && size == seenSize && view == seenView)
        return;
    seenPosition = position;
    seenSize = size;
    seenView = view;
    const Vec2 part = NormalizedPosition();
    for (int axis = 0; axis < 2; ++axis) {
        const Ref<Scrollbar>& bar = axis == 0 ? horizontalScrollbar : verticalScrollbar;
        if (!bar)
            continue;
        if (hideScrollbars)
            bar->SetActive(IsContentLarger(axis));
        const float beyond = std::max(part[axis] - 1, -part[axis]); // pulled too far: the handle shrinks
        const float seen = size[axis] > 0 ? std::min(1.0f, view[axis] / size[axis]) : 1;
        // A view of 100 over 400 gives a handle of 0.25; at position 1.2 it shrinks by a fifth to
        // 0.2. At least a fifth of the handle is left.
        bar->SetSize(seen * (1 - std::clamp(beyond, 0.0f, 0.8f)));
        // With an event, the bar would call back into SetNormalizedPosition, which can stop the
        // coasting.
        bar->SetValueWithoutEvent(part[axis]);
    }
    // Stored before raising, so a handler that looks again finds it reported. The starting value
    // lies far outside, which lets the first position through.
    if (std::exchange(reported, part) != part)
        changed.Raise(part);
}

}
