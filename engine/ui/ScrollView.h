#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Events.h"

namespace kivo {

class Scrollbar;

KIVO_ENUM(ScrollMovement, Unrestricted, Elastic, Clamped)

// Moves its content behind a window. A drag carries the content along; let go, it coasts and slows down, and comes back
// where it was pulled too far.
//
// Code may move the content at any time, also under a running drag: the next step goes on from there.
// Normalised positions are 0 at the left or the bottom and 1 at the right or the top.
class ScrollView : public Component,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    const Ref<RectTransform>& Content() const { return content; }
    RectTransform& Viewport() const; // the own rectangle unless the template names another
    const Ref<Scrollbar>& HorizontalScrollbar() const { return horizontalScrollbar; }

    Vec2 Velocity() const { return velocity; } // content units a second
    void SetVelocity(Vec2 value) { velocity = value; }
    void StopMovement() { velocity = Vec2(0); }
    bool IsDragging() const { return dragging; }

    Vec2 NormalizedPosition() const { return {NormalizedPosition(0), NormalizedPosition(1)}; }
    void SetNormalizedPosition(Vec2 position);
    float HorizontalNormalizedPosition() const { return NormalizedPosition(0); }
    float VerticalNormalizedPosition() const { return NormalizedPosition(1); }
    void SetHorizontalNormalizedPosition(float part) { SetNormalizedPosition(part, 0); }
    void SetVerticalNormalizedPosition(float part) { SetNormalizedPosition(part, 1); }
    bool IsContentLarger(int axis) const; // than the viewport: 0 wider, 1 higher

    WidgetEvent<Vec2> changed; // the normalised position
    template <class Owner, class Action>
    void OnChanged(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        changed.Subscribe(owner, std::move(action), where);
    }

    bool horizontal = true, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f; // seconds to come back
    bool inertia = true;
    float decelerationRate = 0.135f; // of the speed that is left after a second
    float scrollSensitivity = 120;   // units a notch of the wheel

    void OnInitializePotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

private:
    struct Bounds {
        Vec2 low, high;
        Vec2 Size() const { return high - low; }
    };
    Bounds ContentBounds() const; // in the viewport's space, at least as large as the viewport
    Bounds ViewBounds() const;
    Vec2 Overshoot(Vec2 movedBy) const; // what would bring the content back
    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
    float NormalizedPosition(int axis) const;
    void SetNormalizedPosition(float part, int axis);
    void MoveContent(Vec2 position);
    void ShowScrollbars();

    Ref<RectTransform> content, viewport;
    Ref<Scrollbar> horizontalScrollbar, verticalScrollbar;
    bool hideScrollbars = true; // while there is nothing to scroll
    bool dragging = false;
    Vec2 velocity{0, 0}, dragStart{0, 0}, contentStart{0, 0};
    Vec2 written{0, 0}; // where the drag left the content: a difference is somebody else's doing
    Vec2 carried{0, 0}; // how far drags moved it since the last frame
    Vec2 reported{-1e9f, -1e9f};
    Vec2 seenPosition{0, 0}, seenSize{0, 0}, seenView{0, 0};
};

}
