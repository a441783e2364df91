/*
 * Decides which clicks on backdrops and crosses count, and ties buttons to closing the dialog that
 * was injected.
 */
#include "game/ui/dialogs/DialogCloseButton.h"

namespace kivo {

KIVO_COMPONENT(BackdropButton)
KIVO_COMPONENT(CrossButton)
KIVO_COMPONENT(DialogCloseButton)
KIVO_COMPONENT(DialogCloseButton_LookupTag)

void BackdropButton::OnPointerClick(PointerEvent& event) {
    if (!event.seriesBegan.Raw() || event.seriesBegan == &Owner()) // it may have been destroyed
        Button::OnPointerClick(event);
}

void CrossButton::OnPointerClick(PointerEvent& event) {
    // Unlike the backdrop's test, this one lets the click through when the object where the series
    // began is already destroyed, such as a closed dialog's cross.
    if (!event.seriesBegan || event.seriesBegan->GetComponent<CrossButton>())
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
