#include "game/features/login/ticket/TicketCode.h"
#include "engine/core/Format.h"

namespace kivo {

std::string TicketCode::ToText(std::int64_t code) {
    std::string text = std::to_string(code);
    for (std::ptrdiff_t place = std::ssize(text) - 2; place > 0; place -= 2)
        text.insert(place, "-");
    return text;
}

std::optional<std::int64_t> TicketCode::Parse(std::string typed) {
    std::erase_if(typed, [](char sign) { return sign == '-' || sign == ' '; });
    return ParseNumber<std::int64_t>(typed);
}

}
