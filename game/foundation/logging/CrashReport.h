#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace kivo {

// What a crash report will carry of the program's last minutes. From any thread.
class CrashReport {
public:
    static void Log(std::string_view text);
    static void SetSink(std::function<void(const std::string&)> sink); // the reporting service, once it runs
};

}
