/*
 * Turns the command line into a map from names to texts once, in the constructor; the getters then
 * look names up and fall back to the caller's value where a name wasn't given. Numbers are parsed
 * only when asked for, so a malformed one throws at that moment and not at the start.
 */
#include "engine/app/Arguments.h"
#include "engine/core/Number.h"

namespace kivo {

// These never take the next word for their value.
static bool IsSwitch(std::string_view name) {
    return name == "offscreen" || name == "debug" || name == "editor" || name == "check-content" || name == "help";
}

Arguments::Arguments(int argc, const char* const* argv) {
    for (int i = 1; i < argc; ++i) {
        const std::string_view word = argv[i];
        if (!word.starts_with("--") || word.size() == 2)
            throw UsageError("what is \"" + std::string(word) + "\" for? Arguments are written --name value");
        // Without "=", find answers npos; less 2 that is still far beyond the end, and substr cuts
        // it to the rest of the word.
        const std::string_view name = word.substr(2, word.find('=') - 2);
        std::string_view value;
        if (const auto equals = word.find('='); equals != std::string_view::npos)
            value = word.substr(equals + 1);
        else if (!IsSwitch(name) && i + 1 < argc && !std::string_view(argv[i + 1]).starts_with("--"))
            value = argv[++i];
        // A name given twice keeps its last value.
        values.insert_or_assign(std::string(name), std::string(value));
    }
}

std::string Arguments::Get(std::string_view name, std::string_view otherwise) const {
    const auto found = values.find(name);
    return found == values.end() ? std::string(otherwise) : found->second;
}

double Arguments::Number(std::string_view name, double otherwise) const {
    const auto found = values.find(name);
    if (found == values.end())
        return otherwise;
    const std::optional<double> number = ParseNumber<double>(found->second);
    if (!number)
        throw UsageError("--" + std::string(name) + " wants a number, not \"" + found->second + "\"");
    return *number;
}

}
