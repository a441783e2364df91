/*
 * Stores the current language in Awake and returns to it in OnDestroy through Speak, which skips a
 * language that is already set.
 */
#include "tests/play/catalogue/pages/LanguageShowroom.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(LanguageShowroom)

void LanguageShowroom::Describe(Fields& f) {
    f("Speak", &LanguageShowroom::Speak);
}

void LanguageShowroom::Awake() {
    before = Translator::Instance().CurrentLanguage();
}

void LanguageShowroom::OnDestroy() {
    // Without a stored language there is nothing to return to.
    if (!before.empty())
        Speak(before);
}

void LanguageShowroom::Speak(std::string language) {
    if (language != Translator::Instance().CurrentLanguage())
        Translator::Instance().SetLanguage(language, false);
}

}
