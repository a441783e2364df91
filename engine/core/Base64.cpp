/*
 * Converts between bytes and Base64 text, three bytes to four characters, through a group of 24
 * bits. Both directions fill an incomplete last group with zero bits, and "=" tells how many of
 * its bytes don't count.
 */
#include "engine/core/Base64.h"

#include <cstdint>

namespace kivo {

static constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<std::uint8_t>(bytes[i + k]) : 0);
        // One byte left: k = 0 and 1 give characters, 2 and 3 give "=", so "M" becomes "TQ==".
        for (std::size_t k = 0; k < 4; ++k)
            text += i + k > bytes.size() ? '=' : alphabet[group >> (18 - 6 * k) & 63];
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0)
        return std::nullopt;
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Only the last one or two "=" count as zero; one anywhere else isn't in the alphabet and
        // fails.
        const std::size_t value = i < text.size() - padding ? alphabet.find(text[i]) : 0;
        if (value == std::string_view::npos)
            return std::nullopt;
        // Older groups are shifted out at the top; the casts below take just the low 24 bits.
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        if (i % 4 == 3)
            for (const int shift : {16, 8, 0})
                bytes += static_cast<char>(bits >> shift);
    }
    for (std::size_t i = 0; i < padding && !bytes.empty(); ++i)
        bytes.pop_back();
    return bytes;
}

}
