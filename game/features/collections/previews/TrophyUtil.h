#pragma once
#include <optional>
#include <string>

namespace kivo {

struct TrophyUtil {
    static std::string GetTrophyName(const std::string& trophyId);                  // "?" for one without a name
    static int ExtractSeasonNumber(const std::string& text);                        // -1, and logged, where it has none
    static std::optional<int> TryGetClashSeasonNumber(const std::string& trophyId); // none for other trophies
};

}
