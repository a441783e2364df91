#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace kivo {

// Shows one of several texts; pressed, it opens a list to choose from. The list and one item in it, a toggle with a
// text, are authored below the drop-down and stay hidden: they are the templates of what opens.
class DropDown : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> texts);
    int Value() const { return value; }
    void SetValue(int index) { Set(index, true); }
    void SetValueWithoutEvent(int index) { Set(index, false); }

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(opened); }

    WidgetEvent<int> changed;
    template <class Owner, class Action>
    void OnChanged(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        changed.Subscribe(owner, std::move(action), where);
    }

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(EventData& event) override;

private:
    void Set(int index, bool withEvent);
    void Show();

    std::vector<std::string> options;
    int value = 0;
    Ref<Text> caption;
    Ref<SceneObject> list;
    Ref<Toggle> item;
    Ref<SceneObject> opened, blocker;
};

}
