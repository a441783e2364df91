#pragma once
#include "engine/core/Enum.h"
#include "engine/phone/EventSink.h"
#include "game/services/analytics/AnalyticsEvents.h"

namespace kivo {

// A named value of an event. Numbers stay numbers; members of enumerations and truths become their names.
struct AnalyticsParameter {
    template <class T>
    AnalyticsParameter(std::string name, const T& given)
        : name(std::move(name))
        , value(ValueOf(given)) {}

    std::string name;
    EventValue value;

private:
    template <class T> static EventValue ValueOf(const T& given) {
        if constexpr (std::is_same_v<T, EventValue>)
            return given;
        else if constexpr (std::is_same_v<T, bool>)
            return std::string(given ? "True" : "False");
        else if constexpr (std::is_integral_v<T>)
            return static_cast<std::int64_t>(given);
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<double>(given);
        else if constexpr (NamedEnum<T>)
            return EnumName(given);
        else if constexpr (std::is_convertible_v<const T&, std::string_view>)
            return std::string(std::string_view(given));
        else // a field of a record
            return ValueOf(static_cast<typename T::Value>(given));
    }
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

// An outside service that counts events, or what stands for one.
class IAnalyticsAdapter {
public:
    virtual ~IAnalyticsAdapter() = default;
    virtual void Event(const std::string& name, const EventParameters& parameters) = 0;
    virtual void ConversionEvent(const std::string& name, const EventParameters& parameters) {
        Event(name, parameters);
    }
};

// What players do, counted. Never fails and never waits:
//
//   Analytics::Event(AnalyticsEvents::QuestClaim, {{"Coins", quest.Coins}, {"Type", quest.QuestType}});
class Analytics {
public:
    static void Init() { Instance(); }
    static Analytics& Instance(); // its services are chosen once, by the server's kind

    static void Event(const std::string& name, const AnalyticsParameters& parameters = {});
    static void ConversionEventOneTime(const std::string& name, const AnalyticsParameters& parameters = {});
    static void ConversionEventRepeat(const std::string& name, const AnalyticsParameters& parameters = {});
    static void FBEvent(const std::string& name,
                        const AnalyticsParameters& parameters = {}); // to the social network only
    static void SetUserId(const std::string& userId);
    static void SetUserProperty(const std::string& name, const std::string& value);

    Analytics();

private:
    std::vector<std::unique_ptr<IAnalyticsAdapter>> adapters;
};

}
