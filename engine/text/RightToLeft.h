#pragma once
#include <string_view>

namespace kivo {

// Whether most words of a paragraph are Hebrew or Arabic, joined or not. Without any words: what the caller thinks.
bool ReadsRightToLeft(std::u32string_view paragraph, bool otherwise = false);

bool IsLeftToRightLetter(char32_t c);

}
