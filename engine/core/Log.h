#pragma once
#include <exception>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>

namespace kivo {

enum class LogType { Error, Assert, Warning, Info, Exception };

struct LogLine {
    LogType type;
    std::string text;
    std::string stack; // where the line was written, one "function (file:line)" a line
};

// The program's log. Lines may come from any thread; subscribers are called on the thread that writes.
class Log {
public:
    static void Info(std::string_view text, std::source_location where = std::source_location::current());
    static void Warning(std::string_view text, std::source_location where = std::source_location::current());
    static void Error(std::string_view text, std::source_location where = std::source_location::current());
    static void Exception(const std::exception& problem, std::string_view during = {},
                          std::source_location where = std::source_location::current());
    static void Write(LogLine line);

    // Answers a token; the subscription ends with it.
    static std::shared_ptr<void> Subscribe(std::function<void(const LogLine&)> listener);

    // Decides what becomes of a line before it is printed; without one it goes to the standard error stream.
    // Answering false swallows the line: subscribers don't hear of it either.
    static void SetFilter(std::function<bool(LogLine&)> filter);

    // How many errors and exceptions were written so far; tests compare it.
    static int Problems();

    static const char* TypeName(LogType type);

    // Lines may colour their parts as texts do: <color=#RRGGBB>…</color>. This takes the marks out.
    static std::string WithoutColors(std::string_view text);
};

// Who made a call, as log lines name it: "Start" of "void kivo::Menu::Start(int)".
std::string MemberName(const std::source_location& where);

// Runs one callback so that whatever it throws ends only itself. Answers whether it came through.
template <class Action>
bool Guard(std::string_view during, Action&& action, std::source_location where = std::source_location::current()) {
    try {
        action();
        return true;
    } catch (const std::exception& problem) {
        Log::Exception(problem, during, where);
    } catch (...) {
        Log::Error(std::string(during).append(": an unknown exception"), where);
    }
    return false;
}

}
