/*
 * Turns text with Arabic or Hebrew into display order with FriBidi, Arabic letters in their joined
 * forms. Shape cuts the text at line breaks and hands each paragraph to ShapeParagraph, which
 * copies it unchanged where it has no right-to-left letters. If the caller wants a list of
 * letters, a callback follows each piece added to the result; Shape takes the growth since the
 * last call as the piece's shown bytes, so every piece must be reported right after it is added.
 */
#include "engine/text/RightToLeft.h"

#include "engine/core/Utf.h"

#include <fribidi.h>
#include <unicode/uchar.h>

namespace kivo {

// Besides the alphabets these ranges hold their presentation forms, so text that was already
// shaped is still recognised. U+FEFF, the byte order mark, is left out.
bool IsRightToLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF);
}

static bool IsLetter(char32_t c) {
    return c < 0x80 ? (c | 0x20) >= 'a' && (c | 0x20) <= 'z' : u_isalpha(static_cast<UChar32>(c));
}

bool IsLeftToRightLetter(char32_t c) {
    return IsLetter(c) && !IsRightToLeft(c);
}

bool HasRightToLeftLetters(std::string_view utf8) {
    const CodePoints codes(utf8);
    return std::any_of(codes.begin(), codes.end(), IsRightToLeft);
}

// Counting words and not letters gives a long name in a short sentence no weight. A sentence around a longer title is
// known by both its ends. Order doesn't matter, so that a text is judged alike before and after it was put in display
// order, in which the ends may have changed places.
bool ReadsRightToLeft(std::u32string_view paragraph, bool otherwise) {
    int leftToRight = 0, rightToLeft = 0;
    enum { Gap, Left, Right } before = Gap, first = Gap, last = Gap;
    for (const char32_t c : paragraph) {
        // Inside a word other signs count as part of it, so don't is one word; in a gap they stay
        // a gap, and a space ends the word.
        const auto now = !IsLetter(c) ? (c == ' ' || before == Gap ? Gap : before) : IsRightToLeft(c) ? Right : Left;
        if (now != before)
            now == Left ? ++leftToRight : now == Right ? ++rightToLeft : 0;
        before = now;
        first = first == Gap ? now : first;
        last = now == Gap ? last : now;
    }
    if (leftToRight + rightToLeft == 0)
        return otherwise;
    // Two Arabic words around a title of three Latin ones still read from the right by the first
    // test; equal counts go to the right by the second.
    return (first == Right && last == Right) || (rightToLeft > 0 && rightToLeft >= leftToRight);
}

namespace {

// One thing that keeps its inner order: a letter, or a whole emoji.
struct Piece {
    std::uint32_t byte, length;
};

bool IsEmojiPart(char32_t c) {
    const auto codePoint = static_cast<UChar32>(c);
    return c >= 0x80 &&
        (c == 0xFE0F || c == 0x20E3 || u_hasBinaryProperty(codePoint, UCHAR_EXTENDED_PICTOGRAPHIC) ||
         u_hasBinaryProperty(codePoint, UCHAR_REGIONAL_INDICATOR));
}

bool IsVowelMark(char32_t c) {
    return (c >= 0x64B && c <= 0x652) || c == 0x670;
}

using Told = std::function<void(std::size_t source, std::size_t length, bool rightToLeft)>; // after each character

void KeepParagraph(std::string_view text, std::string& result, const Told& tell) {
    if (!tell) {
        result += text;
        return;
    }
    for (std::size_t at = 0, end; at < text.size(); at = end) {
        end = NextCharacter(text, at);
        result += text.substr(at, end - at);
        tell(at, end - at, false);
    }
}

void ShapeParagraph(std::string_view text, bool vowelMarks, bool easternDigits, std::string& result,
                    const Told& tell = {}) {
    const std::u32string codes(CodePoints(text).begin(), CodePoints(text).end());
    if (std::none_of(codes.begin(), codes.end(), IsRightToLeft))
        return KeepParagraph(text, result, tell);
    // These three lists run side by side: index i means the same letter in each, also in those
    // FriBidi fills below.
    std::vector<FriBidiChar> letters;
    std::vector<Piece> pieces;
    std::vector<FriBidiCharType> types;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t end = NextCharacter(text, at);
        const std::string_view character = text.substr(at, end - at);
        const CodePoints parts(character);
        const bool whole = std::any_of(parts.begin(), parts.end(), IsEmojiPart);
        for (auto code = parts.begin(); code != parts.end(); ++code) {
            // Skipped for all three lists alike, or the indices would drift apart.
            if (!vowelMarks && IsVowelMark(*code))
                continue;
            // Bidi rules see an emoji as one neutral sign.
            letters.push_back(whole ? 0x25A1 : *code);
            types.push_back(whole ? FRIBIDI_TYPE_ON : fribidi_get_bidi_type(*code));
            std::size_t next = code.Byte();
            NextCodePoint(character, next);
            pieces.push_back({static_cast<std::uint32_t>(at + code.Byte()),
                              static_cast<std::uint32_t>(whole ? character.size() : next - code.Byte())});
            if (whole)
                break;
        }
        at = end;
    }

