/*
 * Turns bytes into Base64 text and back by passing bits through an integer: three bytes become
 * four characters of six bits, and the decoder regroups them by eight.
 */
#include "engine/storage/Base64.h"

namespace kivo {

static constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        // Missing bytes count as zero bits: the single byte 0x4D makes the group 0x4D0000, which
        // gives T and Q, and '=' fills the rest: TQ==.
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0);
        for (std::size_t k = 0; k < 4; ++k)
            text += k <= count ? alphabet[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0)
        return std::nullopt;
    // At most two '=' are taken off; a third stays and fails the alphabet lookup.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    text.remove_suffix(padding);
    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    std::uint32_t group = 0;
    int bits = 0;
    for (const char c : text) {
        const auto value = alphabet.find(c);
        if (value == alphabet.npos)
            return std::nullopt;
        group = group << 6 | static_cast<std::uint32_t>(value);
        // Over four characters the waiting bits go 6, 4, 2, 0, so each but the first completes a
        // byte.
        if ((bits += 6) >= 8)
            bytes += static_cast<char>(group >> (bits -= 8) & 255);
    }
    return bytes;
}

}
