#pragma once
#include "engine/core/Callback.h"
#include "engine/phone/Records.h"

#include <cstdint>
#include <deque>
#include <variant>

namespace kivo {

using EventValue = std::variant<std::int64_t, double, std::string>;
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

// An outside service that counts what players do. Here every event becomes a line of "phone/events.log".
class EventSink : public Mortal {
public:
    explicit EventSink(std::string name)
        : name(std::move(name)) {}

    void Send(const std::string& event, const EventParameters& parameters = {});
    void SetUser(const std::string& id) { Write("user " + id); }
    void SetProperty(const std::string& property, const std::string& value) { Write(property + " = " + value); }

    const std::deque<std::string>& Recent() const { return recent; } // the newest hundred, oldest first

private:
    void Write(std::string line);
    std::string name;
    std::deque<std::string> recent;
};

// The service that finds out through which advert a player came.
class Attribution : public EventSink {
public:
    Attribution()
        : EventSink("attribution") {}

    void Start(const std::string& developerKey, const std::string& applicationId);
    Callback<const std::string&> OnConversionData, OnConversionFailed; // JSON texts; Values takes them apart
    Callback<const std::string&> OnAppOpened, OnAppOpenFailed;
    static Record Values(const std::string& data) { return FromJson(data); }

    // Steering: the program was opened through an attribution link with these values.
    void OpenThroughLink(const Record& values);
};

}
