#pragma once
#include "engine/core/Input.h"
#include "engine/ui/EventSystem.h"

namespace kivo {

// Decides which input becomes which event. Stands on the event system's object; the first one that wants to be active
// is the one that processes.
class InputModule : public Component {
public:
    virtual void Process() = 0;
    virtual bool ShouldActivateModule() { return IsActiveAndEnabled(); }
    virtual void DeactivateModule() {}
    virtual void ActivateModule() {}
    virtual void UpdateModule() {}
    virtual bool IsModuleSupported() { return true; }

protected:
    Ref<EventSystem> System() const { return GetComponent<EventSystem>(); }
};

// What all modules with pointers share: one event record per finger and mouse button, entering and leaving, dragging.
class PointerInputModule : public InputModule {
public:
    // The record of a pointer; nothing if it isn't there.
    const PointerEvent* FindPointer(int id) const;

protected:
    struct ButtonState {
        PointerEvent& event;
        bool pressed, released;               // in this frame
        std::shared_ptr<PointerEvent> record; // stays even if a handler ends this module
    };
    // The records with position, movement and what is under the pointer as of this frame.
    ButtonState GetTouchPointerEvent(const Touch& touch);
    ButtonState GetMousePointerEvent(PointerButton button);
    const std::shared_ptr<PointerEvent>& GetPointerData(int id); // created when missing
    void RemovePointerData(int id);

    void ProcessMove(PointerEvent& event); // entering and leaving
    void ProcessDrag(PointerEvent& event);
    void HandlePointerExitAndEnter(PointerEvent& event, const Ref<SceneObject>& target);
    void ClearSelection(); // leaves everything that was entered, forgets all pointers, selects nothing
    void DeselectIfSelectionChanged(const Ref<SceneObject>& over);
    AxisEvent GetAxisEvent(Vec2 vector, float deadZone) const;

    // Named axes and buttons: "Horizontal" and "Vertical" by the arrow keys, "Submit" by Return, "Cancel" by Escape.
    virtual float RawAxis(std::string_view name) const;
    virtual bool WasPressed(std::string_view name) const; // in this frame

private:
    void Refresh(PointerEvent& event, Vec2 position, bool fresh);
    std::map<int, std::shared_ptr<PointerEvent>> pointers;
};

// Touches, mouse and navigation keys. Fingers go before the mouse: it is read only in frames without any touch.
class StandaloneInputModule : public PointerInputModule {
public:
    using Filter = std::function<bool(SceneObject&)>;
    Filter OnFilterClick; // asked before a click or a submitting key is delivered
    Filter OnFilterDrag;  // asked when a press picks what it will drag

    void Describe(Fields& f) override;
    void Process() override;
    bool ShouldActivateModule() override;
    void DeactivateModule() override;
    void ActivateModule() override;
    void UpdateModule() override;
    bool IsModuleSupported() override;

    std::string horizontalAxis = "Horizontal", verticalAxis = "Vertical", submitButton = "Submit",
                cancelButton = "Cancel";
    float inputActionsPerSecond = 10, repeatDelay = 0.5f;
    bool forceModuleActive = false;

protected:
    bool ProcessTouchEvents(); // whether there is any touch
    void ProcessTouchPress(PointerEvent& event, bool pressed, bool released);
    void ProcessMouseEvent();
    void ProcessMousePress(const ButtonState& state);
    bool SendUpdateEventToSelectedObject(); // these answer whether the event was used
    bool SendMoveEventToSelectedObject();
    bool SendSubmitEventToSelectedObject();
    Vec2 GetRawMoveVector() const;
    virtual bool ShouldIgnoreEventsOnNoFocus() const { return true; } // a phone's programs go on
    bool IsClickAllowed(const Ref<SceneObject>& object) const {
        return !OnFilterClick || !object || OnFilterClick(*object);
    }
    bool IsDragAllowed(const Ref<SceneObject>& object) const {
        return !OnFilterDrag || !object || OnFilterDrag(*object);
    }

private:
    bool IsIgnored() const;
    void Press(PointerEvent& event, bool entersAtOnce);
    void Release(PointerEvent& event, bool dragged);
    void JoinSeries(PointerEvent& event);
    void Remember(const PointerEvent& event);

    double previousActionTime = 0;
    Vec2 lastMoveVector{0, 0}, mousePosition{0, 0}, lastMousePosition{0, 0};
    int consecutiveMoveCount = 0;
    struct { // of quick presses at one place: what took the first; all else is the last one's
        Ref<SceneObject> began, pressed;
        Vec2 position{0, 0};
        double time = -1e9, since = -1e9; // from when on presses go to this object
    } series;
    int lastHandledPointer = 0; // the record of the last press or release, to end its drag when focus goes
    bool hasHandledPointer = false;
};

}
