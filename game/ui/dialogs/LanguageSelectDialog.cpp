/*
 * Lets the player pick a language with a button for each one. A press sets the language first and
 * then loads the menu.
 */
#include "game/ui/dialogs/LanguageSelectDialog.h"
#include "engine/core/Scenes.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(LanguageSelectButton)
KIVO_COMPONENT(LanguageSelectDialog)
KIVO_COMPONENT(SwitchNextLanguage)

void LanguageSelectButton::Describe(Fields& f) {
    f("languageCode", languageCode)("button", button)("selectionImage", selectionImage);
}

void LanguageSelectButton::Start() {
    if (!button)
        button = GetComponent<Button>();
    button->OnClick(this, &LanguageSelectButton::OnButtonClick);
    // Set once at the start, which is enough because a press on any of these buttons loads the
    // scene anew.
    selectionImage->SetActive(Translator::Instance().CurrentLanguage() == languageCode);
}

void LanguageSelectButton::OnButtonClick() {
    Translator::Instance().SetLanguage(languageCode, true);
    Scenes::Load("MainMenu");
}

}
