#pragma once
#include <array>
#include <optional>
#include <string_view>

namespace kivo {

// Languages are named by short codes: in file names, in the preferences and towards the server. Hebrew is "iw".
class SupportedLanguages {
public:
    static constexpr std::string_view English = "en", Polish = "pl", Russian = "ru", Turkish = "tr", Japanese = "ja",
                                      German = "de", Spanish = "es", French = "fr", Italian = "it", Korean = "ko",
                                      Portuguese = "pt", ChineseTraditional = "zh", Greek = "el", Hebrew = "iw",
                                      Arabic = "ar", Romanian = "ro";

    // What the game offers.
    static constexpr std::array Languages = {English, Turkish, Russian, Polish, German, Spanish,
                                             French,  Italian, Greek,   Hebrew, Arabic, Romanian};
    static constexpr std::array KivoTranslatedLanguages = {English, Turkish, Russian, Polish};

    // The code for a device's language ("he", "pt-BR", "zh_TW"), if the game offers it.
    static std::optional<std::string_view> ToLanguageString(std::string_view deviceLanguage);
    // The language's name in itself, "???" where the list has none.
    static std::string_view ToLanguageName(std::string_view code);
    static bool IsRightToLeft(std::string_view code) { return code == Arabic || code == Hebrew; }
};

}
