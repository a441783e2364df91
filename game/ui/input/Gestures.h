#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Hears a quick stroke to the left or right.
class SwipeDetector : public KivoBehaviour, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    static constexpr float swipeThreshold = 50;       // pixels
    static constexpr float swipeTimeThreshold = 0.4f; // seconds of game time
    Event<> OnRightSwipe, OnLeftSwipe;

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;

private:
    Vec2 startPosition{0, 0};
    double startTime = 0;
    bool isDragging = false;
};

// Can be dragged about within its parent.
class ButtonDrag : public KivoBehaviour, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    void Update() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    std::optional<Vec2> GrabPoint(const PointerEvent& event) const;
    Vec2 beginDragLocalPos{0, 0};
    std::optional<Vec2> currentPosition; // held there while the drag runs
};

// Copies its text when it is pressed for a while, and flashes green.
class CopyTextOnLongPress : public KivoBehaviour, public PointerDownHandler, public PointerUpHandler {
public:
    void Update() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { pressed = false; }
    float TimeBeforeAction = 0.5f; // seconds of real time
    std::string Written;           // what is copied where the text on screen is in display order

private:
    bool pressed = false;
    double pressTime = 0;
};

// What is touched comes before its neighbours.
class SetAsLastSiblingAfterTouch : public KivoBehaviour, public PointerDownHandler {
public:
    void OnPointerDown(PointerEvent&) override { GetTransform().SetAsLastSibling(); }
};

}
