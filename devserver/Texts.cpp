/*
 * Checks what players write and only says yes or no; an empty text passes IsText but not IsLine.
 */
#include "devserver/Texts.h"

#include "engine/core/Utf.h"

namespace kivo::devserver {

bool IsText(std::string_view text, std::size_t longest) {
    // The byte count is a cheap first bound: a UTF-16 unit never needs more than three bytes of
    // UTF-8, so it refuses nothing that the exact count would accept.
    return text.size() <= 4 * longest && ToValidUtf8(text) == text && Utf16Length(text) <= longest &&
        std::ranges::none_of(text, [](unsigned char c) { return (c < ' ' && c != '\n') || c == 0x7F; });
}

bool IsLine(std::string_view text, std::size_t longest) {
    return IsText(text, longest) && text.find('\n') == text.npos && text.find_first_not_of(' ') != text.npos;
}

bool IsCountryCode(std::string_view text) {
    return text == "??" ||
        (text.size() == 2 && std::ranges::all_of(text, [](unsigned char c) { return std::isalpha(c); }));
}

}
