/*
 * Decodes, repairs, measures and converts text. UTF-8 is taken apart by NextCodePoint, which turns
 * malformed bytes into ReplacementSign, so lengths, prefixes and conversions agree on what broken
 * text is. On top of it CharacterJoiner decides, from the code points seen before, where one
 * visible character ends, and NextCharacter and PreviousCharacter find their boundaries with it.
 * Case, sorting and digit values are left to ICU.
 */
#include "engine/core/Utf.h"

#include <unicode/ucasemap.h>
#include <unicode/uchar.h>
#include <unicode/ucol.h>

namespace kivo {

// Needs at < text.size(), since the first byte is read unchecked. Moves on by at least one byte
// whatever it finds, so loops over a text end.
char32_t NextCodePoint(std::string_view text, std::size_t& at) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(at++);
    if (first < 0x80)
        return first;
    // How many bytes must follow. 0xC0 and 0xC1 could only begin overlong forms and 0xF5 upward
    // lies past U+10FFFF, so they count as malformed, like a continuation byte without a start.
    const int more = first >= 0xC2 && first <= 0xDF ? 1
        : (first & 0xF0) == 0xE0                    ? 2
        : first >= 0xF0 && first <= 0xF4            ? 3
                                                    : 0;
    if (more == 0)
        return ReplacementSign;
    // Keeps the start byte's payload of 5, 4 or 3 bits. E2 82 AC gives 2, then 0x82, then 0x20AC,
    // the euro sign.
    char32_t codePoint = first & (0x3F >> more);
    const std::size_t start = at;
    for (int i = 0; i < more; ++i) {
        // The byte that breaks the sequence isn't consumed, as it may begin the next code point.
        if (at == text.size() || (byte(at) & 0xC0) != 0x80)
            return ReplacementSign;
        codePoint = codePoint << 6 | (byte(at++) & 0x3F);
    }
    const bool half = codePoint >= 0xD800 && codePoint < 0xE000;
    // Overlong or too large: only the start byte is consumed, so E0 80 80 reads as three signs,
    // whereas an encoded UTF-16 half is passed whole and gives one.
    if ((more == 2 && codePoint < 0x800) || (more == 3 && (codePoint < 0x10000 || codePoint > 0x10FFFF))) {
        at = start;
        return ReplacementSign;
    }
    return half ? ReplacementSign : codePoint;
}

