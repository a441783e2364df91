/*
 * Base64 in both directions; decoding answers nullopt for malformed text, and an empty string for
 * empty text.
 */
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

std::string ToBase64(std::string_view bytes); // "+", "/" and "=" at the end
std::optional<std::string> FromBase64(std::string_view text);

}
