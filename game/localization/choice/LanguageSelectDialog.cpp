/*
 * Lets the player pick a language: each button marks itself if its code is the current one, and a
 * click switches the translator and reloads the menu.
 */
#include "game/localization/choice/LanguageSelectDialog.h"

#include "engine/core/Scenes.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(LanguageSelectDialog)
KIVO_COMPONENT(LanguageSelectButton)
KIVO_COMPONENT(SwitchNextLanguage)

void LanguageSelectButton::Start() {
    if (!button)
        button = GetComponent<Button>();
    button->OnClick(this, &LanguageSelectButton::OnButtonClick);
    selectionImage->SetActive(Translator::Instance().CurrentLanguage() == languageCode);
}

void LanguageSelectButton::OnButtonClick() {
    // True stores the choice in the configuration. The language must be set before the scene
    // loads, so that the new objects start in it.
    Translator::Instance().SetLanguage(languageCode, true);
    Scenes::Load("MainMenu");
}

}
