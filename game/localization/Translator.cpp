/*
 * Keeps two tables of texts, the current language's and the fallback language's, and turns a key
 * into a finished string. A request runs through Find, which picks the table, then through FillIn
 * or LocalizeParams, which put in the arguments, then through ShapeLabel for right-to-left texts,
 * and through Decorate last. The one instance is built on first use and takes its language from
 * the configuration. SetLanguage replaces table, language code and culture before it tells the
 * subscribers, so they don't meet a mixture of old and new.
 */
#include "game/localization/Translator.h"

#include "engine/core/Utf.h"
#include "engine/phone/Device.h"
#include "engine/text/RightToLeft.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocalizationConfiguration.h"
#include "game/localization/SupportedLanguages.h"

namespace kivo {

namespace {

constexpr std::string_view PlayerPrefsKey_TranslatorDebugMode = "TranslatorDebugMode";

// Between these signs letters keep the order in which they stand, whatever stands around them.
constexpr std::string_view OnePiece = "\u2066\u202D", EndOnePiece = "\u202C\u2069";

// The search goes on behind the inserted text, so a replacement that contains the sought text
// isn't replaced again. The sought text must not be empty, or the loop would not end.
void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
        text.replace(at, what.size(), with);
}

// An argument in display order, for a text that is yet to be put into it. Numbers stay among the text's own signs, such
// as that of a percentage.
FormatValue InDisplayOrder(const FormatValue& value) {
    std::string text = value.ToText();
    const CodePoints letters(text);
    if (std::none_of(letters.begin(), letters.end(), IsRightToLeft)) {
        // "50" has no letters and starts with a digit, so the value goes back as it came and not
        // as a string. "3 coins" has left-to-right letters and is wrapped as one piece.
        const bool isNumber = std::none_of(letters.begin(), letters.end(), IsLeftToRightLetter) &&
            (text.empty() || (text[0] >= '0' && text[0] <= '9'));
        if (isNumber)
            return value;
        text = ArabicSupportUtils::AsOneWord(std::move(text));
    }
    return std::string(OnePiece) + text + std::string(EndOnePiece);
}

std::string StripTags(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const std::size_t open = text.find('<');
        plain += text.substr(0, open);
        if (open == std::string_view::npos)
            break;
        // A tag has to close on its own line. In "1 < 2" no '>' follows, so the sign is kept and
        // the search goes on right behind it; "<b>Go</b>" becomes "Go".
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
    // The ordering signs are needed only while the text is being shaped. They go before the colon
    // is looked for, as one of them in front would hide it. A single line ":abc" then becomes
    // "abc:"; texts of several lines keep their colon where it is.
    for (const std::string_view sign : {"\u2066", "\u202D", "\u202C", "\u2069", "\u200E"})
        ReplaceAll(text, sign, "");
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

// Nothing called from here may go through Instance(): m_Instance is set only after the constructor
// has returned, so such a call would start building another translator.
Translator::Translator() {
    if (Device::Current().isDebugBuild) {
        const int stored = KivoPlayerPrefs::GetInt(PlayerPrefsKey_TranslatorDebugMode);
        // The range is checked before the cast, as the preference may hold any number. The upper
        // bound relies on REPLACE_TRANSLATED_TEXTS being the last mode.
        if (stored >= 0 && stored <= static_cast<int>(TranslatorDebugMode::REPLACE_TRANSLATED_TEXTS))
            debugMode = static_cast<TranslatorDebugMode>(stored);
    }
    // A locale without texts is reset first, so that the second GetCurrentLocale below can answer
    // with a different one.
    if (const std::string wanted = Configuration()->GetCurrentLocale(); !HasLanguage(wanted)) {
        Log::Info(Format("No translations found for the current locale ({0}) Resetting it", wanted));
        Configuration()->ResetCurrentLocale();
    }
    SetLanguage(Configuration()->GetCurrentLocale(), false);
    // The table is assigned only after it was read completely. If reading fails,
    // transTableFallback stays without a value, which is why the lookups test it first.
    Guard("loading the fallback language",
          [&] { transTableFallback = TranslationLoader(Configuration()->GetFallbackLocale()).Translations(); });
}

// Reads the language's files on each call and leaves the current language alone. Texts that can't
// be parsed and an empty table both count as no language.
bool Translator::HasLanguage(std::string_view lang) {
    try {
        return !TranslationLoader(lang).Translations().empty();
    } catch (const std::exception&) {
        return false;
    }
}

void Translator::SetLanguage(std::string_view lang, bool affectConfiguration) {
    try {
        // The new table is complete before it is assigned, so a failure leaves the old texts in
        // place.
        transTable = TranslationLoader(lang).Translations();
    } catch (const std::exception& problem) {
        Log::Error("Failed parsing JSON in translation file: " + std::string(problem.what()));
        // The comparison ends the recursion when the default language itself can't be read.
        // Passing false keeps this stopgap from being stored as the player's choice.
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
    // Raised although the language is the same, so that subscribers fetch their texts again in the
    // new mode.
    RaiseLanguageChanged();
    KivoPlayerPrefs::SetInt(PlayerPrefsKey_TranslatorDebugMode, static_cast<int>(mode));
}

bool Translator::HasKey(std::string_view key) const {
    return transTable.contains(key) || (transTableFallback && transTableFallback->contains(key));
}

void Translator::GetKeyList(std::vector<std::string>& keys) const {
    // Appends to what the list already holds, in the table's unspecified order.
    for (const auto& [key, text] : transTable)
        keys.push_back(key);
}

Translator::Entry Translator::Find(std::string_view key) const {
    if (const auto found = transTable.find(key); found != transTable.end())
        return {WithoutTags(found->second), true};
    // Without a fallback table the iterator is a mere placeholder; hasFallback guards its use. A
    // key found in neither table becomes its own text.
    const auto fallback = transTableFallback ? transTableFallback->find(key) : TextTable::const_iterator();
    const bool hasFallback = transTableFallback && fallback != transTableFallback->end();
    Log::Warning(Format(hasFallback
                            ? "No translation found for {0} in language {1} falling back to fallback language {2}"
                            : "No translation found for {0} in language {1}, nor in the fallback language {2}",
                        key, currentLanguage, Configuration()->GetFallbackLocale()));
    return {WithoutTags(hasFallback ? fallback->second : key), false};
}

// Letters that are put in order one by one can't carry any. What players are called may look like tags, and stays.
std::string Translator::WithoutTags(std::string_view text) const {
    return SupportedLanguages::IsRightToLeft(currentLanguage) ? StripTags(text) : std::string(text);
}

// Texts from the fallback language read from left to right and stay as they are.
bool Translator::IsShaped(const Entry& entry) const {
    return entry.inCurrentLanguage && SupportedLanguages::IsRightToLeft(currentLanguage);
}

std::string Translator::GetText(std::string_view key, std::span<const FormatValue> args, std::string_view format) {
    const Entry entry = Find(key);
    if (!IsShaped(entry))
        return Decorate(key, FillIn(key, entry.text, args, format));
    std::vector<FormatValue> ordered;
    // Arguments are wrapped before they go in, so that shaping can treat each as one piece;
    // ShapeLabel takes the wrapping out again.
    std::ranges::transform(args, std::back_inserter(ordered), InDisplayOrder);
    return Decorate(key, ShapeLabel(FillIn(key, entry.text, ordered, format)));
}

// Does without shaping, but in a right-to-left language Find has already taken the tags out.
std::string Translator::GetPlainText(std::string_view key, std::span<const FormatValue> args) {
    return Decorate(key, FillIn(key, Find(key).text, args));
}

std::string Translator::FillIn(std::string_view key, std::string text, std::span<const FormatValue> args,
                               std::string_view format) const {
    try {
        // With the format "<b>{0}</b>", the text "Level {0}" and the argument 5, this step gives
        // "<b>Level {0}</b>" and the next "<b>Level 5</b>". The other order would leave the
        // arguments no place to go.
        if (!format.empty())
            text = Format(WithoutTags(format), text);
        // Without arguments this step is left out, so braces in the text stay as written.
        if (!args.empty())
            text = FormatList(Culture::Current(), text, args);
    } catch (const std::exception& problem) {
        // A bad placeholder costs only the filling in: the text is returned as far as the steps
        // before it got.
        Log::Exception(problem, "filling in the text " + std::string(key));
    }
    return text;
}

std::string Translator::L(std::string_view key, const NamedArgs& args) {
    Translator& translator = Instance();
    const Entry entry = translator.Find(key);
    if (!translator.IsShaped(entry))
        return translator.Decorate(key, LocalizeParams(entry.text, args));
    NamedArgs ordered = args;
    for (auto& [name, value] : ordered)
        value = InDisplayOrder(value);
    return translator.Decorate(key, ShapeLabel(LocalizeParams(entry.text, ordered)));
}

std::string Translator::LocalizeParams(std::string text, const NamedArgs& map) {
    // Both spellings are replaced for one argument after the other: "Level { n }" with n = 7 gives
    // "Level 7". A name without an argument keeps its braces.
    for (const auto& [name, value] : map) {
        ReplaceAll(text, "{" + name + "}", value.ToText());
        ReplaceAll(text, "{ " + name + " }", value.ToText());
    }
    return text;
}

std::string Translator::Decorate(std::string_view key, std::string text) const {
    switch (debugMode) {
    case TranslatorDebugMode::STRING_LENGTH_2_0X:
        return text + ' ' + text;
    case TranslatorDebugMode::STRING_LENGTH_3_0X:
        return text + ' ' + text + ' ' + text;
    case TranslatorDebugMode::REPLACE_TRANSLATED_TEXTS:
        // The fallback table decides here, not the current language's. Whatever still reads
        // normally on the screen in this mode did not come through this method.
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
