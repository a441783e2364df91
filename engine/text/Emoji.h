#pragma once
#include <string_view>

namespace kivo {

// Whether this character is shown as a coloured picture.
bool IsEmoji(std::string_view character);
bool IsEmoji(std::u32string_view character);

}
