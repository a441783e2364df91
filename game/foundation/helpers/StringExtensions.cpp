/*
 * Breaks, cuts, encodes and compares text. Line lengths, pieces and edit distances are counted in
 * UTF-16 units, so those functions convert their input with ToUtf16 first and return text through
 * FromUtf16. ToSafeString and FromSafeString are a pair that has to agree on SafeTag and on the
 * layout of the "cmp" list. No state is kept between calls.
 */
#include "game/foundation/helpers/StringExtensions.h"
#include "engine/core/Format.h"
#include "engine/core/Utf.h"

#include <nlohmann/json.hpp>
#include <numeric>

namespace kivo {

std::string StringExtensions::SplitToLinesWithMaxLineLength(std::string_view text, std::size_t maxLineLength) {
    std::u16string left = ToUtf16(text), lines;
    std::erase_if(left, [](char16_t c) { return c == '\r' || c == '\n' || c == '\t'; });
    for (std::size_t at = 0; at < left.size();) {
        // With "aaa bb" and 4, length starts at 4 and shrinks to 3, where a blank follows, so
        // "aaa" becomes a line; "bb" reaches the end of the text and needs no blank.
        std::size_t length = std::min(maxLineLength, left.size() - at); // the longest that ends before a blank
        while (length > 0 && at + length < left.size() && left[at + length] != ' ')
            --length;
        if (length == 0) { // the beginning of a word that is too long
            // Copied without a line break, and the next round tries again one character on:
            // "abcdef" with 3 gives a, b and c singly, then "def" ends the line.
            lines += left[at++];
            continue;
        }
        lines.append(left, at, length) += '\n';
        at += length + 1;
    }
    if (lines.ends_with('\n'))
        lines.pop_back();
    return FromUtf16(lines);
}

std::vector<std::string> StringExtensions::SplitIntoSubstrings(std::string_view input, std::size_t substringLength) {
    if (substringLength < 1)
        throw std::invalid_argument("Substring length must be positive.");
    const std::u16string text = ToUtf16(input);
    if (text.size() % substringLength != 0)
        throw std::invalid_argument(Format("input should have length divisible by substringLength. ({0} % {1} != 0)",
                                           text.size(), substringLength));
    std::vector<std::string> pieces;
    for (std::size_t i = 0; i < text.size(); i += substringLength)
        pieces.push_back(FromUtf16(std::u16string_view(text).substr(i, substringLength)));
    return pieces;
}

static bool IsControl(char32_t c) {
    return c < 32 || (c >= 127 && c < 160);
}

std::string StringExtensions::ToSafeString(std::string_view text) {
    // An array from the start, so that text without control characters writes [] and not null,
    // which FromSafeString would refuse.
    auto codes = nlohmann::json::array();
    std::string safe;
    for (const char32_t c : CodePoints(text))
        if (IsControl(c)) {
            codes.push_back(static_cast<int>(c));
            safe += SafeTag;
        } else
            AppendUtf8(safe, c);
    return nlohmann::json{{"cmp", codes}}.dump() + std::string(SafeTag) + safe;
}

std::string StringExtensions::FromSafeString(std::string_view safe) {
    std::vector<std::string_view> parts;
    // The start may equal the size: a tag at the very end still yields an empty last part, which
    // the count below relies on.
    for (std::size_t start = 0; start <= safe.size();) {
        const std::size_t end = std::min(safe.find(SafeTag, start), safe.size());
        parts.push_back(safe.substr(start, end - start));
        start = end + SafeTag.size();
    }
    if (parts.size() < 2)
        throw std::invalid_argument("A safe string must contain at least 2 parts split by SafeTag.");
    const auto mapping = nlohmann::json::parse(parts[0], nullptr, false);
    if (!mapping.is_object() || !mapping.contains("cmp") || !mapping["cmp"].is_array())
        throw std::invalid_argument("A safe string must begin with its characters.");
    const auto& codes = mapping["cmp"];
    // One part is the JSON, and n codes separate n + 1 pieces of text: 3 parts for 1 code.
    if (parts.size() != codes.size() + 2)
        throw std::invalid_argument(Format("The safe string contains {0} unsafe chars and {1} definitions of them. "
                                           "Those numbers should always be the same.",
                                           parts.size() - 2, codes.size()));
    std::string text(parts[1]);
    for (std::size_t i = 0; i < codes.size(); ++i) {
        AppendUtf8(text, codes[i].is_number_unsigned() ? codes[i].get<std::uint32_t>() : ReplacementSign);
        text += parts[i + 2];
    }
    return text;
}

double TypoScorer::GetStringLevenshteinDistance(std::string_view typed, std::string_view expected) {
    const std::u16string a = ToUtf16(typed), b = ToUtf16(expected);
    // Also keeps two empty texts from dividing zero by zero.
    if (a.empty() || b.empty())
        return 0;
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i) {
        // One row serves for the whole table; corner keeps what row[k - 1] held in the round
        // before, which the exchange overwrites.
        std::size_t corner = std::exchange(row[0], i);
        for (std::size_t k = 1; k <= b.size(); ++k)
            corner = std::exchange(row[k], std::min({row[k] + 1, row[k - 1] + 1, corner + (a[i - 1] != b[k - 1])}));
    }
    // "kitten" and "sitting" are 3 changes apart and the longer has 7 characters: 1 - 3 / 7, about
    // 0.57.
    return 1 - static_cast<double>(row.back()) / static_cast<double>(std::max(a.size(), b.size()));
}

}
