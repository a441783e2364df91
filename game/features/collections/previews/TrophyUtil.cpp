/*
 * Turns trophy ids into names for the player and reads the season number out of clash cups.
 * GetTrophyName tries the club places first, then the season cups with their division, and last a
 * translation key made from the whole id.
 */
#include "game/features/collections/previews/TrophyUtil.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"

namespace kivo {

namespace {

std::string InCapitals(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return text;
}

}

std::string TrophyUtil::GetTrophyName(const std::string& trophyId) {
    const std::string id = InCapitals(trophyId);
    for (const char* place : {"1ST", "2ND", "3RD"})
        if (id == Format("CLUBTROPHY_{0}PLACE", place))
            return Translator::T("CLUBTROPHY_X_PLACE", place[0]);
    if (const std::optional<int> season = TryGetClashSeasonNumber(trophyId))
        for (const std::string division : {"DIAMOND", "PLATINUM", "GOLD"})
            if (id.find(division) != std::string::npos)
                return Translator::T("TROPHY_NAME_CLUB_SEASON_CLASH_" + division, *season);
    const std::string key = "TROPHY_NAME_" + id;
    // The names of the seasons' cups want a number that this id hasn't given.
    return Translator::Instance().HasKey(key) && !id.starts_with("CLUB_SEASON") ? Translator::T(key) : "?";
}

int TrophyUtil::ExtractSeasonNumber(const std::string& text) {
    constexpr std::string_view prefix = "club_clash_season_";
    if (const std::size_t found = text.find(prefix); found != std::string::npos) {
        const std::size_t first = found + prefix.size(), end = text.find_first_not_of("0123456789", first);
        // The digits must be followed by an underscore: "club_clash_season_7_gold" gives 7, but
        // "club_clash_season_7" ends too early and gives -1. A number too large for an int is
        // refused as well.
        if (end != std::string::npos && text[end] == '_')
            if (const auto number = ParseNumber<int>(text.substr(first, end - first)))
                return *number;
    }
    LogUtil::LogError("Invalid format. Could not extract season number.");
    return -1;
}

std::optional<int> TrophyUtil::TryGetClashSeasonNumber(const std::string& trophyId) {
    return InCapitals(trophyId).starts_with("CLUB_CLASH_SEASON_") ? std::optional(ExtractSeasonNumber(trophyId))
                                                                  : std::nullopt;
}

}
