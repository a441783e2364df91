#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// Without the white space around it.
inline std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}
inline bool IsBlank(std::string_view text) {
    return Trimmed(text).empty();
}

class StringExtensions {
public:
    // At most so many characters a line, broken at blanks; a longer word stays whole.
    static std::string SplitToLinesWithMaxLineLength(std::string_view text, std::size_t maxLineLength);
    // Pieces of equal length; throws std::invalid_argument where they don't come out even.
    static std::vector<std::string> SplitIntoSubstrings(std::string_view input, std::size_t substringLength);

    // Without control characters, and back: {"cmp":[10]}S@A%F*E!aS@A%F*E!b
    static constexpr std::string_view SafeTag = "S@A%F*E!";
    static std::string ToSafeString(std::string_view text);
    static std::string FromSafeString(std::string_view safe); // throws std::invalid_argument for what isn't one
};

class TypoScorer {
public:
    // 1 for equal texts down to 0; every inserted, deleted or changed character counts.
    static double GetStringLevenshteinDistance(std::string_view typed, std::string_view expected);
};

}
