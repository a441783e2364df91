#pragma once
#include "engine/draw/Sprite.h"

namespace kivo {

// Every country's flag. They come with the system (the package iso-flags-svg) and are drawn when first asked for.
class FlagLoader {
public:
    static constexpr char WorldFlag[] = "world";

    // In any letter case. No code and "??" give the world's; a code without a flag gives none.
    std::shared_ptr<Sprite> GetFlag(std::string_view countryCode);
    std::shared_ptr<Sprite> GetWorldFlag() { return GetFlag(WorldFlag); }
    static std::string FlagName(std::string_view countryCode); // lower case, or "world"

    // "world", then every country that has a flag and a name, in the order of the names.
    const std::vector<std::string>& GetAllFlagNames();

private:
    std::map<std::string, std::shared_ptr<Sprite>> flagSprites;
    std::vector<std::string> names;
};

class CountryNameFinder {
public:
    // What is no country reads as the given text, or as "International".
    static std::string GetCountryNameInEnglish(std::string_view countryCode,
                                               const std::optional<std::string>& overrideUnknownText = {});
    static std::string GetCountryNameInNative(std::string_view countryCode); // in the language most spoken there
};

}
