/*
 * Turns variables and functions into console options whose values travel as text. Each builder
 * method wraps its target in a getter and a setter and appends the option under the current
 * category. Options made from a reference keep that reference, so the variable must outlive them.
 * ContainerDebugOptions ties such a set to its container: it is listed and handed to the enabler
 * on Initialize and taken back on Dispose.
 */
#include "game/debug/console/DebugOptions.h"

#include "game/debug/console/DebugConsoleEnabler.h"

#include <charconv>

namespace kivo {

DebugOptions& DebugOptions::Category(std::string name) {
    // Holds for all options added after it, until the next call.
    category = std::move(name);
    return *this;
}

DebugOptions& DebugOptions::Add(DebugOption option) {
    options.push_back(std::move(option));
    return *this;
}

DebugOptions& DebugOptions::Action(std::string name, std::function<void()> action, std::string shortcut) {
    return Add({DebugOption::Kind::Action,
                category,
                std::move(name),
                {},
                [action](const std::string&) { action(); },
                {},
                std::move(shortcut)});
}

DebugOptions& DebugOptions::Value(std::string name, std::function<std::string()> get) {
    return Add({DebugOption::Kind::Value, category, std::move(name), std::move(get)});
}

DebugOptions& DebugOptions::Switch(std::string name, bool& value) {
    return Switch(
        std::move(name), [&value] { return value; }, [&value](bool on) { value = on; });
}

DebugOptions& DebugOptions::Switch(std::string name, std::function<bool()> get, std::function<void(bool)> set) {
    // Without a setter the switch becomes a plain value that can be read but not clicked.
    if (!set)
        return Value(std::move(name), [get] { return get() ? "On" : "Off"; });
    return Add({DebugOption::Kind::Switch,
                category,
                std::move(name),
                [get] { return get() ? "On" : "Off"; },
                [set](const std::string& text) { set(text == "On"); },
                {"Off", "On"}});
}

DebugOptions& DebugOptions::Number(std::string name, int& value, int least, int most) {
    return Add({DebugOption::Kind::Number, category, std::move(name), [&value] { return std::to_string(value); },
                [&value, least, most](const std::string& text) {
                    // Text that doesn't start with a number, or one too large for an int, leaves
                    // the value as it was; "12ab" gives 12. The clamp follows in any case: with
                    // limits 0 and 100, "250" becomes 100.
                    std::from_chars(text.data(), text.data() + text.size(), value);
                    value = std::clamp(value, least, most);
                }});
}

DebugOptions& DebugOptions::Text(std::string name, std::string& value, std::function<void()> changed) {
    return Add({.kind = DebugOption::Kind::Text,
                .category = category,
                .name = std::move(name),
                .get = [&value] { return value; },
                .set =
                    [&value, changed](const std::string& text) {
                        // Stores the new text and compares it with the old one, so changed runs
                        // for real changes only. The end of editing, which sends the last text
                        // once more, doesn't trigger it again.
                        if (std::exchange(value, text) != text && changed)
                            changed();
                    },
                .withEveryLetter = static_cast<bool>(changed)});
}

DebugOptions& DebugOptions::Choice(std::string name, const EnumTable& members, std::function<int()> get,
                                   std::function<void(int)> set) {
    std::vector<std::string> names;
    for (const EnumTable::Member& member : members.Members())
        names.push_back(member.name);
    // The table is held by reference and must outlive the option. The console sends back one of
    // these names, so Find has a match; value() relies on that.
    return Add({DebugOption::Kind::Choice, category, std::move(name), [&members, get] { return members.NameOf(get()); },
                [&members, set](const std::string& text) { set(members.Find(text).value()); }, std::move(names)});
}

void ContainerDebugOptions::Inject(Container& c) {
    container = &c;
    c(enabler);
}

void ContainerDebugOptions::Initialize() {
    // Must come before the hand-over, as the console takes the addresses of the options that are
    // listed by then.
    List();
    enabler->AddOptionsObject(this);
}

void ContainerDebugOptions::Dispose() {
    enabler->RemoveOptionsObject(this);
}

void ContainerDebugOptions::Hide() const {
    enabler->HidePanel();
}

}
