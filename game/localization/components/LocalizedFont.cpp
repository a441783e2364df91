/*
 * Components that fit a text's font, size or visibility to the current language. Some subscribe to
 * the translator and follow each change; the others act once, when their object starts.
 */
#include "game/localization/components/LocalizedFont.h"

#include "game/localization/SupportedLanguages.h"
#include "game/localization/Translator.h"
#include "game/localization/components/LocalizedText.h"

namespace kivo {

KIVO_COMPONENT(LocalizedFont)
KIVO_COMPONENT(LocalizedFont_RichText)
KIVO_COMPONENT(TextMultiLanguageFontReplacer)
KIVO_COMPONENT(MakeFontSmallerForLengthyLanguages)
KIVO_COMPONENT(SwitchTextComponentBasedOnLanguage)

static bool CurrentIsOneOf(std::initializer_list<std::string_view> languages) {
    return std::find(languages.begin(), languages.end(), Translator::Instance().CurrentLanguage()) != languages.end();
}

void LocalizedFont::Awake() {
    textComp = GetComponent<Text>();
    // Both fields must be set before subscribing, which calls the handler at once. The first font
    // is kept so that each change starts from it and not from the font of the language before.
    originalFont = textComp->GetStyle().font;
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedFont::ForceUpdateTextStyle);
}

void LocalizedFont::ForceUpdateTextStyle() {
    LocalizedText::SetLocalizedFont(*textComp, originalFont);
}

// Reached through the subscription made in LocalizedFont::Awake, as the call through the member
// pointer is virtual.
void LocalizedFont_RichText::ForceUpdateTextStyle() {
    if (const auto& configuration = Translator::Configuration())
        textComp->SetFont(configuration->GetFontOverride(Translator::Instance().CurrentLanguage(), originalFont));
}

void TextMultiLanguageFontReplacer::Awake() {
    // The font has to be injected before Awake. Without it the text keeps its font and this
    // component stays.
    if (!multiLanguageFont) {
        Log::Warning("No multi-language font found for TextMultiLanguageFontReplacer on " + Name() +
                     ": instantiate it through the container, and see that the project installer binds the font");
        return;
    }
    GetComponent<Text>()->SetFont(Font::Load(multiLanguageFont->Name()));
    SceneObject::DestroyComponent(*this);
}

// Runs once and doesn't subscribe: a later change of language leaves the size as it is until the
// object is made anew.
void MakeFontSmallerForLengthyLanguages::Start() {
    using S = SupportedLanguages;
    if (CurrentIsOneOf({S::Greek, S::German, S::Russian}))
        GetComponent<Text>()->SetFontSize(static_cast<float>(_smallFont));
}

bool SwitchTextComponentBasedOnLanguage::ShouldUseTextComp() {
    using S = SupportedLanguages;
    return CurrentIsOneOf({S::Russian, S::ChineseTraditional, S::Japanese, S::Korean});
}

void SwitchTextComponentBasedOnLanguage::Awake() {
    Translator::Instance().OnLanguageChanged.Subscribe(this,
                                                       &SwitchTextComponentBasedOnLanguage::Instance_OnLanguageChanged);
}

void SwitchTextComponentBasedOnLanguage::Instance_OnLanguageChanged() {
    // Set in both directions, so the text disappears again when the language changes to one
    // outside the list.
    textComp->SetActive(ShouldUseTextComp());
}

}
