#pragma once
#include "engine/core/Format.h"
#include "engine/core/Math.h"

namespace kivo {

// Amounts of coins, as the device's language groups digits.
class CoinFormats {
public:
    static std::string ComaSeparated(std::int64_t coins);
    // 9,999 and then 12K, 1.2M: whole thousands, and millions to the nearest tenth.
    static std::string Short(std::int64_t coins);
    static std::string ShortRoundingDown(std::int64_t coins); // 12.3K and 1.9M, never more than there is
};

class GameUtil {
public:
    static std::string FormatWithCommas(std::int64_t value); // 1,234,567 everywhere
    static std::string FormatChips(std::int64_t chips) { return FormatWithCommas(chips); }
    static std::string ToLocalTime(std::int64_t ticks, DateKind kind);
    static std::string ToLocalTimeHours(std::int64_t ticks, DateKind kind); // "06:07:09"
};

class IntExtensions {
public:
    static int Clamp(int value, int min, int max) { return value < min ? min : value > max ? max : value; }
};

class ColorExtensions {
public:
    static Color FromHtml(std::string_view text); // white, with a line in the log, for what is no colour
};

// Of enumerations that know their members; among equal values the first.
class EnumExtensions {
public:
    template <NamedEnum E> static E GetEnumWithMaxValue() {
        const std::vector<E> all = EnumValues<E>();
        return *std::max_element(all.begin(), all.end());
    }
};
class EnumHelper {
public:
    template <NamedEnum E> static int GetMaxEnumValue() {
        return static_cast<int>(EnumExtensions::GetEnumWithMaxValue<E>());
    }
};

}
