#include "game/localization/Translator.h"

#include "engine/core/Utf.h"
#include "engine/phone/Device.h"
#include "engine/text/RightToLeft.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocalizationConfiguration.h"
#include "game/localization/SupportedLanguages.h"

namespace kivo {

namespace {

constexpr std::string_view PlayerPrefsKey_TranslatorDebugMode = "TranslatorDebugMode";

// Between these two signs letters keep the order in which they stand.
constexpr std::string_view KeepOrder = "\u202D", EndKeepOrder = "\u202C";

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
        text.replace(at, what.size(), with);
}

// An argument in display order, for a text that is yet to be put into it.
FormatValue InDisplayOrder(const FormatValue& value) {
    const std::string text = value.ToText();
    const CodePoints letters(text);
    const auto isRightToLeft = [](char32_t c) { return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFF00); };
    return std::any_of(letters.begin(), letters.end(), isRightToLeft)
        ? FormatValue(std::string(KeepOrder) + text + std::string(EndKeepOrder))
        : value;
}

std::string WithoutTags(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const std::size_t open = text.find('<');
        plain += text.substr(0, open);
        if (open == std::string_view::npos)
            break;
        const std::size_t close = text.find_first_of(">\n", open);
        const bool isTag = close != std::string_view::npos && text[close] == '>';
        if (!isTag)
            plain += '<';
        text.remove_prefix(isTag ? close + 1 : open + 1);
    }
    return plain;
}

// A label keeps its colon on the right, where screens put the value beside it.
std::string ShapeLabel(std::string text) {
    text = ShapeRightToLeft(text);
    ReplaceAll(text, KeepOrder, "");
    ReplaceAll(text, EndKeepOrder, "");
    if (text.starts_with(':') && text.find('\n') == std::string::npos)
        text = text.substr(1) + ':';
    return text;
}

}

std::unique_ptr<Translator> Translator::m_Instance;

std::shared_ptr<ConfigurationPlug>& Translator::Configuration() {
    static std::shared_ptr<ConfigurationPlug> configuration = std::make_shared<LocalizationConfiguration>();
    return configuration;
}

Translator& Translator::Instance() {
    InitializeInstance();
    return *m_Instance;
}

void Translator::InitializeInstance() {
    if (!m_Instance)
        m_Instance = std::make_unique<Translator>();
}

Translator::Translator() {
    if (Device::Current().isDebugBuild) {
        const int stored = KivoPlayerPrefs::GetInt(PlayerPrefsKey_TranslatorDebugMode);
        if (stored >= 0 && stored <= static_cast<int>(TranslatorDebugMode::REPLACE_TRANSLATED_TEXTS))
            debugMode = static_cast<TranslatorDebugMode>(stored);
    }
    if (const std::string wanted = Configuration()->GetCurrentLocale(); !HasLanguage(wanted)) {
        Log::Info(Format("No translations found for the current locale ({0}) Resetting it", wanted));
        Configuration()->ResetCurrentLocale();
    }
    SetLanguage(Configuration()->GetCurrentLocale(), false);
    Guard("loading the fallback language",
          [&] { transTableFallback = TranslationLoader(Configuration()->GetFallbackLocale()).Translations(); });
}

bool Translator::HasLanguage(std::string_view lang) {
    try {
        return !TranslationLoader(lang).Translations().empty();
    } catch (const std::exception&) {
        return false;
    }
}

void Translator::SetLanguage(std::string_view lang, bool affectConfiguration) {
    try {
        transTable = TranslationLoader(lang).Translations();
    } catch (const std::exception& problem) {
        Log::Error("Failed parsing JSON in translation file: " + std::string(problem.what()));
        if (const std::string standard = Configuration()->GetDefaultLocale(); standard != lang) {
            Log::Warning(Format("Defaulting back to {0}", standard));
            SetLanguage(standard, false);
            return;
        }
    }
    currentLanguage = lang;
    localizationCultureInfo = &Culture::Find(lang);
    if (affectConfiguration)
        Configuration()->SetCurrentLocale(lang);
    RaiseLanguageChanged();
}

