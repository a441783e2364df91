/*
 * Turns a message and its source location into a log line and an entry. Write drops debug messages
 * while they aren't enabled, formats the text, prints it and then hands the entry to LogStore.
 * LogException also feeds the crash report and the engine's exception log, while
 * PrintAllLogsToConsole prints the stored entries again.
 */
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/logging/CrashReport.h"
#include "game/foundation/logging/LogStore.h"
#include "game/foundation/logging/TextColorUtils.h"

#include <atomic>

namespace kivo {

static std::atomic<bool> forceDebugLogs = false;

bool LogUtil::ForcePrintDebugLogs() {
    return forceDebugLogs;
}
void LogUtil::SetForcePrintDebugLogs(bool force) {
    forceDebugLogs = force;
}

// Where a line comes from shows in its colour.
static const char* HeadColor(std::string_view path, std::string_view message) {
    const auto in = [](std::string_view text, std::string_view part) {
        return text.find(part) != std::string_view::npos;
    };
    // Asked first, because such a path also contains "game/".
    if (in(path, "game/net/rpc"))
        return in(message, "CALL") || in(message, "ONEWAY") ? "#a02065" : in(message, "RESP") ? "#a03090" : "#289933";
    return in(path, "game/") ? "#287233" : in(path, "engine/") ? "#289933" : "#000000";
}

static std::string FileOf(std::string_view path) {
    // Without a separator npos + 1 wraps to 0 and nothing is removed; "game/net/Room.cpp" becomes
    // "Room".
    path.remove_prefix(path.find_last_of("/\\") + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

void LogUtil::Print(const LogEntry& entry, bool withTime, std::string stack) {
    std::string head = FileOf(entry.CallerFilePath) + " - " + entry.CallerMemberName;
    std::string message = entry.Message;
    if (Device::Current().isDebugBuild) {
        // HeadColor has to see the message before ColorLog puts tags into it.
        head = Format("<color={0}>{1}</color>", HeadColor(entry.CallerFilePath, message), head);
        message = TextColorUtils::ColorLog(message);
    }
    std::string line = Format("[{0}:{1}", head, entry.LineNumber);
    // The time is the entry's own, the frame that of the printing.
    if (withTime)
        line += Format(", {0}, frame{1}", entry.LocalTime, Time::Frame());
    // In the order of LogLevel, whose value is the index.
    static constexpr LogType types[] = {LogType::Info, LogType::Warning, LogType::Error};
    kivo::Log::Write({types[static_cast<int>(entry.LogLevel)], line + "] " + message, std::move(stack)});
}

void LogUtil::Write(LogLevel level, LogFilter filter, const LogMessage& message,
                    std::initializer_list<FormatValue> arguments) {
    // Comes before the formatting, so a debug line that is switched off costs little.
    if (filter == LogFilter::DebugBuilds && !DebugLogsEnabled())
        return;
    LogEntry entry;
    entry.Message =
        arguments.size() ? FormatList(Culture::Current(), message.text, arguments) : std::string(message.text);
    entry.LogLevel = level;
    entry.LocalTime = DateTime::Now();
    entry.LogFilter = filter;
    entry.CallerFilePath = message.where.file_name();
    entry.CallerMemberName = MemberName(message.where);
    entry.LineNumber = static_cast<int>(message.where.line());
    Print(entry, false,
          std::string(message.where.function_name()) + " (" + entry.CallerFilePath + ":" +
              std::to_string(entry.LineNumber) + ")");
    LogStore::Keep(entry);
}

void LogUtil::LogException(const std::exception& problem, LogMessage message) {
    // The joined string lives until Write returns, as long as the view in LogMessage is needed.
    // The empty argument list keeps braces in the exception's text from being read as
    // placeholders.
    Write(LogLevel::Error, LogFilter::None,
          {std::string(message.text) + " - EXCEPTION: " + problem.what(), message.where}, {});
    CrashReport::Log("LogUtil.LogException message: " + std::string(message.text));
    kivo::Log::Exception(problem, {}, message.where);
}

void LogUtil::LogExceptionAsError(const std::exception& problem, LogMessage message) {
    Write(LogLevel::Error, LogFilter::None,
          {std::string(problem.what()) + " - " + std::string(message.text), message.where}, {});
}

void LogUtil::PrintAllLogsToConsole() {
    // Print and not Write, which would store the entries a second time.
    for (const LogEntry& entry : LogStore::Entries())
        Print(entry, true, {});
}
void LogUtil::ClearAll() {
    LogStore::Clear();
}

}
