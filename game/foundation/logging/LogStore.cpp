/*
 * Keeps log entries as one JSON list behind the wrapper that Stored creates on first use. Keep
 * does its work on the main thread: it reads the whole list, adds the entry, drops the oldest
 * above the limit and sets the list again. ToJson and FromJson have to agree on the field names.
 */
#include "game/foundation/logging/LogStore.h"
#include "engine/core/MainThread.h"
#include "game/foundation/storage/ExpiringValue.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

#include <atomic>
#include <deque>
#include <nlohmann/json.hpp>

namespace kivo {

namespace {

using Entry = LogUtil::LogEntry;
using List = std::deque<Entry>;

constexpr const char* allowStoringKey = "LogUtil_Store";
constexpr std::size_t mostEntries = 1000;

std::string ToJson(const List& entries) {
    auto list = nlohmann::ordered_json::array();
    for (const Entry& e : entries)
        list.push_back({{"Message", e.Message},
                        {"LogLevel", static_cast<int>(e.LogLevel)},
                        {"LocalTime", FormatValue(e.LocalTime).ToText("o", Culture::Invariant())},
                        {"LogFilter", static_cast<int>(e.LogFilter)},
                        {"CallerFilePath", e.CallerFilePath},
                        {"CallerMemberName", e.CallerMemberName},
                        {"LineNumber", e.LineNumber}});
    // What was logged may be no UTF-8.
    return nlohmann::ordered_json{{"List", std::move(list)}}.dump(-1, ' ', false,
                                                                  nlohmann::json::error_handler_t::replace);
}

DateTime ReadTime(const std::string& text) {
    int year, month, day, hour, minute, second, ticks = 0; // of which a second has ten million: seven digits
    // Six fields are the least; the fraction may be missing. "2024-05-01T12:30:15.1230000" gives
    // 1,230,000 ticks, or 0.123 seconds, and whatever follows the seventh digit is ignored.
    if (std::sscanf(text.c_str(), "%d-%d-%dT%d:%d:%d.%7d", &year, &month, &day, &hour, &minute, &second, &ticks) < 6)
        return {};
    return DateTime(year, month, day, hour, minute, second, DateKind::Local) + TimeSpan(ticks);
}

List FromJson(const std::string& text) {
    List entries;
    const auto json = nlohmann::json::parse(text);
    for (const auto& item : json.at("List")) {
        Entry e;
        e.Message = item.at("Message");
        // Keeps a stored number within the three levels, since LogUtil::Print uses the level as an
        // array index.
        e.LogLevel = static_cast<LogUtil::LogLevel>(std::clamp(item.at("LogLevel").get<int>(), 0, 2));
        e.LocalTime = ReadTime(item.at("LocalTime"));
        e.LogFilter = static_cast<LogUtil::LogFilter>(std::clamp(item.at("LogFilter").get<int>(), 0, 2));
        e.CallerFilePath = item.at("CallerFilePath");
        e.CallerMemberName = item.at("CallerMemberName");
        e.LineNumber = item.at("LineNumber");
        entries.push_back(std::move(e));
    }
    return entries;
}

GetSetWrapperWithPrefsAndTimeouting<List>& Stored() {
    static GetSetWrapperWithPrefsAndTimeouting<List> stored(TimeSpan::FromDays(30), "LogUtil", std::nullopt, ToJson,
                                                            FromJson);
    return stored;
}

std::atomic<bool> storing = false; // as last seen by the main thread
bool busy = false;                 // what storing itself logs isn't stored

}

void LogStore::Keep(const Entry& entry) {
    if (!MainThread::IsCurrent()) {
        // Other threads go by this flag and don't read the preference. It is false until an entry
        // kept on the main thread has found the preference on; before that, their entries are
        // dropped.
        if (storing)
            MainThread::Post([entry] { Keep(entry); });
        return;
    }
    // Only the main thread gets here, so a plain bool will do. An entry logged by the work below
    // returns here instead of recursing.
    if (busy)
        return;
    busy = true;
    Guard("storing the log", [&] {
        storing = KivoPlayerPrefs::GetBool(allowStoringKey);
        if (!storing)
            return;
        List entries = Stored().Get();
        entries.push_back(entry);
        while (entries.size() > mostEntries)
            entries.pop_front();
        Stored().Set(entries);
    });
    // Left set, it would shut out all later entries.
    busy = false;
}

std::vector<Entry> LogStore::Entries() {
    const auto entries = Stored().Get();
    return {entries.begin(), entries.end()};
}
void LogStore::Clear() {
    Stored().Set({});
}

}
