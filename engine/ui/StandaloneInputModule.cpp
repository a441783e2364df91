/*
 * Turns keys, mouse and touches into events for scene objects. UpdateModule notes the mouse
 * position, by which ShouldActivateModule sees movement; Process then serves the selected object's
 * keys first and the pointers after them. Press fills a pointer's event with what was pressed and
 * what may be dragged, and Release reads and clears this, so each press needs its release. Mouse
 * and touch share both and differ in how they enter and leave objects.
 */
#include "engine/core/Time.h"
#include "engine/draw/Screen.h"
#include "engine/ui/InputModule.h"

namespace kivo {

KIVO_COMPONENT(StandaloneInputModule)

void StandaloneInputModule::Describe(Fields& f) {
    f("horizontalAxis", horizontalAxis)("verticalAxis", verticalAxis)("submitButton", submitButton);
    f("cancelButton", cancelButton)("inputActionsPerSecond", inputActionsPerSecond)("repeatDelay", repeatDelay);
    f("forceModuleActive", forceModuleActive);
}

// Without an event system nothing is ignored.
bool StandaloneInputModule::IsIgnored() const {
    const auto system = System();
    return system && !system->HasFocus() && ShouldIgnoreEventsOnNoFocus();
}

void StandaloneInputModule::UpdateModule() {
    if (!IsIgnored()) {
        lastMousePosition = std::exchange(mousePosition, Input::PointerPosition());
        return;
    }
    // Focus is gone, so the release may never be seen: the drag of the last handled pointer ends
    // here. The exchange makes this happen once, and the lookup is needed because a lifted
    // finger's data has been removed.
    if (std::exchange(hasHandledPointer, false) && FindPointer(lastHandledPointer)) {
        const auto record = GetPointerData(lastHandledPointer);
        PointerEvent& event = *record;
        if (event.dragged && event.dragging && IsDragAllowed(event.dragged))
            Events::Send(event.dragged, &EndDragHandler::OnEndDrag, event);
        event.dragged = nullptr;
        event.dragging = false;
    }
}

bool StandaloneInputModule::ShouldActivateModule() {
    if (!PointerInputModule::ShouldActivateModule())
        return false;
    // One sign of use is enough. Mouse movement is the difference between the two positions that
    // UpdateModule keeps.
    return forceModuleActive || WasPressed(submitButton) || WasPressed(cancelButton) || RawAxis(horizontalAxis) != 0 ||
        RawAxis(verticalAxis) != 0 || mousePosition != lastMousePosition || Input::WasButtonPressed(0) ||
        !Input::Touches().empty();
}

bool StandaloneInputModule::IsModuleSupported() {
    return forceModuleActive || Input::HasMouse() || Input::HasTouchScreen();
}

void StandaloneInputModule::ActivateModule() {
    if (IsIgnored())
        return;
    // Made equal, so that movement from before the activation doesn't count.
    mousePosition = lastMousePosition = Input::PointerPosition();
    // Keeps a selection that exists and falls back to the system's first one.
    if (const auto system = System())
        system->SetSelected(system->Selected() ? system->Selected() : system->firstSelected);
}

void StandaloneInputModule::DeactivateModule() {
    ClearSelection();
}

void StandaloneInputModule::Process() {
    if (IsIgnored())
        return;
    // Each step runs if the one before didn't use its event: a text field that takes the keys in
    // its update stops both moving and submitting.
    bool used = SendUpdateEventToSelectedObject();
    if (const auto system = System(); system && system->sendNavigationEvents) {
        used = used || SendMoveEventToSelectedObject();
        if (!used)
            SendSubmitEventToSelectedObject();
    }
    // While a finger is down the mouse isn't read.
    if (!ProcessTouchEvents() && Input::HasMouse())
        ProcessMouseEvent();
}

// --- keys

bool StandaloneInputModule::SendUpdateEventToSelectedObject() {
    const auto system = System();
    if (!system || !system->Selected())
        return false;
    EventData event;
    Events::Send(system->Selected(), &UpdateSelectedHandler::OnUpdateSelected, event);
    return event.used;
}

Vec2 StandaloneInputModule::GetRawMoveVector() const {
    const auto read = [&](const std::string& name) {
        const float value = RawAxis(name);
        // A fresh press counts in full even if the axis has only begun to rise: 0.2 reads as 1,
        // -0.2 as -1. Held axes keep their own value.
        return WasPressed(name) && value != 0 ? std::copysign(1.0f, value) : value;
    };
    return {read(horizontalAxis), read(verticalAxis)};
}

bool StandaloneInputModule::SendMoveEventToSelectedObject() {
    const double now = Time::UnscaledNow();
    const Vec2 movement = GetRawMoveVector();
    if (movement == Vec2(0)) {
        consecutiveMoveCount = 0;
        return false;
    }
    // Less than a right angle between the two movements counts as the same direction.
    const bool similar = glm::dot(movement, lastMoveVector) > 0;
    // A fresh press moves at once; a held key has to wait. With a repeatDelay of 0.5 and 10
    // actions per second, moves come at 0, 0.5, 0.6 and 0.7 seconds. A turn to another direction
    // skips the long delay.
    if (!WasPressed(horizontalAxis) && !WasPressed(verticalAxis)) {
        const float pause = similar && consecutiveMoveCount == 1 ? repeatDelay : 1 / inputActionsPerSecond;
        if (now <= previousActionTime + pause)
            return false;
    }
    AxisEvent event = GetAxisEvent(movement, 0.6f);
    if (event.direction == MoveDirection::None) {
        consecutiveMoveCount = 0;
        return event.used;
    }
    Events::Send(System()->Selected(), &MoveHandler::OnMove, event);
    // Count, time and vector change only when a move was sent, so the waiting frames in between
    // don't disturb the rhythm.
    consecutiveMoveCount = similar ? consecutiveMoveCount + 1 : 1;
    previousActionTime = now;
    lastMoveVector = movement;
    return event.used;
}

bool StandaloneInputModule::SendSubmitEventToSelectedObject() {
    const Ref<SceneObject> selected = System()->Selected();
    if (!selected)
        return false;
    EventData event;
    // The click filter holds back submitting, too, but not cancelling. Both share one event, so
    // either can mark it used.
    if (WasPressed(submitButton) && IsClickAllowed(selected))
        Events::Send(selected, &SubmitHandler::OnSubmit, event);
    if (WasPressed(cancelButton))
        Events::Send(selected, &CancelHandler::OnCancel, event);
    return event.used;
}

// --- pointers

bool StandaloneInputModule::ProcessTouchEvents() {
    for (std::size_t i = 0; i < Input::Touches().size(); ++i) {
        const Touch touch = Input::Touches()[i];
        const ButtonState state = GetTouchPointerEvent(touch);
        ProcessTouchPress(state.event, state.pressed, state.released);
        // A lifted finger gets no move or drag after its release, since its pointer data is gone.
        if (state.released) {
            RemovePointerData(touch.id);
            continue;
        }
        ProcessMove(state.event);
        ProcessDrag(state.event);
    }
    return !Input::Touches().empty();
}

void StandaloneInputModule::ProcessMouseEvent() {
    const ButtonState left = GetMousePointerEvent(PointerButton::Left);
    ProcessMousePress(left);
    // Hovering and the wheel go by the left button's event alone. The other buttons just press and
    // drag.
    ProcessMove(left.event);
    ProcessDrag(left.event);
    for (const PointerButton button : {PointerButton::Right, PointerButton::Middle}) {
        const ButtonState state = GetMousePointerEvent(button);
        ProcessMousePress(state);
        ProcessDrag(state.event);
    }
    if (left.event.scroll == Vec2(0))
        return;
    const Ref<SceneObject> scrolled = Events::FindHandler<ScrollHandler>(left.event.hit.object);
    if (IsDragAllowed(scrolled)) // a lesson that holds a list in its place means the wheel, too
        Events::Send(scrolled, &ScrollHandler::OnScroll, left.event);
}

void StandaloneInputModule::Press(PointerEvent& event, bool entersAtOnce) {
    const Ref<SceneObject> over = event.hit.object;
    // Reset before any handler runs, so that OnPointerDown sees this press and not the last one.
    // The drag threshold must be back on before OnInitializePotentialDrag, where a handler may
    // turn it off.
    event.eligibleForClick = event.useDragThreshold = true;
    event.delta = Vec2(0);
    event.dragging = false;
    event.pressPosition = event.position;
    event.pressHit = event.hit;
    DeselectIfSelectionChanged(over);
    // A finger hasn't hovered here before, so it enters with the press. The mouse enters in
    // ProcessMove.
    if (entersAtOnce)
        HandlePointerExitAndEnter(event, over);
    event.pressed = Events::SendUp(over, &PointerDownHandler::OnPointerDown, event);
    // If nothing takes the press itself, the object that would take the click stands in, so that
    // Release can compare the two.
    if (!event.pressed)
        event.pressed = Events::FindHandler<PointerClickHandler>(over);

    constexpr double doubleClick = 0.3;
    const double now = Time::UnscaledNow();
    // The time is renewed by each press, so presses at 0, 0.2 and 0.4 seconds on one object count
    // 1, 2 and 3.
    const bool again = event.pressed && event.pressed == event.lastPressed && now - event.clickTime < doubleClick;
    event.clickCount = again ? event.clickCount + 1 : 1;
    event.clickTime = now;
    event.lastPressed = event.pressed;
    event.rawPressed = over;
    // Needs the pressed object and clickTime set above.
    JoinSeries(event);

    event.dragged = Events::FindHandler<DragHandler>(over);
    if (!IsDragAllowed(event.dragged))
        event.dragged = nullptr;
    Events::Send(event.dragged, &PotentialDragHandler::OnInitializePotentialDrag, event);
}

// Links quick presses at one spot even when the object under them changes, and tells the event
// where they began. If A is pressed at 0 and B appears there and is pressed at 0.3 seconds, B's
// event still names A. Once B has been pressed for a second or more, the series begins anew with
// B.
void StandaloneInputModule::JoinSeries(PointerEvent& event) {
    constexpr double pause = 0.5, longest = 1; // who still presses what came since then means it
    constexpr float inches = 0.3f;             // a finger never hits the same point twice
    const double now = event.clickTime, since = event.pressed == series.pressed ? series.since : now;
    // The distance is in pixels: at 200 dots per inch, presses less than 60 apart belong together.
    const bool goesOn = series.began.Raw() && now - series.time < pause && now - since < longest &&
        glm::distance(event.position, series.position) < inches * Screen::Dpi();
    series = {goesOn ? series.began : event.pressed, event.pressed, event.position, now, since};
    event.seriesBegan = series.began;
}

void StandaloneInputModule::Release(PointerEvent& event, bool dragged) {
    const Ref<SceneObject> over = event.hit.object;
    // Goes to the object that took the press, wherever the pointer is now. The click also needs
    // the pointer to be over the same click handler again.
    Events::Send(event.pressed, &PointerUpHandler::OnPointerUp, event);
    if (event.pressed && event.eligibleForClick && event.pressed == Events::FindHandler<PointerClickHandler>(over)) {
        if (IsClickAllowed(event.pressed))
            Events::Send(event.pressed, &PointerClickHandler::OnPointerClick, event);
    } else if (dragged)
        Events::SendUp(over, &DropHandler::OnDrop, event);
    event.eligibleForClick = false;
    event.pressed = event.rawPressed = nullptr;
    // Comes after the drop, whose handler can still read from the event what was dragged. The
    // fields are cleared last for the same reason.
    if (dragged)
        Events::Send(event.dragged, &EndDragHandler::OnEndDrag, event);
    event.dragged = nullptr;
    event.dragging = false;
}

void StandaloneInputModule::Remember(const PointerEvent& event) {
    lastHandledPointer = event.id;
    hasHandledPointer = true;
}

void StandaloneInputModule::ProcessTouchPress(PointerEvent& event, bool pressed, bool released) {
    // Both flags may be set in one frame for a short tap, so the press has to come first.
    if (pressed) {
        Press(event, true);
        Remember(event);
    }
    if (released) {
        Release(event, event.dragged && event.dragging);
        // A lifted finger is over nothing, so whatever it had entered is left.
        HandlePointerExitAndEnter(event, nullptr);
        Remember(event);
    }
}

void StandaloneInputModule::ProcessMousePress(const ButtonState& state) {
    PointerEvent& event = state.event;
    if (state.pressed) {
        Press(event, false);
        Remember(event);
    }
    if (!state.released)
        return;
    // A drag filter that came meanwhile ends the drag without a word.
    Release(event, event.dragged && event.dragging && IsDragAllowed(event.dragged));
    if (event.hit.object != event.entered) { // what happened under the pointer while it was held counts now
        // Leaving for nothing first makes the following call enter the new object and its parents
        // afresh.
        HandlePointerExitAndEnter(event, nullptr);
        HandlePointerExitAndEnter(event, event.hit.object);
    }
    Remember(event);
}

}
