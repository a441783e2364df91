#pragma once
#include <source_location>
#include <string>
#include <string_view>

namespace kivo {

class Build {
public:
    // Whether this is a developers' build: more is logged, and test servers may be used. Only release builds are not.
    static bool IsDebug();
    static void SetDebug(bool debug); // to see what players will see
};

// Who made a call, as log lines name it.
std::string MemberName(const std::source_location& where); // "Start" of "void kivo::Menu::Start(int)"
std::string_view FileName(const std::source_location& where); // without folders and extension

}
