#include "game/ui/dialogs/DialogCloseButton.h"

namespace kivo {

KIVO_COMPONENT(BackdropButton)
KIVO_COMPONENT(DialogCloseButton)
KIVO_COMPONENT(DialogCloseButton_LookupTag)

void BackdropButton::OnEnable() {
    Button::OnEnable();
    appearedAt = Time::RealSinceStart();
}

void BackdropButton::OnPointerClick(PointerEvent& event) {
    constexpr double doubleClickSeconds = 0.5;
    if (Time::RealSinceStart() - appearedAt > doubleClickSeconds)
        Button::OnPointerClick(event);
}

void DialogCloseButton::Awake() {
    GetComponent<Button>()->OnClick(this, [this] { dialog->CloseDialog(); });
}

void DialogCloseButton_LookupTag::Awake() {
    const Ref<Button> button = LookupWithTag<Button>(*this, LookupTag);
    if (!button)
        return;
    button->OnClick(this, [this] { dialog->CloseDialog(); });
    button->SetActive(enableButton);
}

}
