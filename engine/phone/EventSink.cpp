/*
 * Turns events into lines of text, writes them to a log and keeps the latest in memory. Send,
 * SetUser and SetProperty all end in Write. Attribution adds answers that are posted to the main
 * thread as JSON.
 */
#include "engine/phone/EventSink.h"
#include "engine/core/MainThread.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/LogFile.h"

namespace kivo {

void EventSink::Send(const std::string& event, const EventParameters& parameters) {
    std::string line = event;
    for (const auto& [key, value] : parameters) {
        // The address tells the first parameter from the rest: "win" with level 3 and mode "hard"
        // becomes "win level=3, mode=hard".
        line += (&value == &parameters.front().second ? " " : ", ") + key + "=";
        if (const std::string* text = std::get_if<std::string>(&value))
            line += *text;
        else if (const std::int64_t* number = std::get_if<std::int64_t>(&value))
            line += std::to_string(*number);
        else
            line += std::to_string(std::get<double>(value));
    }
    Write(std::move(line));
}

void EventSink::Write(std::string line) {
    // All sinks share this one file, so each line there begins with the sink's name; the recent
    // lines go without it.
    static LogFile file(DataFolder::Persistent() / "phone" / "events.log");
    file.Write(name + ": " + line);
    recent.push_back(std::move(line));
    if (recent.size() > 100)
        recent.pop_front();
}

void Attribution::Start(const std::string&, const std::string& applicationId) {
    Send("start", {{"application", applicationId}});
    MainThread::Post(Callback<>(this, [this] {
        OnConversionData.Run("conversion data", ToJson({{"af_status", "Organic"}}));
    }));
}

void Attribution::OpenThroughLink(const Record& values) {
    // The JSON is made before posting, because the caller's record may be gone when the callback
    // runs.
    MainThread::Post(Callback<>(this, [this, data = ToJson(values)] { OnAppOpened.Run("attribution link", data); }));
}

}
