/*
 * Writes coin amounts, counts and times as text and reads colours from it, without keeping state.
 * Both short coin forms leave amounts below ten thousand, negative ones included, in full.
 */
#include "game/foundation/helpers/Numbers.h"
#include "engine/core/Log.h"

namespace kivo {

static constexpr std::int64_t shortFrom = 10'000, million = 1'000'000;

std::string CoinFormats::ComaSeparated(std::int64_t coins) {
    return FormatValue(coins).ToText("N0");
}
std::string CoinFormats::Short(std::int64_t coins) {
    if (coins < shortFrom)
        return ComaSeparated(coins);
    // Thousands are divided as integers, so 12,999 gives 12K, but millions as floating point, so
    // 1,960,000 gives 2M.
    return coins < million ? Format("{0:0.#}K", coins / 1000) : Format("{0:0.#}M", coins / 1e6);
}
std::string CoinFormats::ShortRoundingDown(std::int64_t coins) {
    if (coins < shortFrom)
        return ComaSeparated(coins);
    // The integer division comes first to cut off everything below a tenth: 12,399 becomes 123 and
    // then 12.3K.
    return coins < million ? Format("{0:0.#}K", coins / 100 / 10.0) : Format("{0:0.#}M", coins / 100'000 / 10.0);
}

std::string GameUtil::FormatWithCommas(std::int64_t value) {
    return Format(Culture::Invariant(), "{0:n0}", value);
}
std::string GameUtil::ToLocalTime(std::int64_t ticks, DateKind kind) {
    return FormatValue(DateTime(ticks, kind).ToLocal()).ToText();
}
std::string GameUtil::ToLocalTimeHours(std::int64_t ticks, DateKind kind) {
    return FormatValue(DateTime(ticks, kind).ToLocal()).ToText("hh:mm:ss");
}

Color ColorExtensions::FromHtml(std::string_view text) {
    try {
        return Color::FromHex(text);
    } catch (const std::exception&) {
        Log::Error("Could not parse html string " + std::string(text));
        return Color::White();
    }
}

}
