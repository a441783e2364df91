/*
 * Keeps one index into a row of texts and shows the chosen text in a caption. Open builds a fresh
 * copy of the template list, with one toggle per text, and puts a screen-filling button just
 * beneath it that closes the list again. Choosing a toggle closes the copy and then goes through
 * Set, which raises the event only when the index changes. The references to the copy and the
 * button are set by Open and cleared together by Close.
 */
#include "engine/ui/DropDown.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(DropDown)

void DropDown::Describe(Fields& f) {
    Selectable::Describe(f);
    f("options", options)("value", value)("caption", caption)("list", list)("item", item)("changed", changed);
}

void DropDown::OnEnable() {
    Selectable::OnEnable();
    if (list)
        list->SetActive(false);
    Show();
}
void DropDown::OnDisable() {
    // The blocker hangs below the canvas root, not below this object, so disabling the drop-down
    // wouldn't hide it.
    Close();
    Selectable::OnDisable();
}
void DropDown::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    Show();
}

void DropDown::SetOptions(std::vector<std::string> texts) {
    // The toggles of an open list carry indices into the old texts.
    Close();
    options = std::move(texts);
    // With value 4 and three new texts this gives 2; with no texts, 0. No event is raised even if
    // the index moves.
    value = std::clamp(value, 0, std::max(0, static_cast<int>(options.size()) - 1));
    Show();
}

void DropDown::Set(int index, bool withEvent) {
    index = std::clamp(index, 0, std::max(0, static_cast<int>(options.size()) - 1));
    // Stores the new index and compares the old one in one step, so listeners already read the new
    // value.
    if (std::exchange(value, index) == index)
        return;
    Show();
    if (withEvent)
        changed.Raise(value);
}

void DropDown::Show() {
    if (caption)
        caption->SetText(value < static_cast<int>(options.size()) ? options[static_cast<std::size_t>(value)] : "");
}

void DropDown::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left)
        Open();
}
void DropDown::OnSubmit(EventData& event) {
    event.Use();
    Open();
}

// A canvas above everything else that belongs to the same root.
static void Raise(SceneObject& object, int order) {
    const auto canvas = object.GetOrAddComponent<Canvas>();
    canvas->overrideSorting = true;
    canvas->sortingOrder = order;
}

// A list that would hang out at the bottom opens upwards.
static void KeepOnScreen(RectTransform& list, const RectTransform& screen) {
    Canvas::UpdateAll();
    const Vec2 below(screen.InverseTransformPoint(list.WorldCorners()[0]));
    if (below.y >= screen.GetRect().min.y)
        return;
    const auto mirror = [](Vec2 v) { return Vec2(v.x, 1 - v.y); };
    const Vec2 place = list.AnchoredPosition();
    // Turns the anchors upside down. The new lower edge comes from the old upper one, which keeps
    // min below max: y from 0 to 0.25 becomes 0.75 to 1, while x stays.
    list.SetAnchors(mirror(list.AnchorMax()) * Vec2(0, 1) + list.AnchorMin() * Vec2(1, 0),
                    mirror(list.AnchorMin()) * Vec2(0, 1) + list.AnchorMax() * Vec2(1, 0));
    list.SetPivot(mirror(list.Pivot()));
    list.SetAnchoredPosition({place.x, -place.y});
}

void DropDown::Open() {
    constexpr int order = 30000;
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    if (opened || !list || !item || !canvas || !IsInteractable())
        return;

    blocker = SceneObject::CreateRect("Blocker", &canvas->Root().GetTransform());
    blocker->GetRect().FillParent();
    blocker->AddComponent<Image>(); // shows nothing, takes the click beside the list
    blocker->AddComponent<Button>()->OnClick(this, &DropDown::Close);
    // One below the list, so the list's own toggles get their clicks first.
    Raise(*blocker, order - 1);

    opened = list->Clone();
    Raise(*opened, order);
    Container* container = Scenes::Current();
    if (container)
        opened->InjectAll(*container);
    opened->Enter(&GetTransform());
    opened->SetActive(true);

    // The copy of the item's template stands at the same place in the copy of the list.
    const auto templates = list->GetComponentsInChildren<Toggle>(true),
               copies = opened->GetComponentsInChildren<Toggle>(true);
    const auto place = std::find(templates.begin(), templates.end(), item) - templates.begin();
    if (place >= std::ssize(copies))
        return;
    const Ref<Toggle> original = copies[static_cast<std::size_t>(place)];
    // Active while it is being cloned, so that the copies are too; it is hidden again after the
    // loop.
    original->SetActive(true);
    for (std::size_t i = 0; i < options.size(); ++i) {
        const Ref<SceneObject> copy = original->Owner().Clone();
        if (container)
            copy->InjectAll(*container);
        copy->Enter(original->GetTransform().Parent());
        const auto toggle = copy->GetComponent<Toggle>();
        // Set before anyone subscribes, and without an event, so marking the current choice
        // doesn't count as choosing.
        toggle->SetOnWithoutEvent(static_cast<int>(i) == value);
        if (const auto text = copy->GetComponentInChildren<Text>(true))
            text->SetText(options[i]);
        // The toggle's new state isn't looked at: switching off the current choice also closes the
        // list, and Set then finds the same index. Close comes first, so that listeners of the
        // change find IsOpen false.
        toggle->OnChanged(this, [this, index = static_cast<int>(i)] {
            const Ref<DropDown> hold(this);
            Close();
            SetValue(index);
        });
    }
    original->SetActive(false);
    KeepOnScreen(opened->GetRect(), canvas->Root().GetRect());
    World::Current().Hook(Phase::Input, Callback<>(opened.Get(), [this] {
                              if (Input::TakeKey(Key::Escape)) // the dialog around it stays
                                  Close();
                          }));
}

void DropDown::Close() {
    if (opened)
        opened->Destroy();
    if (blocker)
        blocker->Destroy();
    opened = blocker = nullptr;
}

}
