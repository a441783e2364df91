#pragma once
#include "game/localization/ConfigurationPlug.h"
#include "game/localization/LanguageSpecificFonts.h"

namespace kivo {

// The player's choice counts, then the device's language, then English.
class LocalizationConfiguration : public ConfigurationPlug {
public:
    static constexpr std::string_view Key_SelectedLocale = "locale"; // a preference, there only while a choice stands

    LocalizationConfiguration();

    static std::optional<std::string> SelectedLocale();
    static void SetSelectedLocale(const std::optional<std::string>& locale);

    std::string GetCurrentLocale() override;
    void SetCurrentLocale(std::string_view locale) override; // forgets the choice for a language without texts
    void ResetCurrentLocale() override { SetSelectedLocale(std::nullopt); }
    std::string GetFallbackLocale() override;
    std::string GetDefaultLocale() override;
    // The language's texts and those of its notifications; none for a missing file.
    std::vector<std::optional<std::string>> GetStringFileContentsForLocale(std::string_view locale) override;
    std::shared_ptr<Font> GetFontOverride(const std::shared_ptr<Font>& originalFont, std::string_view locale) override;
    std::shared_ptr<Font> GetFontOverride(std::string_view locale, const std::shared_ptr<Font>& originalFont) override;

private:
    std::shared_ptr<LanguageSpecificFonts> languageFonts;
};

}
