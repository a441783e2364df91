#pragma once
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/phone/Device.h"

namespace kivo {

// A message together with the place that writes it.
struct LogMessage {
    template <class T>
    requires std::is_convertible_v<const T&, std::string_view>
    LogMessage(const T& text, std::source_location where = std::source_location::current())
        : text(text)
        , where(where) {}
    std::string_view text;
    std::source_location where;
};

// The game's log: LogUtil::LogError("No room {0} for {1} coins", room, coins). Without arguments, braces stay as they
// are. Lines come out as "[File - Member:12] text".
class LogUtil {
public:
    enum class LogLevel { Info, Warning, Error };
    enum class LogFilter { None, DebugBuilds, NonDebugBuilds };

    struct LogEntry {
        std::string Message;
        LogUtil::LogLevel LogLevel = LogLevel::Info;
        DateTime LocalTime;
        LogUtil::LogFilter LogFilter = LogFilter::None;
        std::string CallerFilePath, CallerMemberName;
        int LineNumber = 0;
    };

    template <class... Args> static void Log(LogMessage message, const Args&... args) {
        Write(LogLevel::Info, LogFilter::None, message, {FormatValue(args)...});
    }
    template <class... Args> static void LogWarning(LogMessage message, const Args&... args) {
        Write(LogLevel::Warning, LogFilter::None, message, {FormatValue(args)...});
    }
    template <class... Args> static void LogError(LogMessage message, const Args&... args) {
        Write(LogLevel::Error, LogFilter::None, message, {FormatValue(args)...});
    }
    template <class... Args> static void Log_OnlyDebugBuilds(LogMessage message, const Args&... args) {
        Write(LogLevel::Info, LogFilter::DebugBuilds, message, {FormatValue(args)...});
    }
    template <class... Args> static void LogWarning_OnlyDebugBuilds(LogMessage message, const Args&... args) {
        Write(LogLevel::Warning, LogFilter::DebugBuilds, message, {FormatValue(args)...});
    }

    // The exception goes into the crash report as well.
    static void LogException(const std::exception& problem, LogMessage message);
    static void LogException(const std::exception& problem,
                             std::source_location where = std::source_location::current()) {
        LogException(problem, {"Exception occured", where});
    }
    static void LogExceptionAsError(const std::exception& problem, LogMessage message);

    static bool ForcePrintDebugLogs(); // debug lines in release builds too
    static void SetForcePrintDebugLogs(bool force);
    static bool DebugLogsEnabled() { return Device::Current().isDebugBuild || ForcePrintDebugLogs(); }

    // Developers may keep the newest 1,000 entries over several runs: they switch on the preference "LogUtil_Store".
    static void PrintAllLogsToConsole();
    static void ClearAll();

private:
    static void Write(LogLevel level, LogFilter filter, const LogMessage& message,
                      std::initializer_list<FormatValue> arguments);
    static void Print(const LogEntry& entry, bool withTime, std::string stack);
};

}
