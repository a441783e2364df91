/*
 * Two widgets that hold a number and show it by the anchors of their parts: one between any two
 * limits, the other from 0 to 1 with a handle of variable length. Both get presses and drags as
 * pointer handlers on top of what Selectable does with them. The setters meet in a private Set,
 * which clamps, shows and, if asked, raises the event. Changed fields bypass it and are just shown
 * again.
 */
#pragma once
#include "engine/ui/Selectable.h"

namespace kivo {

// Names the way in which the value grows. The first two run along x, the others along y.
KIVO_ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// A number chosen by dragging a handle along its track, which is the handle's or the fill's parent.
class Slider : public Selectable, public PotentialDragHandler, public DragHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnFieldsChanged() override;

    float Value() const { return value; }
    void SetValue(float wanted) { Set(wanted, true); }
    // For code that mirrors a value from elsewhere and must not hear its own change back.
    void SetValueWithoutEvent(float wanted) { Set(wanted, false); }
    float NormalizedValue() const; // 0..1
    void SetNormalizedValue(float part) { SetValue(minimum + (maximum - minimum) * part); }

    // Raised after the parts have moved, and not when the clamped value stays the same.
    WidgetEvent<float> changed;
    template <class Owner, class Action>
    void OnChanged(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        changed.Subscribe(owner, std::move(action), where);
    }

    void OnPointerDown(PointerEvent& event) override;
    // Sent at the press, before any drag, so the handle follows from the first small movement.
    void OnInitializePotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnMove(AxisEvent& event) override;

    bool wholeNumbers = false;
    SlideDirection direction = SlideDirection::LeftToRight;

private:
    void Set(float wanted, bool withEvent);
    void Show();
    void Follow(const PointerEvent& event);

    // The limits may be swapped; Set sorts them before it clamps.
    float minimum = 0, maximum = 1, value = 0;
    // Either may be missing. The track is found through the handle first, then through the fill.
    Ref<RectTransform> fill, handle;
    Vec2 grip{0, 0}; // where the handle was taken, from its centre
};

// The handle of a scroll view: how much of the content is seen, and which part.
class Scrollbar : public Selectable, public PotentialDragHandler, public DragHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnFieldsChanged() override;

    float Value() const { return value; }
    void SetValue(float wanted) { Set(wanted, true); }
    void SetValueWithoutEvent(float wanted) { Set(wanted, false); }
    float Size() const { return size; }
    void SetSize(float part); // of the track, 0..1

    WidgetEvent<float> changed;

    void OnPointerDown(PointerEvent& event) override;
    void OnInitializePotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

    SlideDirection direction = SlideDirection::LeftToRight;

private:
    void Set(float wanted, bool withEvent);
    void Show();

    // Both are parts of 1: size of the track, value of the way that the handle can still go.
    float value = 0, size = 0.2f;
    Ref<RectTransform> handle;
    // From the handle's low edge, in parts of the track, unlike the slider's grip.
    float grip = 0;
};

}
