/*
 * Decides by Unicode's emoji properties whether a character appears as a coloured picture; the
 * UTF-8 form decodes at most three code points and leaves the decision to the other.
 */
#include "engine/text/Emoji.h"
#include "engine/core/Utf.h"

#include <iterator>
#include <unicode/uchar.h>

namespace kivo {

bool IsEmoji(std::u32string_view character) {
    if (character[0] < 0x80 && character.size() == 1)
        return false;
    const auto first = static_cast<UChar32>(character[0]);
    if (character.size() > 1) {
        if (character[1] == 0xFE0E)
            return false;
        // A keycap is a digit, U+FE0F and U+20E3: digits have the Emoji property but not
        // Emoji_Presentation, so the last line would miss them.
        if (character.find(U'\uFE0F') != character.npos || character.find(U'\u20E3') != character.npos)
            return u_hasBinaryProperty(first, UCHAR_EMOJI);
        if (u_hasBinaryProperty(static_cast<UChar32>(character[1]), UCHAR_EMOJI_MODIFIER))
            return true;
    }
    return u_hasBinaryProperty(first, UCHAR_EMOJI_PRESENTATION);
}

bool IsEmoji(std::string_view character) {
    char32_t codes[3]; // what decides stands at the beginning
    std::size_t count = 0;
    for (std::size_t at = 0; at < character.size() && count < std::size(codes);)
        codes[count++] = NextCodePoint(character, at);
    return count > 0 && IsEmoji(std::u32string_view(codes, count));
}

}
