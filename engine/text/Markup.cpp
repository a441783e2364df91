/*
 * Reads style tags one at a time and keeps a stack of the open ones. Take cuts a tag into name and
 * value; Open applies it to a copy of the current run, which is pushed only if the tag is good,
 * while a closing tag pops back to the run before. Tags must therefore close in the reverse order
 * of their opening.
 */
#include "engine/text/Markup.h"
#include "engine/core/Number.h"

#include <stdexcept>

namespace kivo {

bool Markup::Open(Tag tag, std::string_view value, TextRun& run) {
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    switch (tag) {
    case Tag::Bold:
        run.bold = true;
        return value.empty();
    case Tag::Italic:
        run.italic = true;
        return value.empty();
    case Tag::Size:
        run.size = ParseNumber<float>(value).value_or(0);
        return run.size > 0 && run.size <= 1000;
    case Tag::Color:
        try {
            run.color = Color::FromHex(value);
            run.colored = true;
            return true;
        } catch (const std::exception&) {
            return false;
        }
    case Tag::None:
        break;
    }
    return false;
}

bool Markup::Take(std::string_view text, std::size_t& at) {
    constexpr std::size_t longest = 40;
    // Only 40 bytes are searched, so a lone bracket costs little. A length of at least 2 leaves
    // something inside for front().
    const std::size_t length = text.substr(at, longest).find('>');
    if (length == text.npos || length < 2)
        return false;
    std::string_view inside = text.substr(at + 1, length - 1);
    const bool closing = inside.front() == '/';
    inside.remove_prefix(closing);
    const std::size_t equals = inside.find('=');
    const std::string_view name = inside.substr(0, equals);
    const std::string_view value = equals == inside.npos ? std::string_view() : inside.substr(equals + 1);
    const Tag tag = name == "b" ? Tag::Bold
        : name == "i"           ? Tag::Italic
        : name == "color"       ? Tag::Color
        : name == "size"        ? Tag::Size
                                : Tag::None;
    if (closing) {
        // An unknown name gives None, which is never pushed, so it can't close anything either.
        if (states.empty() || states.back().tag != tag || equals != inside.npos)
            return false;
        states.pop_back();
    } else {
        TextRun run = Current();
        if (!Open(tag, value, run))
            return false;
        states.push_back({tag, run});
    }
    at += length + 1;
    return true;
}

}
