#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

// Bytes as text, in the standard alphabet with padding.
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text); // none for what is no such text

}
