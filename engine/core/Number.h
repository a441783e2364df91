#pragma once
#include "engine/core/Culture.h"

#include <cstdint>

namespace kivo {

// Numbers as text; Format.h says what the formats mean. Halves round away from zero, as the written digits have them:
// 2.45 in "0.0" is 2.5 although no double is exactly 2.45.
std::string NumberText(std::int64_t number, std::string_view format, const Culture& culture);
std::string NumberText(std::uint64_t number, std::string_view format, const Culture& culture);
std::string NumberText(double number, std::string_view format, const Culture& culture);

}
