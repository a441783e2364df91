/*
 * Parses the text of an enumeration's members into a table and looks it up by name or number. Both
 * searches run in declaration order and the first match wins.
 */
#include "engine/core/Enum.h"

#include <charconv>

namespace kivo {

static std::string_view Trim(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\n");
    if (first == std::string_view::npos)
        return {};
    return text.substr(first, text.find_last_not_of(" \t\n") - first + 1);
}

// Numbers members as the language does: "A, B = 4, C" gives 0, 4 and 5. Values must be plain
// decimal or 0x numbers, and the empty piece after a trailing comma is skipped.
EnumTable::EnumTable(std::string_view text) {
    int next = 0;
    while (!text.empty()) {
        const auto comma = text.find(',');
        std::string_view member = Trim(text.substr(0, comma));
        text = comma == std::string_view::npos ? std::string_view() : text.substr(comma + 1);
        if (member.empty())
            continue;
        if (const auto equals = member.find('='); equals != std::string_view::npos) {
            std::string_view number = Trim(member.substr(equals + 1));
            const int base = number.starts_with("0x") ? 16 : 10;
            // from_chars doesn't accept the 0x prefix, even for base 16.
            if (base == 16)
                number.remove_prefix(2);
            std::from_chars(number.data(), number.data() + number.size(), next, base);
            member = Trim(member.substr(0, equals));
        }
        members.push_back({std::string(member), next++});
    }
}

std::optional<int> EnumTable::Find(std::string_view name) const {
    for (const Member& member : members)
        if (member.name == name)
            return member.value;
    return std::nullopt;
}

std::string EnumTable::NameOf(int value) const {
    for (const Member& member : members)
        if (member.value == value)
            return member.name;
    return std::to_string(value);
}

}
