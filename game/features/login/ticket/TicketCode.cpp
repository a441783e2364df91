#include "game/features/login/ticket/TicketCode.h"
#include "engine/core/Format.h"

namespace kivo {

std::string TicketCode::ToText(std::int64_t code) {
    std::string text = std::to_string(code);
    for (const std::ptrdiff_t signsBehind : {2, 5, 8, 11})
        text.insert(std::max<std::ptrdiff_t>(std::ssize(text) - signsBehind, 0), "-");
    return text;
}

std::optional<std::int64_t> TicketCode::Parse(std::string typed) {
    std::erase_if(typed, [](char sign) { return sign == '-' || sign == ' '; });
    return ParseNumber<std::int64_t>(typed);
}

}
