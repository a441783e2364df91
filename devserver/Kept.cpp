/*
 * Joins texts into one string and splits it again by the length in front of each, so that a text
 * may hold any bytes.
 */
#include "devserver/World.h"

namespace kivo::devserver::kept {

using Length = std::uint32_t;

void Append(std::string& row, std::string_view text) {
    row += Pack(static_cast<Length>(text.size()));
    row += text;
}

// The views point into row, which must outlive them.
std::vector<std::string_view> Split(std::string_view row) {
    std::vector<std::string_view> texts;
    while (!row.empty()) {
        Length length = 0;
        // With fewer than four bytes left, length stays 0 and the test below throws.
        Unpack(row.substr(0, sizeof length), length);
        if (row.size() < sizeof length + length)
            throw std::runtime_error("a stored value is damaged");
        texts.push_back(row.substr(sizeof length, length));
        row.remove_prefix(sizeof length + length);
    }
    return texts;
}

// "coins, tickets" gives coins and tickets, in the order in which Kept() ties them.
std::vector<std::string_view> Names(std::string_view members) {
    std::vector<std::string_view> names;
    for (std::size_t begin = 0; (begin = members.find_first_not_of(", ", begin)) != members.npos;) {
        names.push_back(members.substr(begin, members.find_first_of(", ", begin) - begin));
        begin += names.back().size();
    }
    return names;
}

void LogUnreadable(std::string_view member, const std::exception& problem) {
    World::Log("The stored " + std::string(member) + " can't be read and begins anew: " + problem.what());
}

}
