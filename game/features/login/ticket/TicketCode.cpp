#include "game/features/login/ticket/TicketCode.h"

#include <charconv>

namespace kivo {

std::string TicketCode::ToText(std::int64_t code) {
    std::string text = std::to_string(code);
    for (std::ptrdiff_t place = std::ssize(text) - 2; place > 0; place -= 2)
        text.insert(place, "-");
    return text;
}

std::optional<std::int64_t> TicketCode::Parse(std::string typed) {
    std::erase_if(typed, [](char sign) { return sign == '-' || sign == ' '; });
    std::int64_t code = 0;
    const auto [end, problem] = std::from_chars(typed.data(), typed.data() + typed.size(), code);
    return problem == std::errc() && end == typed.data() + typed.size() ? std::optional(code) : std::nullopt;
}

}
