/*
 * Turns country codes into flag sprites and into English or native names. The countries on offer
 * are those found in the name table, in ICU's ISO list and as a flag file on disk, so there can be
 * fewer than the table holds. Sprites are cached by flag name, and a flag's pixels come from a
 * callback that renders its SVG at the requested size and rounds the corners. Flag names are lower
 * case while the table and ICU use upper case, so lookups convert first.
 */
#include "game/player/portraits/countries/FlagLoader.h"
#include "engine/core/Templates.h"
#include "engine/core/Utf.h"
#include "engine/draw/Pictures.h"
#include "game/localization/LocText.h"

#include <filesystem>
#include <unicode/locid.h>

namespace kivo {

namespace {

// FlagFile appends the name directly, so the slash at the end is needed.
constexpr char flagFolder[] = "/usr/share/iso-flags-svg/country-4x3/";

// The countries that a player can choose. Flags of others are shown where a record names them.
// clang-format off
const std::map<std::string, std::string> countryNames = {
    {"AE", "United Arab Emirates"}, {"AF", "Afghanistan"}, {"AL", "Albania"}, {"AM", "Armenia"}, {"AQ", "Antarctica"},
    {"AR", "Argentina"}, {"AT", "Austria"}, {"AU", "Australia"}, {"AZ", "Azerbaijan"},
    {"BA", "Bosnia and Herzegovina"}, {"BB", "Barbados"}, {"BD", "Bangladesh"}, {"BE", "Belgium"}, {"BG", "Bulgaria"},
    {"BH", "Bahrain"}, {"BM", "Bermuda"}, {"BR", "Brazil"}, {"BS", "Bahamas"}, {"BY", "Belarus"}, {"BZ", "Belize"},
    {"CA", "Canada"}, {"CD", "Congo"}, {"CF", "Central African Republic"}, {"CG", "Congo"}, {"CH", "Switzerland"},
    {"CL", "Chile"}, {"CM", "Cameroon"}, {"CN", "China"}, {"CO", "Colombia"}, {"CR", "Costa Rica"}, {"CU", "Cuba"},
    {"CV", "Cabo Verde"}, {"CY", "Cyprus"}, {"CZ", "Czechia"}, {"DE", "Germany"}, {"DK", "Denmark"},
    {"DM", "Dominica"}, {"DO", "Dominican Republic"}, {"DZ", "Algeria"}, {"EC", "Ecuador"}, {"EE", "Estonia"},
    {"EG", "Egypt"}, {"EH", "Western Sahara"}, {"ES", "Spain"}, {"ET", "Ethiopia"}, {"FI", "Finland"}, {"FJ", "Fiji"},
    {"FR", "France"}, {"GA", "Gabon"}, {"GB", "United Kingdom"}, {"GD", "Grenada"}, {"GE", "Georgia"},
    {"GR", "Greece"}, {"GS", "South Georgia"}, {"GT", "Guatemala"}, {"HK", "Hong Kong"}, {"HR", "Croatia"},
    {"HT", "Haiti"}, {"HU", "Hungary"}, {"ID", "Indonesia"}, {"IE", "Ireland"}, {"IL", "Israel"}, {"IN", "India"},
    {"IQ", "Iraq"}, {"IR", "Iran"}, {"IS", "Iceland"}, {"IT", "Italy"}, {"JE", "Jersey"}, {"JM", "Jamaica"},
    {"JO", "Jordan"}, {"JP", "Japan"}, {"KE", "Kenya"}, {"KG", "Kyrgyzstan"}, {"KH", "Cambodia"}, {"KP", "Korea"},
    {"KR", "Korea"}, {"KW", "Kuwait"}, {"KZ", "Kazakhstan"}, {"LB", "Lebanon"}, {"LK", "Sri Lanka"},
    {"LR", "Liberia"}, {"LS", "Lesotho"}, {"LT", "Lithuania"}, {"LU", "Luxembourg"}, {"LV", "Latvia"},
    {"LY", "Libya"}, {"MA", "Morocco"}, {"MC", "Monaco"}, {"MD", "Moldova"}, {"ME", "Montenegro"},
    {"MG", "Madagascar"}, {"MK", "Macedonia"}, {"ML", "Mali"}, {"MM", "Myanmar"}, {"MN", "Mongolia"}, {"MT", "Malta"},
    {"MU", "Mauritius"}, {"MV", "Maldives"}, {"MW", "Malawi"}, {"MX", "Mexico"}, {"MY", "Malaysia"},
    {"NG", "Nigeria"}, {"NL", "Netherlands"}, {"NO", "Norway"}, {"NP", "Nepal"}, {"NZ", "New Zealand"},
    {"OM", "Oman"}, {"PA", "Panama"}, {"PE", "Peru"}, {"PH", "Philippines"}, {"PK", "Pakistan"}, {"PL", "Poland"},
    {"PR", "Puerto Rico"}, {"PS", "Palestine"}, {"PT", "Portugal"}, {"PY", "Paraguay"}, {"QA", "Qatar"},
    {"RO", "Romania"}, {"RS", "Serbia"}, {"RU", "Russian Federation"}, {"RW", "Rwanda"}, {"SA", "Saudi Arabia"},
    {"SD", "Sudan"}, {"SE", "Sweden"}, {"SG", "Singapore"}, {"SI", "Slovenia"}, {"SK", "Slovakia"},
    {"SM", "San Marino"}, {"SN", "Senegal"}, {"SO", "Somalia"}, {"SR", "Suriname"}, {"SS", "South Sudan"},
    {"SY", "Syria"}, {"SZ", "Eswatini"}, {"TD", "Chad"}, {"TH", "Thailand"}, {"TJ", "Tajikistan"},
    {"TM", "Turkmenistan"}, {"TN", "Tunisia"}, {"TO", "Tonga"}, {"TR", "Turkey"}, {"TW", "Taiwan"},
    {"TZ", "Tanzania"}, {"UA", "Ukraine"}, {"UG", "Uganda"}, {"US", "USA"}, {"UY", "Uruguay"}, {"UZ", "Uzbekistan"},
    {"VE", "Venezuela"}, {"VN", "Viet Nam"}, {"VU", "Vanuatu"}, {"WF", "Wallis and Futuna"}, {"WS", "Samoa"},
    {"YE", "Yemen"}, {"ZA", "South Africa"}, {"ZM", "Zambia"}, {"ZW", "Zimbabwe"}};
// clang-format on

bool IsCountry(const std::string& upperCase) {
    // ICU ends this array with a null pointer and gives the codes in upper case, so the argument
    // must be upper case too.
    for (const char* const* code = icu::Locale::getISOCountries(); *code; ++code)
        if (upperCase == *code)
            return true;
    return false;
}

// Takes a lower-case flag name and returns an empty string when there is no flag. The ISO check
// comes before the disk is asked, so text that is no country code never reaches the file system.
std::string FlagFile(const std::string& name) {
    const std::string file = flagFolder + name + ".svg";
    return IsCountry(ToUpper(name, "en")) && std::filesystem::exists(file) ? file : std::string();
}

// With round corners, as everything in the game.
PixelImage DrawFlag(const std::string& file, int width, int height) {
    const auto drawing = VectorPicture::Parse(Content::ReadText(file));
    PixelImage flag = drawing ? drawing->Render(width, height) : PixelImage();
    // At a height of 96 the corner radius is about 14 pixels.
    const float radius = static_cast<float>(height) * 0.146f;
    for (int y = 0; y < flag.height; ++y)
        for (int x = 0; x < flag.width; ++x) {
            const Vec2 half = Vec2(width, height) / 2.0f;
            // Measures from the pixel's centre to the centre of the nearest corner circle. The
            // absolute value folds all four corners into one, and the maximum with 0 makes the
            // distance zero along an axis where the pixel is not in a corner.
            const Vec2 outside = glm::max(glm::abs(Vec2(x, y) + 0.5f - half) - (half - radius), 0.0f);
            // The half pixel added here gives the edge a soft step one pixel wide. At 144 by 96,
            // pixel (0, 0) is about 19.1 from the circle's centre and gets 0, pixel (4, 3) is
            // about 14.2 away and keeps a third, and the middle of the flag keeps 1.
            const float coverage = std::clamp(radius - glm::length(outside) + 0.5f, 0.0f, 1.0f);
            // With premultiplied colour all four channels must shrink together, or the edge would
            // be brighter than its alpha allows; otherwise only alpha, channel 3, changes. Fully
            // covered pixels skip the loop.
            for (int channel = flag.multiplied ? 0 : 3; channel < 4 && coverage < 1; ++channel) {
                std::uint8_t& value = flag.pixels[static_cast<std::size_t>((y * width + x) * 4 + channel)];
                value = static_cast<std::uint8_t>(value * coverage);
            }
        }
    return flag;
}

}

std::string FlagLoader::FlagName(std::string_view countryCode) {
    // A name that is already a flag name comes back unchanged, "world" included, so results can be
    // fed in again.
    return countryCode.empty() || countryCode == "??" ? WorldFlag : ToLower(countryCode, "en");
}

std::shared_ptr<Sprite> FlagLoader::GetFlag(std::string_view countryCode) {
    const std::string name = FlagName(countryCode);
    if (const auto known = flagSprites.find(name); known != flagSprites.end())
        return known->second;
    // The world is no ISO country, so it must be handled before FlagFile, which would find nothing
    // for it.
    if (name == WorldFlag)
        return flagSprites[name] = Sprite::Load("Flags/Unknown");
    const std::string file = FlagFile(name);
    if (file.empty())
        return nullptr;
    const std::string picture = "Flags/" + name;
    // The picture has to be registered before Load can find it by name. The callback holds its own
    // copy of the path, as `file` ends with this function.
    Sprite::Register(picture, {144, 96}, [file](int width, int height) { return DrawFlag(file, width, height); });
    return flagSprites[name] = Sprite::Load(picture);
}

const std::vector<std::string>& FlagLoader::GetAllFlagNames() {
    // An empty list means it was not built yet: once built it holds at least the world. Callers
    // may therefore keep using places in it as indices.
    if (!names.empty())
        return names;
    std::vector<std::pair<std::string, std::string>> countries; // name and code
    for (const auto& [code, name] : countryNames)
        if (!FlagFile(FlagName(code)).empty())
            countries.emplace_back(name, FlagName(code));
    // The table is ordered by code, which would put the United Arab Emirates (AE) first. Entries
    // with equal names, such as the two for Congo, have no fixed order between them.
    std::ranges::sort(countries, [](const auto& a, const auto& b) { return CompareText(a.first, b.first, "en") < 0; });
    // Added after the sorting so that the world stays at the top.
    names.push_back(WorldFlag);
    for (const auto& country : countries)
        names.push_back(country.second);
    return names;
}

std::string CountryNameFinder::GetCountryNameInEnglish(std::string_view countryCode,
                                                       const std::optional<std::string>& overrideUnknownText) {
    // A real country that is not in the table, such as GL, takes the fallback as well. So does
    // "world", which is how the world's row gets its label.
    const auto known = countryNames.find(ToUpper(countryCode, "en"));
    if (known != countryNames.end())
        return known->second;
    return overrideUnknownText ? *overrideUnknownText : LocText::CLUB_COUNTRY_INTERNATIONAL();
}

std::string CountryNameFinder::GetCountryNameInNative(std::string_view countryCode) {
    const std::string code = ToUpper(countryCode, "en");
    if (!IsCountry(code))
        return GetCountryNameInEnglish(code);
    // "und" leaves the language open and the likely subtags fill it in from the country: "DE"
    // becomes German as written in Germany, and the name reads "Deutschland".
    icu::Locale spoken("und", code.c_str());
    UErrorCode status = U_ZERO_ERROR;
    spoken.addLikelySubtags(status);
    icu::UnicodeString name;
    std::string text;
    return spoken.getDisplayCountry(spoken, name).toUTF8String(text);
}

}
