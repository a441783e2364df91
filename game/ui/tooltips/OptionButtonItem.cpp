/*
 * Makes one option into a button: the image of its colour is shown, the other two are hidden, and
 * a click runs the option, then tells the list. Set clears the button's old listeners before it
 * adds the new one.
 */
#include "game/ui/tooltips/OptionButtonItem.h"
#include "game/foundation/audio/InterfaceSounds.h"

namespace kivo {

KIVO_COMPONENT(OptionButtonItem)

void OptionButtonItem::Describe(Fields& f) {
    f("imgGreen", imgGreen)("imgRed", imgRed)("imgBlue", imgBlue)("text", text);
}

void OptionButtonItem::Set(const OptionData& option, Callback<> onAnyOptionSelected) {
    imgRed->SetActive(option.ButtonColor == ButtonColor::Red);
    imgGreen->SetActive(option.ButtonColor == ButtonColor::Green);
    imgBlue->SetActive(option.ButtonColor == ButtonColor::Blue);
    const Ref<Image>& face = option.ButtonColor == ButtonColor::Red ? imgRed
        : option.ButtonColor == ButtonColor::Green                  ? imgGreen
                                                                    : imgBlue;
    button = face->GetComponent<Button>();
    text->SetText(option.TextTranslated);
    button->RemoveListeners();
    if (const auto sound = face->GetComponent<PlayButtonSoundOnClick>())
        sound->EnsureSoundAdded();
    // Both callbacks are kept by value, since the option may be gone when the click comes.
    button->OnClick(this, [onClick = option.OnClick, onAnyOptionSelected = std::move(onAnyOptionSelected)] {
        onClick.Run("an option");
        onAnyOptionSelected();
    });
}

}
