/*
 * Keeps texts on screen in the current language by turning stored keys into translations from
 * Translator. LocalizedText and LocalizedText_RichText find their text component and take over a
 * missing key in Initialize, which Awake, SetTranslationKey and the language handler all call
 * before anything else, so any of them may come first. UpdateContent then writes the translation,
 * and only LocalizedText also swaps the font. The remaining components look up their text or list
 * when they need it, and two of them translate once without following later changes.
 */
#include "game/localization/components/LocalizedText.h"

#include "game/localization/SupportedLanguages.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(LocalizedText)
KIVO_COMPONENT(LocalizedText_LookupTag)
KIVO_COMPONENT(LocalizedText_RichText)
KIVO_COMPONENT(LocalizedTextOptional_LookupTag)
KIVO_COMPONENT(TextLocalizerWithArgs)
KIVO_COMPONENT(DropDownLocalizedItems)

void LocalizedText::Describe(Fields& f) {
    f("originalText", originalText)("formatText", formatText)("codeControl", codeControl);
    f("localizeFont", localizeFont)("toUpper", toUpper)("dynamicallySetArgs", dynamicallySetArgs);
}

void LocalizedText::Awake() {
    Initialize();
    UpdateStyle();
}

// A later pass with textComp empty looks for the text anew; the subscription has a flag of its
// own, so that such a pass doesn't subscribe twice.
void LocalizedText::Initialize() {
    if (textComp)
        return;
    textComp = FindText();
    originalFont = textComp->GetStyle().font;
    if (!codeControl && originalText.empty() && textComp->GetText() == textComp->AuthoredText())
        originalText = textComp->GetText(); // what code has written already is no key, and stays
    if (!std::exchange(initialized, true))
        Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedText::translator_OnLanguageChanged);
}

void LocalizedText::SetTranslationKey(std::string key) {
    Initialize();
    originalText = std::move(key);
    UpdateContent();
}

void LocalizedText::translator_OnLanguageChanged() {
    Initialize();
    UpdateStyle();
    UpdateContent();
}

void LocalizedText::UpdateStyle() {
    if (localizeFont)
        SetLocalizedFont(*textComp, originalFont);
}

void LocalizedText::UpdateContent() {
    if (codeControl || originalText.empty())
        return;
    const std::vector<FormatValue> args(dynamicallySetArgs.begin(), dynamicallySetArgs.end());
    const std::string text = Translator::Instance().GetText(originalText, args, formatText);
    // Capitals come last, so inserted arguments and the words of formatText are raised too.
    textComp->SetText(toUpper ? Translator::LocalizedToUpper(text) : text);
}

void LocalizedText::SetLocalizedFont(Text& text, const std::shared_ptr<Font>& originalFont) {
    const auto& configuration = Translator::Configuration();
    if (!configuration)
        return;
    // Looked up from the original font, not the one now shown, so going from a language with an
    // override to one without brings the original back.
    const auto replacement = configuration->GetFontOverride(originalFont, Translator::Instance().CurrentLanguage());
    text.SetFont(replacement ? replacement : originalFont);
    SetAlignByGeometry(text);
}

void LocalizedText::SetAlignByGeometry(Text& text) {
    if (Translator::Instance().CurrentLanguage() != SupportedLanguages::Arabic)
        return;
    TextStyle style = text.GetStyle();
    style.alignByGeometry = true;
    text.SetStyle(style);
}

void LocalizedText_LookupTag::Describe(Fields& f) {
    LocalizedText::Describe(f);
    f("LookupTag", lookupTag);
}

// Without a tagged text to be found, falls back to the one on this object.
Ref<Text> LocalizedText_LookupTag::FindText() const {
    const Ref<Text> target = LookupWithTag<Text>(*this, lookupTag);
    return target ? target : LocalizedText::FindText();
}

void LocalizedText_RichText::Describe(Fields& f) {
    f("originalText", originalText)("formatText", formatText)("codeControl", codeControl);
}

// Under code control both the key and the shown text are emptied, so nothing appears until
// SetTranslationKey gives a key. That method calls this first, or the clearing here would wipe the
// key it had just stored.
void LocalizedText_RichText::Initialize() {
    if (std::exchange(initialized, true))
        return;
    textComp = GetComponent<Text>();
    if (codeControl) {
        originalText.clear();
        textComp->SetText("");
    } else if (originalText.empty())
        originalText = textComp->GetText();
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedText_RichText::translator_OnLanguageChanged);
}

void LocalizedText_RichText::SetTranslationKey(std::string key) {
    Initialize();
    originalText = std::move(key);
    UpdateContent();
}

void LocalizedText_RichText::translator_OnLanguageChanged() {
    Initialize();
    UpdateContent();
}

void LocalizedText_RichText::UpdateContent() {
    if (!originalText.empty())
        textComp->SetText(Translator::Instance().GetText(originalText, {}, formatText));
}

void LocalizedTextOptional_LookupTag::Start() {
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedTextOptional_LookupTag::UpdateUi);
}

// The tagged text is looked up on each call, and if there is none nothing happens.
void LocalizedTextOptional_LookupTag::UpdateUi() {
    if (const Ref<Text> target = LookupWithTag<Text>(*this, _lookupTag)) {
        const std::string text = Translator::T(_locKey);
        target->SetText(_toUpper ? Culture::Current().ToUpper(text) : text);
    }
}

void TextLocalizerWithArgs::Start() {
    GetComponent<Text>()->SetText(Translator::T(_locKey, _arg));
}

void DropDownLocalizedItems::Awake() {
    std::vector<std::string> texts;
    for (const std::string& item : LocalizedItems)
        texts.push_back(Translator::TranslateIfKey(item));
    GetComponent<DropDown>()->SetOptions(std::move(texts));
}

}