void Translator::SetDebugMode(TranslatorDebugMode mode) {
    debugMode = mode;
    RaiseLanguageChanged();
    KivoPlayerPrefs::SetInt(PlayerPrefsKey_TranslatorDebugMode, static_cast<int>(mode));
}

bool Translator::HasKey(std::string_view key) const {
    return transTable.contains(key) || (transTableFallback && transTableFallback->contains(key));
}

void Translator::GetKeyList(std::vector<std::string>& keys) const {
    for (const auto& [key, text] : transTable)
        keys.push_back(key);
}

Translator::Entry Translator::Find(std::string_view key) const {
    if (const auto found = transTable.find(key); found != transTable.end())
        return {found->second, true};
    const auto fallback = transTableFallback ? transTableFallback->find(key) : TextTable::const_iterator();
    const bool hasFallback = transTableFallback && fallback != transTableFallback->end();
    Log::Warning(Format(hasFallback
                            ? "No translation found for {0} in language {1} falling back to fallback language {2}"
                            : "No translation found for {0} in language {1}, nor in the fallback language {2}",
                        key, currentLanguage, Configuration()->GetFallbackLocale()));
    return {hasFallback ? fallback->second : std::string(key), false};
}

// Texts from the fallback language read from left to right and stay as they are.
bool Translator::IsShaped(const Entry& entry) const {
    return entry.inCurrentLanguage && SupportedLanguages::IsRightToLeft(currentLanguage);
}

std::string Translator::GetText(std::string_view key, std::span<const FormatValue> args, std::string_view format) {
    Entry entry = Find(key);
    try {
        std::string text = format.empty() ? entry.text : Format(format, entry.text);
        if (!args.empty() && IsShaped(entry)) {
            std::vector<FormatValue> ordered;
            std::transform(args.begin(), args.end(), std::back_inserter(ordered), InDisplayOrder);
            text = FormatList(Culture::Current(), text, ordered);
        } else if (!args.empty())
            text = FormatList(Culture::Current(), text, args);
        entry.text = std::move(text);
    } catch (const std::exception& problem) {
        Log::Exception(problem, "filling in the text " + std::string(key));
    }
    return Finish(key, std::move(entry));
}

std::string Translator::L(std::string_view key, const NamedArgs& args) {
    Translator& translator = Instance();
    Entry entry = translator.Find(key);
    NamedArgs ordered = args;
    if (translator.IsShaped(entry))
        for (auto& [name, value] : ordered)
            value = InDisplayOrder(value);
    entry.text = LocalizeParams(std::move(entry.text), ordered);
    return translator.Finish(key, std::move(entry));
}

std::string Translator::LocalizeParams(std::string text, const NamedArgs& map) {
    for (const auto& [name, value] : map) {
        ReplaceAll(text, "{" + name + "}", value.ToText());
        ReplaceAll(text, "{ " + name + " }", value.ToText());
    }
    return text;
}

std::string Translator::Finish(std::string_view key, Entry entry) const {
    if (SupportedLanguages::IsRightToLeft(currentLanguage))
        entry.text = WithoutTags(entry.text);
    return Decorate(key, IsShaped(entry) ? ShapeLabel(std::move(entry.text)) : std::move(entry.text));
}

std::string Translator::Decorate(std::string_view key, std::string text) const {
    switch (debugMode) {
    case TranslatorDebugMode::STRING_LENGTH_2_0X:
        return text + ' ' + text;
    case TranslatorDebugMode::STRING_LENGTH_3_0X:
        return text + ' ' + text + ' ' + text;
    case TranslatorDebugMode::REPLACE_TRANSLATED_TEXTS:
        return transTableFallback && transTableFallback->contains(key) ? "#"
                                                                       : "MISSING IN EN.STRINGS: " + std::string(key);
    default:
        return text;
    }
}

std::string Translator::LocalizedToUpper(std::string_view inputString) {
    return Instance().localizationCultureInfo->ToUpper(inputString);
}

}
