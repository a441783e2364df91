/*
 * Turns a UTC moment into ISO text and back, keeping fractions of a second.
 */
#pragma once
#include "engine/core/Format.h"

#include <cstdio>

namespace kivo {

// A moment in UTC as stored JSON has it: "2024-05-06T07:08:09.5Z".
struct IsoDate {
    static std::string Text(const DateTime& utc) { return Format("{0:o}", utc.WithKind(DateKind::Utc)); }

    static DateTime Parse(const std::string& text) { // throws for anything else
        int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, length = 0;
        // The closing %n stores how many characters were read and doesn't count among the six
        // fields.
        if (std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute, &second,
                        &length) != 6 ||
            !text.ends_with('Z'))
            throw std::invalid_argument("no date: " + text);
        // For "2024-05-06T07:08:09.5Z" length is 19, so ".5" is cut out and read as "0.5"; without
        // a fraction "0" is read.
        const double fraction = ParseNumber<double>("0" + text.substr(length, text.size() - length - 1)).value_or(0);
        return DateTime(year, month, day, hour, minute, second, DateKind::Utc).AddSeconds(fraction);
    }
};

}
