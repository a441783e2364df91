#pragma once
#include "engine/core/SceneObject.h"
#include "engine/draw/Camera.h"

namespace kivo {

class Canvas;
class Graphic;

struct EventData {
    bool used = false; // somebody has answered it; the rest of the input module's road takes note
    void Use() { used = true; }
};

// What lies under a point of the window.
struct UIHit {
    Ref<SceneObject> object;
    Ref<Canvas> canvas;
    Ref<Camera> camera; // none for overlays
    Vec2 screen{0, 0};
};

enum class PointerButton { Left, Right, Middle };

// One finger or mouse button, from its arrival to its end. Points are pixels of the window.
struct PointerEvent : EventData {
    int id = -1; // fingers count from 0; -1, -2 and -3 are the mouse's left, right and middle button
    PointerButton button = PointerButton::Left;
    Vec2 position{0, 0}, delta{0, 0}, pressPosition{0, 0}, scroll{0, 0};
    UIHit hit, pressHit; // what is under the pointer now, and was when it went down
    Ref<SceneObject> entered, pressed, rawPressed, lastPressed, dragged;
    // What took the first of these quick presses at one place, by whichever finger or button. Something else may have
    // opened there meanwhile, which the second half of a double click wasn't meant for.
    Ref<SceneObject> seriesBegan;
    std::vector<Ref<SceneObject>> hovered; // the entered object and everything above it
    bool dragging = false, eligibleForClick = false, useDragThreshold = true;
    int clickCount = 0;
    double clickTime = 0;

    bool IsMoving() const { return delta != Vec2(0); }
    Camera* PressCamera() const { return pressHit.camera.Get(); }
};

enum class MoveDirection { Left, Up, Right, Down, None };

struct AxisEvent : EventData {
    Vec2 vector{0, 0};
    MoveDirection direction = MoveDirection::None;
};

// What components implement to hear of the pointer and the keys. An event goes to one object: the nearest one at or
// above the hit that has a handler for it.
struct PointerDownHandler {
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct PointerUpHandler { // goes to the object that took the press, wherever the pointer is
    virtual ~PointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct PointerClickHandler { // pressed and released on the same object
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerEnterHandler { // also when it enters something below
    virtual ~PointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct PointerExitHandler {
    virtual ~PointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct PotentialDragHandler { // pressed on something that can be dragged
    virtual ~PotentialDragHandler() = default;
    virtual void OnInitializePotentialDrag(PointerEvent& event) = 0;
};
struct BeginDragHandler {
    virtual ~BeginDragHandler() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct DragHandler { // who has this one gets the drag; the other drag events are sent to the same object
    virtual ~DragHandler() = default;
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct EndDragHandler {
    virtual ~EndDragHandler() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct DropHandler { // something was dragged here and let go; event.dragged says what
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};
struct ScrollHandler {
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};
struct SelectHandler {
    virtual ~SelectHandler() = default;
    virtual void OnSelect(EventData& event) = 0;
};
struct DeselectHandler {
    virtual ~DeselectHandler() = default;
    virtual void OnDeselect(EventData& event) = 0;
};
struct UpdateSelectedHandler { // every frame while selected; used events keep the keys from navigating
    virtual ~UpdateSelectedHandler() = default;
    virtual void OnUpdateSelected(EventData& event) = 0;
};
struct MoveHandler {
    virtual ~MoveHandler() = default;
    virtual void OnMove(AxisEvent& event) = 0;
};
struct SubmitHandler {
    virtual ~SubmitHandler() = default;
    virtual void OnSubmit(EventData& event) = 0;
};
struct CancelHandler {
    virtual ~CancelHandler() = default;
    virtual void OnCancel(EventData& event) = 0;
};

class Events {
public:
    // Calls every working handler on the object. Answers whether there was one; their exceptions are logged.
    template <class Handler, class Data>
    static bool Send(const Ref<SceneObject>& target, void (Handler::*operation)(Data&),
                     std::type_identity_t<Data>& event) {
        if (!target)
            return false;
        bool handled = false;
        const Ref<SceneObject> hold = target;
        for (std::size_t i = 0; i < hold->Components().size(); ++i) {
            const Ref<Component> component = hold->Components()[i];
            if (auto* handler = WorkingHandler<Handler>(component)) {
                handled = true;
                Guard("input event", [&] { (handler->*operation)(event); });
            }
        }
        return handled;
    }

    // The nearest object at or above this one that handles such events.
    template <class Handler> static SceneObject* FindHandler(const Ref<SceneObject>& from) {
        for (SceneObject* object = from.Get(); object; object = object->Parent())
            for (const Ref<Component>& component : object->Components())
                if (WorkingHandler<Handler>(component))
                    return object;
        return nullptr;
    }

    // To the nearest handler at or above; answers its object.
    template <class Handler, class Data>
    static SceneObject* SendUp(const Ref<SceneObject>& from, void (Handler::*operation)(Data&),
                               std::type_identity_t<Data>& event) {
        const Ref<SceneObject> target(FindHandler<Handler>(from));
        Send(target, operation, event);
        return target.Raw();
    }

private:
    template <class Handler> static Handler* WorkingHandler(const Ref<Component>& component) {
        return component && component->IsActiveAndEnabled() ? dynamic_cast<Handler*>(component.Raw()) : nullptr;
    }
};

}
