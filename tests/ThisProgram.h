#pragma once
#include <filesystem>
#include <string>

namespace kivo {

// The running program as a word of a shell command: its folder may have quotes and spaces in its name.
inline std::string ThisProgram() {
    std::string word = "'";
    for (const char letter : std::filesystem::read_symlink("/proc/self/exe").string())
        word += letter == '\'' ? std::string("'\\''") : std::string(1, letter);
    return word + "'";
}

}
