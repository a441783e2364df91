#include "game/player/portraits/countries/FlagLoader.h"
#include "engine/core/Templates.h"
#include "engine/core/Utf.h"
#include "engine/draw/Pictures.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/localization/SupportedLanguages.h"

#include <filesystem>
#include <unicode/locdspnm.h>

namespace kivo {

namespace {

constexpr char flagFolder[] = "/usr/share/iso-flags-svg/country-4x3/";

// Where the official name is longer than a row has room for.
const std::map<std::string, std::string> shortNames = {{"US", "USA"},     {"HK", "Hong Kong"},
                                                       {"MO", "Macao"},   {"PS", "Palestine"},
                                                       {"MM", "Myanmar"}, {"GS", "South Georgia"}};

bool IsCountry(const std::string& upperCase) {
    for (const char* const* code = icu::Locale::getISOCountries(); *code; ++code)
        if (upperCase == *code)
            return true;
    return false;
}

std::string NameOfCountry(const std::string& upperCase, const icu::Locale& language) {
    icu::UnicodeString name;
    std::string text;
    return icu::Locale("", upperCase.c_str()).getDisplayCountry(language, name).toUTF8String(text);
}

// The short name where the English one is short too, but no abbreviation with points ("É.-U.").
std::string NameInLanguage(const std::string& upperCase, const std::string& language) {
    const auto english = shortNames.find(upperCase);
    if (language == SupportedLanguages::English && english != shortNames.end())
        return english->second;
    const icu::Locale locale(language.c_str());
    if (english != shortNames.end()) {
        UDisplayContext length = UDISPCTX_LENGTH_SHORT;
        const std::unique_ptr<icu::LocaleDisplayNames> names(
            icu::LocaleDisplayNames::createInstance(locale, &length, 1));
        icu::UnicodeString name;
        std::string text;
        names->regionDisplayName(upperCase.c_str(), name).toUTF8String(text);
        if (text.find('.') == std::string::npos)
            return text;
    }
    return NameOfCountry(upperCase, locale);
}

std::string FlagFile(const std::string& name) {
    const std::string file = flagFolder + name + ".svg";
    return IsCountry(ToUpper(name, "en")) && std::filesystem::exists(file) ? file : std::string();
}

// With round corners, as everything in the game.
PixelImage DrawFlag(const std::string& file, int width, int height) {
    const auto drawing = VectorPicture::Parse(Content::ReadText(file));
    PixelImage flag = drawing ? drawing->Render(width, height) : PixelImage();
    const float radius = static_cast<float>(height) * 0.146f;
    for (int y = 0; y < flag.height; ++y)
        for (int x = 0; x < flag.width; ++x) {
            const Vec2 half = Vec2(width, height) / 2.0f;
            const Vec2 outside = glm::max(glm::abs(Vec2(x, y) + 0.5f - half) - (half - radius), 0.0f);
            const float coverage = std::clamp(radius - glm::length(outside) + 0.5f, 0.0f, 1.0f);
            for (int channel = flag.multiplied ? 0 : 3; channel < 4 && coverage < 1; ++channel) {
                std::uint8_t& value = flag.pixels[static_cast<std::size_t>((y * width + x) * 4 + channel)];
                value = static_cast<std::uint8_t>(value * coverage);
            }
        }
    return flag;
}

}

std::string FlagLoader::FlagName(std::string_view countryCode) {
    return countryCode.empty() || countryCode == "??" ? WorldFlag : ToLower(countryCode, "en");
}

std::shared_ptr<Sprite> FlagLoader::GetFlag(std::string_view countryCode) {
    const std::string name = FlagName(countryCode);
    if (const auto known = flagSprites.find(name); known != flagSprites.end())
        return known->second;
    if (name == WorldFlag)
        return flagSprites[name] = Sprite::Load("Flags/Unknown");
    const std::string file = FlagFile(name);
    if (file.empty())
        return nullptr;
    const std::string picture = "Flags/" + name;
    Sprite::Register(picture, {144, 96}, [file](int width, int height) { return DrawFlag(file, width, height); });
    return flagSprites[name] = Sprite::Load(picture);
}

const std::vector<std::string>& FlagLoader::GetAllFlagNames() {
    const std::string& language = Translator::Instance().CurrentLanguage();
    if (std::exchange(orderedIn, language) == language)
        return names;
    std::vector<std::pair<std::string, std::string>> countries; // name and code
    for (const char* const* code = icu::Locale::getISOCountries(); *code; ++code)
        if (!FlagFile(FlagName(*code)).empty())
            countries.emplace_back(NameInLanguage(*code, language), FlagName(*code));
    std::ranges::sort(countries,
                      [&](const auto& a, const auto& b) { return CompareText(a.first, b.first, language) < 0; });
    names = {WorldFlag};
    for (const auto& country : countries)
        names.push_back(country.second);
    return names;
}

static std::string CountryNameIn(const std::string& language, std::string_view countryCode,
                                 const std::optional<std::string>& overrideUnknownText) {
    const std::string code = ToUpper(countryCode, "en");
    if (!IsCountry(code))
        return overrideUnknownText ? *overrideUnknownText : LocText::CLUB_COUNTRY_INTERNATIONAL();
    return ArabicSupportUtils::FixIfRtl(NameInLanguage(code, language));
}

std::string CountryNameFinder::GetCountryName(std::string_view countryCode,
                                              const std::optional<std::string>& overrideUnknownText) {
    return CountryNameIn(Translator::Instance().CurrentLanguage(), countryCode, overrideUnknownText);
}
std::string CountryNameFinder::GetCountryNameInEnglish(std::string_view countryCode,
                                                       const std::optional<std::string>& overrideUnknownText) {
    return CountryNameIn(std::string(SupportedLanguages::English), countryCode, overrideUnknownText);
}

std::string CountryNameFinder::GetCountryNameInNative(std::string_view countryCode) {
    const std::string code = ToUpper(countryCode, "en");
    if (!IsCountry(code))
        return GetCountryNameInEnglish(code);
    icu::Locale spoken("und", code.c_str());
    UErrorCode status = U_ZERO_ERROR;
    spoken.addLikelySubtags(status);
    return NameOfCountry(code, spoken);
}

}
