#pragma once
#include <filesystem>
#include <string>

namespace kivo {

// The running program as a word of a shell command: its folder may have quotes and spaces in its name. Read once, since
// a program that is built again meanwhile has another name for its old self.
inline const std::string& ThisProgram() {
    static const std::string word = [] {
        std::string quoted = "'";
        for (const char letter : std::filesystem::read_symlink("/proc/self/exe").string())
            quoted += letter == '\'' ? std::string("'\\''") : std::string(1, letter);
        return quoted + "'";
    }();
    return word;
}

}
