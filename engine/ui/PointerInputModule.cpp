/*
 * Turns mouse and touch input into one event record per pointer and sends the hover and drag
 * messages that follow from it. A record lives under its id until RemovePointerData or
 * ClearSelection drops it, so position, hover chain and drag state carry over between calls.
 * GetTouchPointerEvent or GetMousePointerEvent has to refresh a record first; ProcessMove and
 * ProcessDrag then act on the hit and position found there.
 */
#include "engine/ui/InputModule.h"

namespace kivo {

const PointerEvent* PointerInputModule::FindPointer(int id) const {
    const auto found = pointers.find(id);
    return found == pointers.end() ? nullptr : found->second.get();
}

// Makes the record on first request. The reference points into the map and dies with the entry,
// which is why the callers that keep it copy the shared pointer.
const std::shared_ptr<PointerEvent>& PointerInputModule::GetPointerData(int id) {
    auto& record = pointers[id];
    if (!record) {
        record = std::make_shared<PointerEvent>();
        record->id = id;
    }
    return record;
}

void PointerInputModule::RemovePointerData(int id) {
    pointers.erase(id);
}

void PointerInputModule::Refresh(PointerEvent& event, Vec2 position, bool fresh) {
    event.used = false;
    // Needs the old position, so it comes before the assignment below. A fresh pointer has no
    // earlier place and gets no delta, instead of a jump from wherever the record started.
    event.delta = fresh ? Vec2(0) : position - event.position;
    event.position = position;
    event.hit = EventSystem::HitAt(position);
}

PointerInputModule::ButtonState PointerInputModule::GetTouchPointerEvent(const Touch& touch) {
    // Has to be asked before GetPointerData, which creates the record and would make every touch
    // look known.
    const bool fresh = !FindPointer(touch.id);
    const auto record = GetPointerData(touch.id);
    PointerEvent& event = *record;
    // A touch without a record counts as pressed in any phase, for instance one still held down
    // after ClearSelection dropped its record.
    const bool pressed = fresh || touch.phase == TouchPhase::Began;
    const bool released = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    Refresh(event, touch.position, pressed);
    // A canceled touch still reports a release, but over nothing, so ProcessMove sends the exits.
    if (touch.phase == TouchPhase::Canceled)
        event.hit = {};
    return {event, pressed, released, record};
}

PointerInputModule::ButtonState PointerInputModule::GetMousePointerEvent(PointerButton button) {
    // Mouse buttons take negative ids, 0 becoming -1 and 1 becoming -2, which keeps them apart
    // from touches numbered from 0 up.
    const int number = static_cast<int>(button), id = -1 - number;
    const bool fresh = !FindPointer(id);
    const auto record = GetPointerData(id);
    PointerEvent& event = *record;
    event.button = button;
    const Vec2 position = Input::PointerPosition();
    if (button == PointerButton::Left) {
        Refresh(event, position, fresh);
        event.scroll = Input::Wheel();
    } else { // at the same place as the left button, which was read first
        // One hit test serves all buttons. If the left button was canceled, its empty hit is
        // passed on as well.
        const PointerEvent& left = *GetPointerData(-1);
        event.used = false;
        event.position = left.position;
        event.delta = left.delta;
        event.hit = left.hit;
    }
    if (Input::WasButtonCanceled(number))
        event.hit = {};
    return {event, Input::WasButtonPressed(number), Input::WasButtonReleased(number), record};
}

// Tells only the objects whose state changes. Going from C to D, both children of B, sends an exit
// to C and an enter to D, while B and its parents hear nothing. A null target sends exits to the
// whole chain.
void PointerInputModule::HandlePointerExitAndEnter(PointerEvent& event, const Ref<SceneObject>& target) {
    if (target && event.entered == target)
        return;
    const auto isAtOrAbove = [&](const Ref<SceneObject>& object) {
        return target && object && target->GetTransform().IsBelow(object->GetTransform());
    };
    // Walks a copy, since the handlers receive the event and could change its list during the
    // loop.
    for (const Ref<SceneObject>& left : std::vector(event.hovered))
        if (!isAtOrAbove(left))
            Events::Send(left, &PointerExitHandler::OnPointerExit, event);
    std::vector<Ref<SceneObject>> chain;
    for (SceneObject* object = target.Get(); object; object = object->Parent())
        chain.emplace_back(object);
    // The new chain is stored before the enter messages go out, so their handlers already see it.
    const auto before = std::exchange(event.hovered, chain);
    event.entered = target;
    for (const Ref<SceneObject>& object : chain)
        if (std::find(before.begin(), before.end(), object) == before.end())
            Events::Send(object, &PointerEnterHandler::OnPointerEnter, event);
}

void PointerInputModule::ProcessMove(PointerEvent& event) {
    // An empty hit still has to go through while something is hovered, or the exits would never be
    // sent.
    if (event.hit.object || !event.hovered.empty())
        HandlePointerExitAndEnter(event, event.hit.object);
}

void PointerInputModule::ProcessDrag(PointerEvent& event) {
    if (!event.IsMoving() || !event.dragged)
        return;
    const auto system = System();
    const float threshold = system ? system->DragThreshold() : 0;
    // Measured from the press and not from the last step, so slow movement adds up. With a
    // threshold of 10, a pointer 6 away does nothing; at 12 the drag begins and gets its first
    // OnDrag in the same call.
    if (!event.dragging &&
        (!event.useDragThreshold || glm::distance(event.pressPosition, event.position) >= threshold)) {
        Events::Send(event.dragged, &BeginDragHandler::OnBeginDrag, event);
        event.dragging = true;
    }
    if (!event.dragging)
        return;
    if (event.pressed != event.dragged) { // the press was the beginning of a drag, not of a click
        Events::Send(event.pressed, &PointerUpHandler::OnPointerUp, event);
        event.eligibleForClick = false;
        event.pressed = event.rawPressed = nullptr;
    }
    Events::Send(event.dragged, &DragHandler::OnDrag, event);
}

void PointerInputModule::ClearSelection() {
    // The map is emptied before any handler runs, so one that comes back here finds no old
    // records. The exchanged map keeps them alive until the loop ends.
    for (auto& [id, event] : std::exchange(pointers, {}))
        HandlePointerExitAndEnter(*event, nullptr);
    if (const auto system = System())
        system->SetSelected(nullptr);
}

void PointerInputModule::DeselectIfSelectionChanged(const Ref<SceneObject>& over) {
    const auto system = System();
    if (system && system->Selected() != Events::FindHandler<SelectHandler>(over))
        system->SetSelected(nullptr);
}

AxisEvent PointerInputModule::GetAxisEvent(Vec2 vector, float deadZone) const {
    AxisEvent event;
    event.vector = vector;
    // Below the dead zone the vector is passed on but the direction stays at its default. The zone
    // must be above 0 for this to catch a zero vector, which would otherwise come out as Down.
    if (glm::length(vector) < deadZone)
        return event;
    // The longer axis wins: (0.8, 0.3) is Right. A tie such as (0.5, 0.5) goes to the vertical.
    if (std::abs(vector.x) > std::abs(vector.y))
        event.direction = vector.x > 0 ? MoveDirection::Right : MoveDirection::Left;
    else
        event.direction = vector.y > 0 ? MoveDirection::Up : MoveDirection::Down;
    return event;
}

float PointerInputModule::RawAxis(std::string_view name) const {
    const auto axis = [](Key less, Key more) {
        // Both keys held cancel out, 1 - 1 = 0.
        return static_cast<float>(Input::IsKeyDown(more)) - static_cast<float>(Input::IsKeyDown(less));
    };
    if (name == "Horizontal")
        return axis(Key::Left, Key::Right);
    return name == "Vertical" ? axis(Key::Down, Key::Up) : 0;
}

bool PointerInputModule::WasPressed(std::string_view name) const {
    static constexpr std::pair<std::string_view, Key> keys[] = {
        {"Horizontal", Key::Left}, {"Horizontal", Key::Right},   {"Vertical", Key::Up},  {"Vertical", Key::Down},
        {"Submit", Key::Return},   {"Submit", Key::KeypadEnter}, {"Cancel", Key::Escape}};
    // Any one key listed under the name is enough. The answer has no direction; RawAxis supplies
    // the sign.
    return std::any_of(std::begin(keys), std::end(keys),
                       [&](const auto& each) { return each.first == name && Input::WasKeyPressed(each.second); });
}

}
