#pragma once
#include "engine/ui/Selectable.h"

namespace kivo {

class Button : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    void Describe(Fields& f) override;

    WidgetEvent<> click;
    template <class Owner, class Action>
    void OnClick(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        click.Subscribe(owner, std::move(action), where);
    }
    void RemoveListeners() { click.RemoveListeners(); } // those that the template bound stay
    void Press();                                       // as if the player had clicked; nothing while it is disabled

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(EventData& event) override;
};

class ToggleGroup;

// On or off. A change by code raises the event too; setting what it is already doesn't.
class Toggle : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;

    bool IsOn() const { return on; }
    void SetOn(bool value) { Set(value, true); }
    void SetOnWithoutEvent(bool value) { Set(value, false); }
    const Ref<ToggleGroup>& Group() const { return group; }

    WidgetEvent<bool> changed;
    template <class Owner, class Action>
    void OnChanged(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        changed.Subscribe(owner, std::move(action), where);
    }

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(EventData& event) override;

protected:
    void DoStateTransition(SelectionState state, bool instant) override;

private:
    friend class ToggleGroup;
    void Set(bool value, bool withEvent);
    void ShowMark();

    bool on = false;
    Ref<Graphic> mark;    // visible while it is on
    Ref<Graphic> offMark; // visible while it is off
    Ref<ToggleGroup> group;
};

// At most one of its toggles is on; none only if that is allowed.
class ToggleGroup : public Component {
public:
    void Describe(Fields& f) override { f("allowSwitchOff", allowSwitchOff); }
    void Start() override;
    Ref<Toggle> Active() const;
    bool allowSwitchOff = false;

private:
    friend class Toggle;
    std::vector<Toggle*> toggles; // enabled ones
};

}
