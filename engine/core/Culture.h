#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// How a language writes numbers and dates.
struct Culture {
    std::string language; // "tr"; empty for the invariant culture
    std::string decimal, group;
    std::string percent; // "n%", "n %" or "%n"
    // Patterns of Format.h. The date separator "/" and the time separator ":" stand for themselves.
    std::string shortDate, longDate, shortTime, longTime;
    std::string am, pm;

    const std::string& MonthName(int month, bool abbreviated) const; // 1 is January
    const std::string& DayName(int day, bool abbreviated) const;     // 0 is Sunday
    std::string ToUpper(std::string_view text) const;
    std::string ToLower(std::string_view text) const;

    // For files, keys and what the server reads: the same everywhere.
    static const Culture& Invariant();
    static const std::vector<const Culture*>& All();
    // By language code, whatever the case and the country behind it; the invariant one when there is none.
    static const Culture& Find(std::string_view code);
    // The same with the short date of the whole locale: "en_GB" writes the day first, and so does "nl", which has no
    // culture here.
    static const Culture& OfLocale(const std::string& locale);

    // The player's: numbers and dates that he reads follow it. English until somebody says otherwise.
    static const Culture& Current();
    static void SetCurrent(const Culture& culture);
};

}
