/*
 * Converts a ticket code between its number and the dashed text.
 */
#include "game/features/login/ticket/TicketCode.h"
#include "engine/core/Format.h"
#include "engine/core/Utf.h"

namespace kivo {

std::string TicketCode::ToText(std::int64_t code) {
    std::string text = std::to_string(code);
    // Positions count from the end, dashes already set included: 1234567890 gets them at 8, 6, 4
    // and 2. Short codes get theirs in front.
    for (const std::ptrdiff_t signsBehind : {2, 5, 8, 11})
        text.insert(std::max<std::ptrdiff_t>(std::ssize(text) - signsBehind, 0), "-");
    return text;
}

std::optional<std::int64_t> TicketCode::Parse(std::string_view typed) {
    std::string digits;
    for (const char32_t sign : CodePoints(typed))
        if (sign != '-' && sign != ' ')
            AppendUtf8(digits, ToPlainDigit(sign));
    return ParseNumber<std::int64_t>(digits);
}

}