void AppendUtf8(std::string& to, char32_t c) {
    if ((c >= 0xD800 && c < 0xE000) || c > 0x10FFFF)
        c = ReplacementSign;
    const auto tail = [&](int shift) { to += static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
    if (c < 0x80)
        to += static_cast<char>(c);
    else if (c < 0x800) {
        to += static_cast<char>(0xC0 | c >> 6);
        tail(0);
    } else if (c < 0x10000) {
        to += static_cast<char>(0xE0 | c >> 12);
        tail(6);
        tail(0);
    } else {
        to += static_cast<char>(0xF0 | c >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

// Unicode's rules for grapheme clusters, but for the syllables of scripts that the game doesn't speak.
bool CharacterJoiner::Joins(char32_t c) {
    const int before = last;
    // A short way without ICU lookups. ©, ® and the soft hyphen are kept out of it, because the
    // first two are pictographs and the last counts as a control.
    if (c < 0x300 && c != 0xA9 && c != 0xAE && c != 0xAD) {
        const bool joins = before == U_GCB_CR && c == '\n';
        last = c == '\r' ? U_GCB_CR : c < 0x20 ? U_GCB_CONTROL : U_GCB_OTHER;
        pictograph = joiner = halfFlag = false;
        return joins;
    }
    const auto codePoint = static_cast<UChar32>(c);
    const int kind = u_getIntPropertyValue(codePoint, UCHAR_GRAPHEME_CLUSTER_BREAK);
    const bool isPictograph = u_hasBinaryProperty(codePoint, UCHAR_EXTENDED_PICTOGRAPHIC);
    const bool afterBreak = before < 0 || before == U_GCB_CONTROL || before == U_GCB_CR || before == U_GCB_LF;
    const bool extends = kind == U_GCB_EXTEND || kind == U_GCB_ZWJ || kind == U_GCB_SPACING_MARK;
    const bool isFlag = kind == U_GCB_REGIONAL_INDICATOR;
    const bool syllable =
        (before == U_GCB_L && (kind == U_GCB_L || kind == U_GCB_V || kind == U_GCB_LV || kind == U_GCB_LVT)) ||
        ((before == U_GCB_LV || before == U_GCB_V) && (kind == U_GCB_V || kind == U_GCB_T)) ||
        ((before == U_GCB_LVT || before == U_GCB_T) && kind == U_GCB_T);
    const bool joins = !afterBreak && kind != U_GCB_CONTROL &&
        (extends || syllable || before == U_GCB_PREPEND || (isPictograph && joiner) || (isFlag && halfFlag));

    // An emoji after a joiner belongs to the character only if an emoji stood before the joiner.
    // Marks in between leave pictograph as it was, so a skin tone doesn't break a family apart.
    joiner = kind == U_GCB_ZWJ && pictograph;
    if (!extends)
        pictograph = isPictograph;
    // Regional indicators pair up: the second clears halfFlag, so four in a row make two flags.
    halfFlag = isFlag && !(joins && halfFlag);
    last = kind;
    return joins;
}

std::size_t NextCharacter(std::string_view text, std::size_t at) {
    if (at >= text.size())
        return text.size();
    CharacterJoiner joiner;
    joiner.Joins(NextCodePoint(text, at));
    while (at < text.size()) {
        std::size_t next = at;
        if (!joiner.Joins(NextCodePoint(text, next)))
            break;
        at = next;
    }
    return at;
}

std::size_t PreviousCharacter(std::string_view text, std::size_t at) {
    at = std::min(at, text.size());
    if (at == 0)
        return 0;
    // Characters surely begin at an ASCII sign, but for a line feed that ends a pair.
    std::size_t start = at - 1;
    while (start > 0 && (static_cast<unsigned char>(text[start]) >= 0x80 || text[start] == '\n'))
        --start;
    // Walks forward again from there, since joins depend on what came before. In "a\r\n" with at
    // 3, start is 1 and the next boundary 3, so the answer is 1.
    for (std::size_t next = start; (next = NextCharacter(text, start)) < at;)
        start = next;
    return start;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t units = 0;
    for (char32_t c : CodePoints(text))
        units += c >= 0x10000 ? 2 : 1;
    return units;
}

std::string_view Utf16Prefix(std::string_view text, std::size_t units) {
    // A code point never has more UTF-16 units than UTF-8 bytes, so a text this short fits without
    // counting.
    if (text.size() <= units)
        return text;
    std::size_t end = 0;
    const auto take = [&](std::size_t next) {
        const std::size_t length = Utf16Length(text.substr(end, next - end));
        if (length > units)
            return false;
        units -= length;
        end = next;
        return true;
    };
    while (end < text.size() && take(NextCharacter(text, end)))
        ;
    // A single character with more marks than the whole limit allows is cut between them.
    if (end == 0)
        for (std::size_t next = 0; next < text.size();) {
            NextCodePoint(text, next);
            if (!take(next))
                break;
        }
    return text.substr(0, end);
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    for (char32_t c : CodePoints(text))
        if (c >= 0x10000) {
            // U+1F600 becomes D83D DE00: 0xD7C0 is 0xD800 less the 0x40 that subtracting 0x10000
            // would take from the upper bits.
            result += static_cast<char16_t>(0xD7C0 + (c >> 10));
            result += static_cast<char16_t>(0xDC00 | (c & 0x3FF));
        } else
            result += static_cast<char16_t>(c);
    return result;
}

std::string FromUtf16(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t c = text[i];
        // A half without its partner goes to AppendUtf8 as it is and comes out as ReplacementSign.
        const bool pair = (c & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
        AppendUtf8(result, pair ? 0x10000 + ((c & 0x3FF) << 10) + (text[i + 1] & 0x3FF) : c);
        i += pair;
    }
    return result;
}

std::string ToValidUtf8(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (char32_t c : CodePoints(text))
        AppendUtf8(result, c);
    return result;
}

static std::string MapCase(std::string_view text, std::string_view language, decltype(&ucasemap_utf8ToUpper) map) {
    UErrorCode error = U_ZERO_ERROR;
    const std::string locale(language);
    const std::unique_ptr<UCaseMap, decltype(&ucasemap_close)> rules(ucasemap_open(locale.c_str(), 0, &error),
                                                                     &ucasemap_close);
    if (U_FAILURE(error))
        return std::string(text);
    std::string result(text.size() + 16, '\0');
    for (;;) {
        // On overflow ICU returns the length it needs, so the second round has room. The error is
        // reset because ICU calls do nothing once it holds a failure.
        error = U_ZERO_ERROR;
        const int length = map(rules.get(), result.data(), static_cast<int>(result.size()), text.data(),
                               static_cast<int>(text.size()), &error);
        const bool tooShort = error == U_BUFFER_OVERFLOW_ERROR;
        if (U_FAILURE(error) && !tooShort)
            return std::string(text);
        result.resize(static_cast<std::size_t>(length));
        if (!tooShort)
            return result;
    }
}

std::string ToUpper(std::string_view text, std::string_view language) {
    return MapCase(text, language, &ucasemap_utf8ToUpper);
}

std::string ToLower(std::string_view text, std::string_view language) {
    return MapCase(text, language, &ucasemap_utf8ToLower);
}

int CompareText(std::string_view a, std::string_view b, std::string_view language) {
    using Collator = std::unique_ptr<UCollator, decltype(&ucol_close)>;
    // One set per thread, so no lock is needed. A collator that failed to open stays here as null,
    // and its language is then ordered by bytes.
    static thread_local std::map<std::string, Collator, std::less<>> collators;
    UErrorCode error = U_ZERO_ERROR;
    auto found = collators.find(language);
    if (found == collators.end()) {
        const std::string locale(language);
        found = collators.emplace(locale, Collator(ucol_open(locale.c_str(), &error), &ucol_close)).first;
    }
    const int order = found->second ? ucol_strcollUTF8(found->second.get(), a.data(), static_cast<int>(a.size()),
                                                       b.data(), static_cast<int>(b.size()), &error)
                                    : 0;
    // Texts that the collator finds equal are ordered by their bytes, so 0 means identical.
    return order != 0 ? order : a.compare(b);
}

char32_t ToPlainDigit(char32_t c) {
    const int digit = c < 0x80 ? -1 : u_charDigitValue(static_cast<UChar32>(c));
    return digit < 0 ? c : U'0' + static_cast<char32_t>(digit);
}

}
