#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// For labels whose text comes from code: written in the font of the current language.
class LocalizedFont : public KivoBehaviour {
public:
    void Awake() override;
    virtual void ForceUpdateTextStyle();

protected:
    Ref<Text> textComp;
    std::shared_ptr<Font> originalFont;
};

// The same for texts with tags.
class LocalizedFont_RichText : public LocalizedFont {
public:
    void ForceUpdateTextStyle() override;
};

// Gives its text the program's one font for all languages, for what players from everywhere write; then it is gone.
class TextMultiLanguageFontReplacer : public KivoBehaviour {
public:
    void Inject(Container& c) override { c.WithId(multiLanguageFont, "MultiLanguageFont"); }
    void Awake() override;

private:
    Font* multiLanguageFont = nullptr;
};

// Greek, German and Russian need more room.
class MakeFontSmallerForLengthyLanguages : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_smallFont", _smallFont); }
    void Start() override;

private:
    int _smallFont = 20;
};

// A second text that is seen in languages whose letters the first one's font lacks.
class SwitchTextComponentBasedOnLanguage : public KivoBehaviour {
public:
    static bool ShouldUseTextComp();
    void Describe(Fields& f) override { f("textComp", textComp); }
    void Awake() override;

private:
    void Instance_OnLanguageChanged();
    Ref<Text> textComp;
};

}
