#pragma once
#include "engine/ui/DropDown.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/localization/LocalizationKeyAttribute.h"

namespace kivo {

// Keeps a text component in the current language:  <Label text="SETTINGS_TITLE"/> with a LocalizedText on it, or
// <LocalizedText originalText="PLAYER_LEVEL" dynamicallySetArgs="5"/>.
class LocalizedText : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    const std::string& TranslationKey() const { return originalText; }
    void SetTranslationKey(std::string key);
    bool CodeControl() const { return codeControl; }
    void SetCodeControl(bool value) { codeControl = value; }

    // Arabic letters reach far above and below the line; what is drawn is centred then, not the line.
    static void SetAlignByGeometry(Text& text);
    // Writes it in the font that the language uses instead of this one.
    static void SetLocalizedFont(Text& text, const std::shared_ptr<Font>& originalFont);

protected:
    virtual Ref<Text> FindText() const { return GetComponent<Text>(); }

private:
    void Initialize();
    void translator_OnLanguageChanged();
    void UpdateStyle();
    void UpdateContent();

    std::string originalText; // the key; if empty, what the text component says is the key
    std::string formatText;   // its {0} receives the translation
    std::vector<std::string> dynamicallySetArgs;
    bool codeControl = false; // code writes the text; this only sees to the font
    bool localizeFont = true;
    bool toUpper = false;
    bool initialized = false;
    Ref<Text> textComp;
    std::shared_ptr<Font> originalFont;
};

// The same for a text further down that carries a tag.
class LocalizedText_LookupTag : public LocalizedText {
public:
    void Describe(Fields& f) override;

protected:
    Ref<Text> FindText() const override;

private:
    Tags lookupTag = Tags::None;
};

// For texts with tags, which keep their font. A key set by code is shown under code control, too.
class LocalizedText_RichText : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override { Initialize(); }

    const std::string& TranslationKey() const { return originalText; }
    void SetTranslationKey(std::string key);

private:
    void Initialize();
    void translator_OnLanguageChanged();
    void UpdateContent();

    std::string originalText, formatText;
    bool codeControl = false, initialized = false;
    Ref<Text> textComp;
};

// Translates a tagged text further down if there is one.
class LocalizedTextOptional_LookupTag : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_lookupTag", _lookupTag)("_locKey", _locKey)("_toUpper", _toUpper); }
    void Start() override;
    void UpdateUi();

private:
    Tags _lookupTag = Tags::None;
    LocalizationKeyAttribute _locKey;
    bool _toUpper = false;
};

// Translates once, with one argument.
class TextLocalizerWithArgs : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_locKey", _locKey)("_arg", _arg); }
    void Start() override;

private:
    LocalizationKeyAttribute _locKey;
    std::string _arg;
};

// Fills a drop-down list once, from keys or finished texts.
class DropDownLocalizedItems : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("LocalizedItems", LocalizedItems); }
    void Awake() override;
    std::vector<std::string> LocalizedItems;
};

}
