#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

// The number that stands for an account for a few minutes, as the player reads and types it.
struct TicketCode {
    static std::string ToText(std::int64_t code);                     // "12-34-56-78-90", always with four dashes
    static std::optional<std::int64_t> Parse(std::string_view typed); // dashes and blanks don't matter
};

}
