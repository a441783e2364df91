#pragma once
#include <string>
#include <string_view>

namespace kivo {

std::string Sha256(std::string_view bytes); // 32 bytes
std::string ToHex(std::string_view bytes);  // two upper-case digits a byte

}
