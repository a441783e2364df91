/*
 * Keeps one button of a set marked as active: a click records the button, redraws the sprites and
 * then raises Selected, so listeners find the pictures up to date.
 */
#include "game/ui/widgets/ButtonGroup.h"

namespace kivo {

KIVO_COMPONENT(ButtonGroup)

void ButtonGroup::Describe(Fields& f) {
    f("buttons", buttons)("defaultActiveButton", defaultActiveButton);
    f("activeButtonSprite", activeButtonSprite)("deselectedButtonSprite", deselectedButtonSprite);
}

void ButtonGroup::Awake() {
    // The default is only shown; Selected is not raised for it.
    activeButton = defaultActiveButton;
    ToggleButtonGraphics();
}

void ButtonGroup::OnEnable() {
    for (const Ref<Button>& button : buttons)
        buttonListeners.push_back(button->click.Listeners().Watch(
            Callback<>(this, [this, member = button.Get()] { OnButtonClicked(member); })));
}

void ButtonGroup::OnButtonClicked(const Ref<Button>& button) {
    activeButton = button;
    ToggleButtonGraphics();
    Selected.RaiseGuarded("selection", button);
}

void ButtonGroup::ToggleButtonGraphics() {
    // Empty entries are passed over. With no active button, the others all get the deselected
    // sprite.
    for (const Ref<Button>& button : buttons)
        if (button)
            button->GetComponent<Image>()->SetSprite(button == activeButton ? activeButtonSprite
                                                                            : deselectedButtonSprite);
}

}
