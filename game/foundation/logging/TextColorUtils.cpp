/*
 * Wraps the data found in a log message in colour tags. ColorLog passes the text to Colored, which
 * tries the functions in kinds at each position; the first that answers a length above 0 decides.
 * The item goes out in a colour that ColorOf derives from a hash of its full text, so equal items
 * look alike across lines. The finders expect a position inside the text, as Json reads there at
 * once.
 */
#include "game/foundation/logging/TextColorUtils.h"

#include <cctype>
#include <cstdint>
#include <span>

namespace kivo {

namespace {

// Reads along a text; every step answers whether it fitted, and stays where it was if not.
struct Scanner {
    std::string_view text;
    std::size_t at;

    char Peek() const { return at < text.size() ? text[at] : 0; }
    bool Sign(char c) { return Peek() == c && ++at; }
    template <class Test> std::size_t Run(Test test, std::size_t most = SIZE_MAX) {
        const std::size_t start = at;
        while (at < text.size() && at - start < most && test(static_cast<unsigned char>(text[at])))
            ++at;
        return at - start;
    }
    bool Digits(std::size_t least, std::size_t most) {
        const std::size_t start = at;
        // Takes as many as it can up to the limit: with 2 to 4, "20245" gives 2024 and leaves the
        // 5 to UpToWordEnd, which then refuses the date.
        if (Run([](int c) { return std::isdigit(c) != 0; }, most) >= least)
            return true;
        at = start;
        return false;
    }
};

bool IsWord(int c) {
    return std::isalnum(c) || c == '_';
}
bool AtWordStart(std::string_view text, std::size_t at) {
    return at == 0 || !IsWord(static_cast<unsigned char>(text[at - 1]));
}
// Answers 0 when the item runs on into a word, so "1/2/2024x" is no date.
std::size_t UpToWordEnd(const Scanner& s, std::size_t start) {
    return s.at < s.text.size() && IsWord(static_cast<unsigned char>(s.text[s.at])) ? 0 : s.at - start;
}

// Each answers how long the item is that begins here, or 0.
std::size_t Guid(std::string_view text, std::size_t at) {
    Scanner s{text, at};
    if (!AtWordStart(text, at))
        return 0;
    for (const std::size_t length : {8, 4, 4, 4, 12}) {
        // The hyphens are optional: 36 characters with them and 32 without both fit.
        if (length != 8)
            s.Sign('-');
        if (s.Run([](int c) { return std::isxdigit(c) != 0; }, length) < length)
            return 0;
    }
    return UpToWordEnd(s, at);
}

std::size_t Json(std::string_view text, std::size_t at) {
    int depth = 0;
    for (std::size_t i = at; text[at] == '{' && i < text.size(); ++i) {
        // Counts braces alone, those inside quoted strings too: "{a{b}}" closes at the sixth
        // character. Braces that never close give 0.
        depth += (text[i] == '{') - (text[i] == '}');
        if (depth == 0)
            return i + 1 - at;
    }
    return 0;
}

std::size_t Date(std::string_view text, std::size_t at) {
    Scanner s{text, at};
    if (!AtWordStart(text, at) || !s.Digits(1, 2) || !s.Sign('/') || !s.Digits(1, 2) || !s.Sign('/') || !s.Digits(2, 4))
        return 0;
    const std::size_t date = UpToWordEnd(s, at);
    if (!s.Sign(' ') || !s.Digits(1, 2) || !s.Sign(':') || !s.Digits(2, 2))
        return date;
    if (s.Sign(':'))
        s.Digits(2, 2);
    if (s.text.substr(s.at).starts_with(" AM") || s.text.substr(s.at).starts_with(" PM"))
        s.at += 3;
    // In "1/2/2024 10:30 PM" the date is 8 long and the whole 17; if the time ran into a word, the
    // date alone would remain.
    return std::max(date, UpToWordEnd(s, at));
}

std::size_t Span(std::string_view text, std::size_t at) {
    Scanner s{text, at};
    if (!AtWordStart(text, at) || !s.Digits(1, 9))
        return 0;
    int parts = 1;
    while (s.Sign(':') && s.Digits(2, 2))
        ++parts;
    // Needs three or more parts and exactly seven decimals, as in "00:01:30.1234567"; without them
    // the digits are left to Number.
    return parts > 2 && s.Sign('.') && s.Digits(7, 7) ? UpToWordEnd(s, at) : 0;
}

std::size_t Path(std::string_view text, std::size_t at) {
    Scanner s{text, at};
    const bool drive = s.Run([](int c) { return std::isalpha(c) != 0; }, 1) && s.Sign(':') && s.Sign('\\');
    s.at = drive ? s.at : at;
    if (!AtWordStart(text, at) || (!drive && !s.Sign('/')))
        return 0;
    const std::size_t length =
        s.Run([](int c) { return IsWord(c) || std::string_view("/\\.-+~").find(c) != std::string_view::npos; });
    // A path without a drive needs a second slash: "/usr/lib" is one, "/start" is not.
    return length > 2 && (drive || text.substr(at + 1, length).find('/') != std::string_view::npos) ? s.at - at : 0;
}

std::size_t Url(std::string_view text, std::size_t at) {
    Scanner s{text, at};
    if (!AtWordStart(text, at) || !s.Run(IsWord) || !text.substr(s.at).starts_with("://"))
        return 0;
    s.at += 3;
    return s.Run([](int c) { return IsWord(c) || std::string_view(".:@/?=%&-$,").find(c) != std::string_view::npos; }) >
            1
        ? s.at - at
        : 0;
}

std::size_t Number(std::string_view text, std::size_t at) { // with a bracket around it
    Scanner s{text, at};
    s.Run([](int c) { return c == '(' || c == '{' || c == '<'; }, 1);
    if (!s.Digits(1, SIZE_MAX))
        return 0;
    for (std::size_t end = s.at; s.Sign('.'); end = s.at)
        if (!s.Digits(1, SIZE_MAX)) {
            // Gives back a full stop with no digit behind it: "3.14." is coloured up to the 4.
            s.at = end;
            break;
        }
    s.Run([](int c) { return c == ')' || c == '}' || c == '>'; }, 1);
    return s.at - at;
}

using Kind = std::size_t (*)(std::string_view, std::size_t);
// The order matters: Number would take the 12 from "12/05/2024" and leave no date, so it comes
// last.
constexpr Kind kinds[] = {Guid, Json, Date, Span, Path, Url, Number};
constexpr int mostColored = 21;

std::string ColorOf(std::string_view text);

std::string Colored(std::string_view message, std::span<const Kind> wanted, int& colored) {
    std::string text;
    std::size_t at = 0;
    while (at < message.size() && colored < mostColored) {
        std::size_t length = 0;
        Kind kind = nullptr;
        for (std::size_t i = 0; i < wanted.size() && !length; ++i)
            length = (kind = wanted[i])(message, at);
        if (!length) {
            text += message[at++];
            continue;
        }
        // Shared with the nested call for JSON, so the ids in there count towards the limit too.
        ++colored;
        const std::string_view item = message.substr(at, length);
        if (kind == Json) // the ids in it can be followed too
            text += "<color=" + ColorOf(item) + ">" + Colored(item, std::span(kinds, 1), colored) + "</color>";
        else
            text += TextColorUtils::FormatWithColorFirstChars(item, kind == Guid ? 4 : length);
        at += length;
        // The rest becomes a text of its own, where AtWordStart holds at position 0 even right
        // behind an item.
        message.remove_prefix(at);
        at = 0;
    }
    return text.append(message.substr(at));
}

std::uint32_t Hash(std::string_view text) {
    // FNV-1a; at the end the upper bits are mixed into the lower ones, before ColorOf takes the
    // remainder.
    std::uint32_t hash = 2166136261u;
    for (const char c : text)
        hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash ^ hash >> 15;
}

std::string ColorOf(std::string_view text) {
    constexpr float saturation = 0.67f, value = 0.82f;
    const float hue = Hash(text) % 3600 / 600.0f;
    std::string color = "#";
    // Red, green and blue from a hue of 0 to below 6. Hue 0 gives k = 5, 3 and 1 and so 209, 69
    // and 69, or #D14545. The channels stay between 69 and 209, so two digits are enough.
    for (const float offset : {5.0f, 3.0f, 1.0f}) {
        const float k = std::fmod(offset + hue, 6.0f);
        const float channel = value - value * saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
        static constexpr char digits[] = "0123456789ABCDEF";
        const int byte = static_cast<int>(std::lround(channel * 255));
        color += {digits[byte >> 4], digits[byte & 15]};
    }
    return color;
}

}

std::string TextColorUtils::ColorLog(std::string_view message) {
    constexpr std::size_t longest = 20'000; // nobody reads on, and the search takes its time
    int colored = 0;
    return message.size() > longest ? std::string(message) : Colored(message, kinds, colored);
}

std::string TextColorUtils::FormatWithColorFirstChars(std::string_view text, std::size_t count, std::string color) {
    if (text.size() < count)
        return std::string(text);
    // From the whole text and not just the coloured part, so ids with the same first four
    // characters can still differ.
    if (color.empty())
        color = ColorOf(text);
    return "<color=" + color + ">" + std::string(text.substr(0, count)) + "</color>" + std::string(text.substr(count));
}

std::int64_t TextColorUtils::LettersToNumber(std::string_view letters) {
    std::int64_t number = 0;
    for (const char letter : letters) {
        const bool isLower = letter >= 'a' && letter <= 'z';
        if (!isLower && !(letter >= 'A' && letter <= 'Z'))
            throw std::invalid_argument("Input string should only contain letters.");
        // "ba" is 1 * 52 + 0 = 52 and "B" is 27; an empty text gives 0.
        number = number * 52 + (isLower ? letter - 'a' : letter - 'A' + 26);
    }
    return number;
}

}
