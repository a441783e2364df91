#pragma once
#include "engine/core/Format.h"
#include "game/localization/ConfigurationPlug.h"
#include "game/localization/TranslationLoader.h"

namespace kivo {

// For trying screens with longer texts, and for finding texts that are still written in code.
KIVO_ENUM(TranslatorDebugMode, OFF, STRING_LENGTH_2_0X, STRING_LENGTH_3_0X, REPLACE_TRANSLATED_TEXTS)

using NamedArgs = std::vector<std::pair<std::string, FormatValue>>;

// Whoever subscribes is called at once and then after every change, so nobody needs a first refresh of his own.
class LanguageChangedEvent {
public:
    template <class Owner, class Action>
    void Subscribe(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        const Callback<> handler(owner, std::move(action), where);
        subscribers.Add(handler);
        handler();
    }
    template <class Owner, class Base> void Unsubscribe(Owner* owner, void (Base::*operation)()) {
        subscribers.Unsubscribe(owner, operation);
    }

private:
    friend class Translator;
    Event<> subscribers;
};

// Turns text keys into what the player reads:  Translator::T(LocKey::PLAYER_LEVEL, level).
//
// A text that the language lacks is read in English, a key that nobody knows as itself. Texts of right-to-left
// languages come in display order; so must arguments in such letters, and they do if they were translated themselves
// or went through ArabicSupportUtils::FixIfRtl.
class Translator {
public:
    Translator();

    static std::shared_ptr<ConfigurationPlug>& Configuration(); // the game's own until another is assigned
    static Translator& Instance();
    static void InitializeInstance();

    template <class... Args> static std::string T(std::string_view key, const Args&... args) {
        return Instance().GetText(key, std::initializer_list<FormatValue>{FormatValue(args)...});
    }
    // As it is written, for whatever leaves the game or is put in display order later; so come its arguments.
    template <class... Args> static std::string Plain(std::string_view key, const Args&... args) {
        return Instance().GetPlainText(key, std::initializer_list<FormatValue>{FormatValue(args)...});
    }
    // For texts that may be keys or written out.
    static std::string TranslateIfKey(const std::string& text) { return Instance().HasKey(text) ? T(text) : text; }
    // {name} and { name } stand for the arguments.
    static std::string L(std::string_view key, const NamedArgs& args);
    static std::string L(std::string_view key, std::string paramName, FormatValue paramValue) {
        return L(key, NamedArgs{{std::move(paramName), std::move(paramValue)}});
    }
    static std::string LocalizeParams(std::string text, const NamedArgs& map);
    static std::string LocalizedToUpper(std::string_view inputString); // as the current language does it
    static bool HasLanguage(std::string_view lang);

    // With a format, the text first takes the place of its {0}; then the arguments take theirs.
    std::string GetText(std::string_view key, std::span<const FormatValue> args = {}, std::string_view format = {});
    std::string GetPlainText(std::string_view key, std::span<const FormatValue> args);
    bool HasKey(std::string_view key) const;
    void GetKeyList(std::vector<std::string>& keys) const; // of the current language alone

    void SetLanguage(std::string_view lang, bool affectConfiguration);
    const std::string& CurrentLanguage() const { return currentLanguage; }
    const Culture& LocalizedCultureInfo() const { return *localizationCultureInfo; }

    TranslatorDebugMode DebugMode() const { return debugMode; }
    void SetDebugMode(TranslatorDebugMode mode);

    LanguageChangedEvent OnLanguageChanged;

private:
    struct Entry {
        std::string text;
        bool inCurrentLanguage;
    };
    Entry Find(std::string_view key) const;
    bool IsShaped(const Entry& entry) const;
    std::string WithoutTags(std::string_view text) const;
    std::string FillIn(std::string_view key, std::string text, std::span<const FormatValue> args,
                       std::string_view format = {}) const;
    std::string Decorate(std::string_view key, std::string text) const;
    void RaiseLanguageChanged() { OnLanguageChanged.subscribers.RaiseGuarded("change of language"); }

    static std::unique_ptr<Translator> m_Instance;

    TextTable transTable;
    std::optional<TextTable> transTableFallback;
    std::string currentLanguage;
    TranslatorDebugMode debugMode = TranslatorDebugMode::OFF;
    const Culture* localizationCultureInfo = &Culture::Invariant();
};

}
