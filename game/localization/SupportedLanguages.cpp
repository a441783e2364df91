/*
 * Maps a device's language to one of the offered codes, and codes to display names.
 */
#include "game/localization/SupportedLanguages.h"

#include "engine/core/Utf.h"

#include <algorithm>

namespace kivo {

std::optional<std::string_view> SupportedLanguages::ToLanguageString(std::string_view deviceLanguage) {
    // Only the part before the first separator counts: "he_IL" becomes "he" and then "iw", while
    // "pt-BR" becomes "pt", which isn't offered and gives no value.
    std::string code = ToLower(deviceLanguage.substr(0, deviceLanguage.find_first_of("-_.@")), "");
    if (code == "he")
        code = Hebrew;
    const auto found = std::find(Languages.begin(), Languages.end(), code);
    // The answer views the constant list, not the local code, so it outlives this call.
    return found == Languages.end() ? std::nullopt : std::optional(*found);
}

std::string_view SupportedLanguages::ToLanguageName(std::string_view code) {
    static constexpr std::pair<std::string_view, std::string_view> names[] = {
        {English, "English"}, {Polish, "Polski"},   {ChineseTraditional, "中文"}, {Spanish, "Español"},
        {Turkish, "Türkçe"},  {Russian, "Русский"}, {German, "Deutsch"},
    };
    for (const auto& [language, name] : names)
        if (language == code)
            return name;
    return "???";
}

}
