/*
 * Looks for one text inside another, byte by byte and regardless of letter case.
 */
#pragma once
#include <algorithm>
#include <string_view>

namespace kivo {

inline bool ContainsInAnyCase(std::string_view text, std::string_view part) {
    const auto same = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    /* Searching for nothing yields an empty range, which would read as not found, so an empty part
       is answered beforehand. */
    return part.empty() || !std::ranges::search(text, part, same).empty();
}

}
