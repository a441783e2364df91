/*
 * Turns clicks and submit events into a raised event for buttons and a flipped state for toggles.
 * Input to a button ends in Press, input to a toggle in Set, which also switches off the others of
 * its group. A toggle stands in its group's list from OnEnable to OnDisable, and that list decides
 * which toggles exclude each other.
 */
#include "engine/ui/Button.h"

namespace kivo {

KIVO_COMPONENT(Button)
KIVO_COMPONENT(Toggle)
KIVO_COMPONENT(ToggleGroup)

void Button::Describe(Fields& f) {
    Selectable::Describe(f);
    f("click", click)("Press", &Button::Press);
}

void Button::Press() {
    if (IsActiveAndEnabled() && IsInteractable())
        click.Raise();
}

void Button::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left)
        Press();
}

void Button::OnSubmit(EventData& event) {
    event.Use();
    if (!IsActiveAndEnabled() || !IsInteractable())
        return;
    DoStateTransition(SelectionState::Pressed, false); // a short flash, as under a finger
    // State() is asked when the time is up, so the button takes the look that fits then, not the
    // one it had before.
    RunAfterRealTime(fadeDuration, Callback<>(this, [this] { DoStateTransition(State(), false); }));
    Press();
}

// --- toggles

void Toggle::Describe(Fields& f) {
    Selectable::Describe(f);
    f("on", on)("mark", mark)("offMark", offMark)("group", group)("changed", changed)("SetOn", &Toggle::SetOn);
}

void Toggle::OnEnable() {
    Selectable::OnEnable();
    if (group)
        group->toggles.push_back(this);
    ShowMark();
}

void Toggle::OnDisable() {
    Selectable::OnDisable();
    if (group.Raw())
        std::erase(group->toggles, this);
}

void Toggle::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    ShowMark();
}

void Toggle::DoStateTransition(SelectionState state, bool instant) {
    Selectable::DoStateTransition(state, instant);
    ShowMark();
}

void Toggle::ShowMark() {
    if (mark) // over what shows the state
        mark->SetTint((interactable ? Color() : disabledColor).WithAlpha(on ? 1.0f : 0.0f));
    if (offMark)
        offMark->SetTint(offMark->GetTint().WithAlpha(on ? 0.0f : 1.0f));
}

void Toggle::Set(bool value, bool withEvent) {
    if (value == on)
        return;
    const bool inGroup = group && IsActiveAndEnabled();
    if (!value && inGroup && !group->allowSwitchOff && group->Active() == this)
        return; // one of them stays on
    // With A on, B.SetOn(true) turns B on, then A off with A's event, and raises B's event last.
    on = value;
    ShowMark();
    if (value && inGroup)
        for (Toggle* other : std::vector(group->toggles))
            if (other != this && other->on) {
                // Written directly, since Set would refuse while allowSwitchOff is false and this
                // one is the first that is on. The loop runs over a copy because a handler may
                // enable or disable toggles, which changes the list.
                other->on = false;
                other->ShowMark();
                if (withEvent)
                    other->changed.Raise(false);
            }
    if (withEvent)
        changed.Raise(on);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left && IsInteractable())
        SetOn(!on);
}
void Toggle::OnSubmit(EventData& event) {
    event.Use();
    if (IsInteractable())
        SetOn(!on);
}

Ref<Toggle> ToggleGroup::Active() const {
    for (Toggle* toggle : toggles)
        if (toggle->IsOn())
            return toggle;
    return nullptr;
}

void ToggleGroup::Start() {
    // The toggle that was enabled first is chosen, and its event is raised.
    if (!allowSwitchOff && !toggles.empty() && !Active())
        toggles.front()->SetOn(true);
}

}
