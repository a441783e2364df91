/*
 * Works out one visual state from a few input flags and shows it on a graphic by tint and sprite.
 * The event handlers set a flag and call UpdateState, which ranks the flags through State and
 * starts a transition when the outcome differs from the one shown; Update then carries the fade.
 * Enabled objects stand in a shared list, which FindNeighbour searches when a move event passes
 * the selection on.
 */
#include "engine/ui/Selectable.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(Selectable)

void Selectable::Describe(Fields& f) {
    f("interactable", interactable)("target", target)("normalColor", normalColor);
    f("highlightedColor", highlightedColor)("pressedColor", pressedColor)("selectedColor", selectedColor);
    f("disabledColor", disabledColor)("fadeDuration", fadeDuration)("pressedSprite", pressedSprite);
    f("disabledSprite", disabledSprite)("navigation", navigation);
}

void Selectable::OnEnable() {
    // The list holds bare pointers, so OnDisable has to take this one out again.
    all.push_back(this);
    const auto events = EventSystem::Current();
    // The owner may have been selected while this was disabled, so the flag is read anew and not
    // awaited from OnSelect.
    isSelected = events && events->Selected() == &Owner();
    UpdateState(true);
}

void Selectable::OnDisable() {
    std::erase(all, this);
    isPointerInside = isPointerDown = isSelected = false;
    // Set directly, since State could still answer Disabled. Instant, so that no half-finished
    // fade is left on the graphic.
    DoStateTransition(SelectionState::Normal, true);
}

void Selectable::OnFieldsChanged() {
    if (IsActiveAndEnabled())
        UpdateState(true);
}

bool Selectable::IsInteractable() const {
    return interactable && CanvasGroup::IsInteractableAt(Owner());
}

void Selectable::SetInteractable(bool value) {
    // While inactive only the value is stored; OnEnable shows it later.
    if (std::exchange(interactable, value) == value || !IsActiveAndEnabled())
        return;
    // Something switched off must not keep the selection. The value is already stored, so any
    // state update this sets off shows Disabled.
    if (const auto events = EventSystem::Current(); !value && events && events->Selected() == &Owner())
        events->SetSelected(nullptr);
    UpdateState();
}

Ref<Graphic> Selectable::Target() const {
    return target ? target : GetComponent<Graphic>();
}
void Selectable::SetTarget(Ref<Graphic> graphic) {
    target = std::move(graphic);
    UpdateState(true);
}

void Selectable::Select() {
    if (const auto events = EventSystem::Current())
        events->SetSelected(&Owner());
}

// --- showing the state

SelectionState Selectable::State() const {
    // The order is the rank: a selected object under the pointer shows Selected, not Highlighted,
    // and a disabled one ignores every flag.
    if (!IsInteractable())
        return SelectionState::Disabled;
    if (isPointerDown)
        return SelectionState::Pressed;
    if (isSelected)
        return SelectionState::Selected;
    return isPointerInside ? SelectionState::Highlighted : SelectionState::Normal;
}

Color Selectable::ColorOf(SelectionState state) const {
    // Has to follow the order of SelectionState, whose value is the index.
    const Color* colors[] = {&normalColor, &highlightedColor, &pressedColor, &selectedColor, &disabledColor};
    return *colors[static_cast<int>(state)];
}

void Selectable::UpdateState(bool instant) {
    seenGroups = CanvasGroup::Version();
    const SelectionState state = State();
    // Instant repaints even when the state is the same, as the colours or the graphic may have
    // changed.
    if (std::exchange(shown, state) != state || instant)
        DoStateTransition(state, instant);
}

void Selectable::DoStateTransition(SelectionState state, bool instant) {
    shown = state;
    const Ref<Graphic> graphic = Target();
    if (!graphic)
        return;
    if (pressedSprite || disabledSprite)
        if (auto* image = dynamic_cast<Image*>(graphic.Raw()))
            image->SetOverrideSprite(state == SelectionState::Pressed        ? pressedSprite
                                         : state == SelectionState::Disabled ? disabledSprite
                                                                             : nullptr);
    // Starts from the tint on screen, so a fade interrupted halfway turns around without a jump.
    fadeFrom = graphic->GetTint();
    fadeTo = ColorOf(state);
    // A duration of 0 sets the tint at once and keeps Update from dividing by it.
    fadeLeft = instant || fadeDuration <= 0 ? 0 : fadeDuration;
    if (fadeLeft <= 0)
        graphic->SetTint(fadeTo);
}

void Selectable::Update() {
    // A canvas group can change what State answers without any event arriving here, so its version
    // is compared each frame.
    if (seenGroups != CanvasGroup::Version())
        UpdateState();
    if (fadeLeft <= 0)
        return;
    fadeLeft = std::max(0.0f, fadeLeft - Time::UnscaledDelta());
    // Runs backwards, as the time left falls: with 0.025 of 0.1 seconds left, a quarter of the old
    // tint remains.
    if (const Ref<Graphic> graphic = Target())
        graphic->SetTint(Lerp(fadeTo, fadeFrom, fadeLeft / fadeDuration));
}

// --- what happens to it

void Selectable::OnPointerDown(PointerEvent& event) {
    if (event.button != PointerButton::Left)
        return;
    isPointerDown = true;
    UpdateState();
}
void Selectable::OnPointerUp(PointerEvent& event) {
    if (event.button != PointerButton::Left)
        return;
    isPointerDown = false;
    UpdateState();
}
void Selectable::OnPointerEnter(PointerEvent&) {
    isPointerInside = true;
    UpdateState();
}
void Selectable::OnPointerExit(PointerEvent&) {
    isPointerInside = false;
    UpdateState();
}
void Selectable::OnSelect(EventData&) {
    isSelected = true;
    UpdateState();
}
void Selectable::OnDeselect(EventData&) {
    isSelected = false;
    UpdateState();
}

void Selectable::OnMove(AxisEvent& event) {
    // In the order of MoveDirection: left, up, right, down. None has no row and must return before
    // the lookup.
    static constexpr int steps[][2] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
    if (event.direction == MoveDirection::None)
        return;
    const auto& step = steps[static_cast<int>(event.direction)];
    if (Selectable* next = FindNeighbour(Vec2(step[0], step[1])))
        next->Select();
}

Selectable* Selectable::FindNeighbour(Vec2 direction) const {
    const Transform& at = GetTransform();
    // The direction turns with the object, so up means its own up.
    const Vec3 way = at.Rotation() * Vec3(direction, 0);
    const auto center = [](const Selectable& each) {
        return each.GetTransform().TransformPoint(Vec3(each.GetRect().GetRect().Center(), 0));
    };
    const Vec3 here = center(*this);
    Selectable* best = nullptr;
    float bestScore = 0;
    for (Selectable* other : all) {
        if (other == this || !other->navigation || !other->IsInteractable())
            continue;
        const Vec3 there = center(*other) - here;
        const float along = glm::dot(there, way), distance = glm::dot(there, there);
        // Leaves out what lies behind or exactly beside, and whatever shares this centre, where
        // the division would fail.
        if (along <= 0 || distance <= 0)
            continue;
        // The distance is squared. A neighbour 100 straight ahead scores 100 / 10000 = 0.01; one
        // 40 ahead and 80 aside scores 40 / 8000 = 0.005 and loses, although it is nearer.
        if (const float score = along / distance; score > bestScore) { // near, and rather straight ahead
            bestScore = score;
            best = other;
        }
    }
    return best;
}

}
