#pragma once
#include "engine/core/Culture.h"

#include <charconv>
#include <cstdint>
#include <optional>

namespace kivo {

// Numbers as text; Format.h says what the formats mean. Halves round away from zero, as the written digits have them:
// 2.45 in "0.0" is 2.5 although no double is exactly 2.45.
std::string NumberText(std::int64_t number, std::string_view format, const Culture& culture);
std::string NumberText(std::uint64_t number, std::string_view format, const Culture& culture);
std::string NumberText(double number, std::string_view format, const Culture& culture);

// The other way round, for files, settings and what outsiders send: blanks around and a leading sign are fine, a rest
// is not.
template <class T> std::optional<T> ParseNumber(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos)
        return std::nullopt;
    text = text.substr(first, text.find_last_not_of(blanks) + 1 - first);
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}
