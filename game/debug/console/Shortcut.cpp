/*
 * Parses a key combination once and then tests it against the input on each call.
 */
#include "game/debug/console/Shortcut.h"

#include <sstream>

namespace kivo {

Shortcut::Shortcut(std::string_view text) {
    std::string words;
    for (const char letter : text)
        words += letter == '+' ? ' ' : static_cast<char>(std::tolower(letter));
    std::istringstream list(words);
    for (std::string word; list >> word;) {
        if (word == "shift")
            withShift = true;
        else if (word.size() == 1)
            keys.push_back(static_cast<Key>(word[0]));
        else if (word[0] == 'f')
            keys.push_back(FunctionKey(std::stoi(word.substr(1))));
        else
            throw std::invalid_argument("there is no key " + word);
    }
}

bool Shortcut::WasPressed() const {
    // Shift must match exactly: G alone doesn't fire with Shift held.
    return withShift == Input::IsShiftDown() && std::ranges::all_of(keys, Input::IsKeyDown) &&
        std::ranges::any_of(keys, Input::WasKeyPressed);
}

}
