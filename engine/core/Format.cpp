/*
 * Turns values into text after a pattern with numbered placeholders. FormatList walks the pattern
 * once, and at an opening brace Placeholder reads index, width and format, asks the value's ToText
 * for its text and adds blanks. ToText chooses the writer by what the variant holds; dates and
 * time spans are written here, from a picture read left to right, literals first, then runs of one
 * letter whose length decides the form. The readers share a position by reference and leave it
 * behind what they took. Mistakes they notice are thrown as FormatError, so no half-written text
 * is returned.
 */
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/core/Utf.h"

#include <cstdlib>

namespace kivo {

namespace {

// Literal parts of a picture: \x, 'text' and "text". Answers whether there was one, and moves past it.
bool TakeLiteral(std::string_view picture, std::size_t& at, std::string& to) {
    const char c = picture[at];
    if (c == '\\') {
        if (++at >= picture.size())
            throw FormatError("a format ends with a backslash");
        to += picture[at++];
        return true;
    }
    if (c != '\'' && c != '"')
        return false;
    // Only the same quote closes, so "o'clock" can stand in double quotes. A backslash has no
    // meaning between quotes.
    const std::size_t end = picture.find(c, at + 1);
    if (end == std::string_view::npos)
        throw FormatError("a format has a quote without its partner");
    to += picture.substr(at + 1, end - at - 1);
    at = end + 1;
    return true;
}

// How often the letter at this position repeats: 4 at the start of "yyyy-MM". The position must
// lie inside the picture. A run that reaches the end finds no other letter, hence the npos case.
std::size_t RunLength(std::string_view picture, std::size_t at) {
    const std::size_t end = picture.find_first_not_of(picture[at], at);
    return (end == std::string_view::npos ? picture.size() : end) - at;
}

// Fills up but never cuts: 7 in width 2 is "07", 2024 in width 3 stays "2024".
std::string Padded(std::int64_t number, std::size_t width) {
    std::string text = std::to_string(number);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

// "f" writes every place of a second's fraction, "F" drops zeros at the end.
std::string Fraction(std::int64_t ticks, std::size_t places, bool trim) {
    if (places > 7)
        throw FormatError("a second has no more than seven places");
    // The zeros in front must come before the cut: a remainder of 50000 ticks is "0050000", so
    // three places give "005" and, trimmed, still "005". Places are cut off, not rounded.
    std::string text = Padded(ticks % Time::ticksPerSecond, 7).substr(0, places);
    while (trim && text.ends_with('0'))
        text.pop_back();
    return text;
}

// Writes one run of a picture letter. Days and months are numbers for one or two letters and names
// from three on, where exactly three sets the flag for the name.
std::string DatePart(const DateTime& date, char letter, std::size_t run, const Culture& culture) {
    const bool two = run > 1;
    switch (letter) {
    case 'd':
        return run > 2 ? culture.DayName(date.DayOfWeek(), run == 3) : Padded(date.Day(), run);
    case 'M':
        return run > 2 ? culture.MonthName(date.Month(), run == 3) : Padded(date.Month(), run);
    case 'y':
        // The year 2005 is "5" for "y", "05" for "yy" and "2005" for "yyyy".
        return run > 2 ? Padded(date.Year(), run) : Padded(date.Year() % 100, run);
    case 'H':
        return Padded(date.Hour(), two ? 2 : 1);
    case 'h':
        // Midnight and noon must both be 12: hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 % 12
        // + 1 = 12, and hour 13 gives 24 % 12 + 1 = 1.
        return Padded((date.Hour() + 11) % 12 + 1, two ? 2 : 1);
    case 'm':
        return Padded(date.Minute(), two ? 2 : 1);
    case 's':
        return Padded(date.Second(), two ? 2 : 1);
    case 'f':
    case 'F':
        return Fraction(date.Ticks(), run, letter == 'F');
    case 't': {
        const std::string& half = date.Hour() < 12 ? culture.am : culture.pm;
        return two ? half : std::string(Utf16Prefix(half, 1));
    }
    case 'z':
    case 'K': {
        if (letter == 'K' && date.Kind() != DateKind::Local)
            return date.Kind() == DateKind::Utc ? "Z" : "";
        // The clock is read as local time whatever the date's kind, and its distance from UTC is
        // the offset: 14:00 here and 12:00 in UTC give +02:00.
        const TimeSpan offset = date.WithKind(DateKind::Local) - date.WithKind(DateKind::Local).ToUtc();
        // The sign is written once in front, so hours and minutes both lose theirs.
        const std::string hours = Padded(std::abs(offset.Hours()), two || letter == 'K' ? 2 : 1);
        const std::string minutes = run > 2 || letter == 'K' ? ":" + Padded(std::abs(offset.Minutes()), 2) : "";
        return (offset < TimeSpan() ? "-" : "+") + hours + minutes;
    }
    }
    throw FormatError(std::string("a date has no \"") + letter + "\"");
}

// Pictures for the one-letter formats. Those down to 'F' follow the culture, the last ones are the
// same everywhere. Their T and Z are no picture letters and are copied: "u" doesn't convert the
// date to UTC.
std::string DatePicture(char letter, const Culture& culture) {
    switch (letter) {
    case 'd':
        return culture.shortDate;
    case 'D':
        return culture.longDate;
    case 't':
        return culture.shortTime;
    case 'T':
        return culture.longTime;
    case 'g':
        return culture.shortDate + " " + culture.shortTime;
    case 'G':
        return culture.shortDate + " " + culture.longTime;
    case 'f':
        return culture.longDate + " " + culture.shortTime;
    case 'F':
        return culture.longDate + " " + culture.longTime;
    case 's':
        return "yyyy-MM-ddTHH:mm:ss";
    case 'u':
        return "yyyy-MM-dd HH:mm:ssZ";
    case 'o':
    case 'O':
        return "yyyy-MM-ddTHH:mm:ss.fffffffK";
    }
    throw FormatError(std::string("dates know no format \"") + letter + "\"");
}

std::string DateText(const DateTime& date, std::string_view format, const Culture& culture) {
    // A single letter names a ready picture and an empty format means "G". The string has to
    // outlive the loop, because the view below may point into it.
    const std::string standard = format.size() < 2 ? DatePicture(format.empty() ? 'G' : format[0], culture) : "";
    std::string_view picture = standard.empty() ? format : standard;
    // "%d" is how to ask for the day's number alone, since "d" by itself is the short date.
    if (picture.starts_with('%'))
        picture.remove_prefix(1);
    std::string text;
    for (std::size_t at = 0; at < picture.size();) {
        if (TakeLiteral(picture, at, text))
            continue;
        const char letter = picture[at];
        if (std::string_view("dMyHhmsfFtzK").find(letter) == std::string_view::npos) {
            text += letter;
            ++at;
            continue;
        }
        // K has one form only, so "KK" writes it twice instead of counting as a run.
        const std::size_t run = letter == 'K' ? 1 : RunLength(picture, at);
        text += DatePart(date, letter, run, culture);
        at += run;
    }
    return text;
}

std::string SpanText(TimeSpan span, std::string_view format) {
    const bool negative = span < TimeSpan();
    // Negated as unsigned, because the smallest 64-bit number has no positive partner among the
    // signed ones.
    const std::uint64_t ticks = negative ? 0 - static_cast<std::uint64_t>(span.Ticks()) : span.Ticks();
    const std::uint64_t seconds = ticks / Time::ticksPerSecond;
    const std::int64_t days = seconds / 86400, rest = ticks % Time::ticksPerSecond;
    // The call inside gets less than a day, without sign, and a real picture, so it goes no
    // deeper. One day, 2:03:04 and a half is "1.02:03:04.5000000" with "c" and "1:2:03:04.5" with
    // "g". Days and fraction are left out when zero.
    if (format.empty() || format == "c" || format == "t" || format == "T" || format == "g")
        return (negative ? "-" : "") + (days ? std::to_string(days) + (format == "g" ? ":" : ".") : "") +
            SpanText(TimeSpan(ticks % (86400ull * Time::ticksPerSecond)),
                     format == "g" ? "h\\:mm\\:ss" : "hh\\:mm\\:ss") +
            (rest ? "." + Fraction(rest, 7, format == "g") : "");

    std::string text;
    // Pictures write the span's size without its sign. Unlike with dates, a lone "h" or "d" is
    // already a picture here.
    for (std::size_t at = format.starts_with('%') ? 1 : 0; at < format.size();) {
        if (TakeLiteral(format, at, text))
            continue;
        const char letter = format[at];
        const std::size_t run = RunLength(format, at);
        switch (letter) {
        case 'd':
            text += Padded(days, run);
            break;
        case 'h':
            text += Padded(seconds / 3600 % 24, run);
            break;
        case 'm':
            text += Padded(seconds / 60 % 60, run);
            break;
        case 's':
            text += Padded(seconds % 60, run);
            break;
        case 'f':
        case 'F':
            text += Fraction(rest, run, letter == 'F');
            break;
        default:
            // Unknown letters and digits are refused, other signs copied. The cast matters:
            // isalnum is undefined for negative chars, which bytes of UTF-8 can be.
            if (std::isalnum(static_cast<unsigned char>(letter)))
                throw FormatError("a time span has no \"" + std::string(1, letter) + "\"");
            text.append(run, letter);
        }
        at += run;
    }
    return text;
}

// Reads digits and stops behind the last one. The limit is checked at each digit, so the number
// can't overflow however many follow.
int TakeNumber(std::string_view pattern, std::size_t& at, int largest) {
    const std::size_t first = at;
    int number = 0;
    for (; at < pattern.size() && pattern[at] >= '0' && pattern[at] <= '9'; ++at)
        if ((number = number * 10 + pattern[at] - '0') > largest)
            throw FormatError("a number in a placeholder is too large");
    if (at == first)
        throw FormatError("a placeholder lacks its number");
    return number;
}

void SkipBlanks(std::string_view pattern, std::size_t& at) {
    while (at < pattern.size() && pattern[at] == ' ')
        ++at;
}

// From behind its opening brace to behind its closing one.
void Placeholder(const Culture& culture, std::string_view pattern, std::size_t& at, std::span<const FormatValue> values,
                 std::string& to) {
    const std::size_t index = TakeNumber(pattern, at, 999'999);
    if (index >= values.size())
        throw FormatError("nothing was given for {" + std::to_string(index) + "}");
    SkipBlanks(pattern, at);
    int width = 0;
    bool left = false;
    if (at < pattern.size() && pattern[at] == ',') {
        // Steps over the comma, then over a minus sign if there is one. Blanks may surround the
        // width but not split the minus from its digits.
        SkipBlanks(pattern, ++at);
        left = at < pattern.size() && pattern[at] == '-';
        at += left;
        width = TakeNumber(pattern, at, 9'999);
        SkipBlanks(pattern, at);
    }
    std::string_view format;
    // The first closing brace ends the placeholder, so a format can't contain one. This check also
    // keeps the reads of pattern[at] below inside the pattern.
    const std::size_t end = pattern.find('}', at);
    if (end == std::string_view::npos)
        throw FormatError("a placeholder doesn't end");
    if (pattern[at] == ':')
        format = pattern.substr(at + 1, end - at - 1);
    else if (at != end)
        throw FormatError("a placeholder that can't be read");
    at = end + 1;

    const std::string text = values[index].ToText(format, culture);
    // Width counts UTF-16 units, not bytes, so "é" takes one place. "12.5" in width 8 gets four
    // blanks; a longer text is left whole.
    const int length = width ? static_cast<int>(Utf16Length(text)) : 0;
    const std::string filling(std::max(0, width - length), ' ');
    to += left ? text + filling : filling + text;
}

}

FormatValue::FormatValue(float number) {
    char text[32];
    *std::to_chars(text, text + sizeof(text) - 1, number).ptr = 0;
    value = std::strtod(text, nullptr);
}

// Strings ignore the format, and so do truth values and enum members, which are stored as strings.
// A new type in the variant needs its own operator here.
std::string FormatValue::ToText(std::string_view format, const Culture& culture) const {
    struct {
        std::string_view format;
        const Culture& culture;
        std::string operator()(std::monostate) const { return {}; }
        std::string operator()(std::int64_t number) const { return NumberText(number, format, culture); }
        std::string operator()(std::uint64_t number) const { return NumberText(number, format, culture); }
        std::string operator()(double number) const { return NumberText(number, format, culture); }
        std::string operator()(const std::string& text) const { return text; }
        std::string operator()(const DateTime& date) const { return DateText(date, format, culture); }
        std::string operator()(TimeSpan span) const { return SpanText(span, format); }
    } visitor{format, culture};
    return std::visit(visitor, value);
}

std::string FormatList(const Culture& culture, std::string_view pattern, std::span<const FormatValue> values) {
    std::string text;
    for (std::size_t at = 0; at < pattern.size();) {
        // The position is already behind the brace, where Placeholder begins and where a doubled
        // brace shows: "{{0}}" becomes "{0}". Inserted texts aren't read again, so braces in them
        // do no harm.
        const char c = pattern[at++];
        if (c != '{' && c != '}')
            text += c;
        else if (at < pattern.size() && pattern[at] == c) {
            text += c;
            ++at;
        } else if (c == '{')
            Placeholder(culture, pattern, at, values, text);
        else
            throw FormatError("a closing brace without its partner");
    }
    return text;
}

}
