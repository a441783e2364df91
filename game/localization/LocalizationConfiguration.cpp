/*
 * Tells the translator which language to use, where its texts are and which fonts it needs. The
 * player's choice is kept in a preference and goes before the device's language; English stands in
 * when neither helps. Texts come from the content folder and fonts from the LanguageSpecificFonts
 * asset, which is loaded once at construction.
 */
#include "game/localization/LocalizationConfiguration.h"

#include "engine/core/Format.h"
#include "engine/core/Templates.h"
#include "engine/phone/Device.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/SupportedLanguages.h"
#include "game/localization/Translator.h"

namespace kivo {

LocalizationConfiguration::LocalizationConfiguration()
    : languageFonts(Asset::Load<LanguageSpecificFonts>("LanguageSpecificFonts")) {}

std::optional<std::string> LocalizationConfiguration::SelectedLocale() {
    return KivoPlayerPrefs::TryGetString(Key_SelectedLocale);
}

// No value removes the preference, so that GetCurrentLocale follows the device again.
void LocalizationConfiguration::SetSelectedLocale(const std::optional<std::string>& locale) {
    if (locale)
        KivoPlayerPrefs::SetString(Key_SelectedLocale, *locale);
    else
        KivoPlayerPrefs::DeleteKey(Key_SelectedLocale);
}

// The device's language is worked out at each call and not stored, so without a choice a change on
// the device counts.
std::string LocalizationConfiguration::GetCurrentLocale() {
    if (const auto chosen = SelectedLocale())
        return *chosen;
    if (const auto device = SupportedLanguages::ToLanguageString(Device::Current().language))
        return std::string(*device);
    Log::Info(Format("Unknown device language. Defaulting to {0}", SupportedLanguages::English));
    return std::string(SupportedLanguages::English);
}

void LocalizationConfiguration::SetCurrentLocale(std::string_view locale) {
    // Only a language with translations is stored, because GetCurrentLocale returns the stored one
    // without checking it.
    if (Translator::HasLanguage(locale)) {
        Log::Info(Format("Setting current locale to: {0}", locale));
        SetSelectedLocale(std::string(locale));
    } else {
        Log::Info(Format("Resetting current locale, because no translations found for: {0}", locale));
        ResetCurrentLocale();
    }
}

std::string LocalizationConfiguration::GetFallbackLocale() {
    return std::string(SupportedLanguages::English);
}

std::string LocalizationConfiguration::GetDefaultLocale() {
    return std::string(SupportedLanguages::English);
}

std::vector<std::optional<std::string>>
LocalizationConfiguration::GetStringFileContentsForLocale(std::string_view locale) {
    std::vector<std::optional<std::string>> texts;
    // Each folder adds one entry, also when its file is missing, so the first is always the
    // general texts and the second the notifications. For "fr" they are looked up as
    // "translations/fr" and "translations/notifications/fr".
    for (const char* folder : {"translations/", "translations/notifications/"}) {
        const std::string resource = folder + std::string(locale);
        // The locale becomes part of a path; with a dot or slash in it, it could name a file
        // elsewhere, so it counts as having no texts.
        const bool isCode = locale.find_first_of("./\\") == std::string_view::npos;
        texts.push_back(isCode && Content::Exists(resource, ".strings")
                            ? std::optional(Content::ReadText(Content::FileOf(resource, ".strings")))
                            : std::nullopt);
    }
    return texts;
}

std::shared_ptr<Font> LocalizationConfiguration::GetFontOverride(const std::shared_ptr<Font>& originalFont,
                                                                 std::string_view locale) {
    return languageFonts ? languageFonts->Replacement(originalFont, locale) : nullptr;
}

// For texts with tags the given font stays in every language. Only the order of the arguments
// tells this overload from the one above, so swapping them silently changes the result.
std::shared_ptr<Font> LocalizationConfiguration::GetFontOverride(std::string_view,
                                                                 const std::shared_ptr<Font>& originalFont) {
    return originalFont;
}

}