    const auto count = static_cast<FriBidiStrIndex>(letters.size());
    std::vector<FriBidiBracketType> brackets(letters.size());
    std::vector<FriBidiLevel> levels(letters.size());
    std::vector<FriBidiJoiningType> joining(letters.size());
    std::vector<FriBidiStrIndex> order(letters.size());
    // FriBidi permutes the indices it finds here, so each letter starts at its own place.
    for (std::size_t i = 0; i < letters.size(); ++i)
        order[i] = static_cast<FriBidiStrIndex>(i);
    fribidi_get_bracket_types(letters.data(), count, types.data(), brackets.data());
    // The direction comes from counting words, not from the first strong letter as FriBidi would
    // choose it.
    FriBidiParType base = ReadsRightToLeft(codes) ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &base, levels.data()) == 0)
        return KeepParagraph(text, result, tell);
    // fribidi_shape overwrites letters; comparing with this copy tells which ones changed.
    const std::vector<FriBidiChar> unshaped = letters;
    const std::vector<FriBidiLevel> directions = levels; // the line's order changes them
    // Joining depends on neighbours in reading order, so the shapes are settled before the line is
    // reordered.
    fribidi_get_joining_types(letters.data(), count, joining.data());
    fribidi_join_arabic(types.data(), count, levels.data(), joining.data());
    fribidi_shape(FRIBIDI_FLAG_SHAPE_MIRRORING | FRIBIDI_FLAG_SHAPE_ARAB_PRES | FRIBIDI_FLAG_SHAPE_ARAB_LIGA,
                  levels.data(), count, joining.data(), letters.data());
    [[maybe_unused]] const FriBidiLevel highest = fribidi_reorder_line(FRIBIDI_FLAG_REORDER_NSM, types.data(), count, 0,
                                                                       base, levels.data(), nullptr, order.data());

    for (const FriBidiStrIndex index : order) {
        const auto i = static_cast<std::size_t>(index);
        if (letters[i] == FRIBIDI_CHAR_FILL) // swallowed by a ligature
            continue;
        // An unchanged letter is copied from the source. So an emoji returns whole: its
        // placeholder 0x25A1 didn't change, and its piece covers all its bytes. An ASCII digit
        // takes the other way only with easternDigits: 5 becomes 5 + 0x660, U+0665.
        if (letters[i] == unshaped[i] && !(easternDigits && letters[i] >= '0' && letters[i] <= '9'))
            result += text.substr(pieces[i].byte, pieces[i].length);
        else
            AppendUtf8(result, letters[i] >= '0' && letters[i] <= '9' ? letters[i] - '0' + 0x660 : letters[i]);
        if (tell)
            tell(pieces[i].byte, pieces[i].length, directions[i] % 2 != 0);
    }
}

}

static std::string Shape(std::string_view utf8, bool vowelMarks, bool easternDigits,
                         std::vector<ShownLetter>* letters) {
    std::string result;
    // Joined forms may need three bytes for two: U+0628 becomes U+FE91.
    result.reserve(utf8.size() + utf8.size() / 2);
    // The comparison lets an empty last paragraph pass; at = end + 1 then ends the loop.
    for (std::size_t at = 0; at <= utf8.size();) {
        const std::size_t end = std::min(utf8.find_first_of("\r\n", at), utf8.size());
        std::size_t shown = result.size();
        const auto tell = [&](std::size_t source, std::size_t length, bool rightToLeft) {
            letters->push_back({static_cast<std::uint32_t>(at + source), static_cast<std::uint32_t>(length),
                                static_cast<std::uint32_t>(shown), static_cast<std::uint32_t>(result.size() - shown),
                                rightToLeft});
            shown = result.size();
        };
        ShapeParagraph(utf8.substr(at, end - at), vowelMarks, easternDigits, result, letters ? Told(tell) : Told());
        if (end < utf8.size()) {
            result += utf8[end];
            if (letters)
                tell(end - at, 1, false);
        }
        at = end + 1;
    }
    return result;
}

std::string ShapeRightToLeft(std::string_view utf8, bool vowelMarks, bool easternDigits) {
    return Shape(utf8, vowelMarks, easternDigits, nullptr);
}

// Without right-to-left letters the list stays empty, as each byte is shown where it stands.
// Otherwise entries come in display order, and a letter swallowed by a ligature has none.
std::string ShapeForWriting(std::string_view utf8, std::vector<ShownLetter>& letters) {
    letters.clear();
    if (!HasRightToLeftLetters(utf8))
        return std::string(utf8);
    return Shape(utf8, true, false, &letters);
}

}
