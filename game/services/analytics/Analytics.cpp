/*
 * Spreads each named event over a list of adapters that is chosen once, when the Analytics part of
 * the world is built. The static calls turn the typed parameters into plain key and value pairs
 * and hand these to every adapter, each under its own Guard. Ordinary events and conversion events
 * take separate paths, because an adapter may treat the two differently. FBEvent, SetUserId and
 * SetUserProperty pass the adapters by and go straight to one service. What needs a service that
 * starts late is wrapped in a callback and handed to that service's initializer.
 */
#include "game/services/analytics/Analytics.h"

#include "engine/core/Utf.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/social/FacebookInitialization.h"

#include <fstream>

namespace kivo {

namespace {

// Without an initializer the action is dropped, not kept for later.
void WhenRemoteServicesRun(Callback<> action) {
    if (auto* services = FirebaseInitializer::Instance())
        services->RunAfterInitialized(std::move(action));
}

// The callback captures copies of the name and the parameters, since it may run after the caller
// has returned. Without a network object the event is dropped.
void SendToSocialNetwork(std::string name, EventParameters parameters) {
    if (auto* network = FacebookInitialization::Instance())
        network->RunAfterInitialized([=] { Phone::Current().socialNetwork.events.Send(name, parameters); });
}

// As the outside services accept names.
std::string FixEventName(std::string_view name) {
    // Cuts to 40 UTF-16 units. The replacement swaps one character for one, so the length holds:
    // "level-up" becomes "level_up".
    std::string fixed(Utf16Prefix(name, 40));
    std::ranges::replace(fixed, '-', '_');
    return fixed;
}

// Coins 5 and Type Daily give "Coins=5 - Type=Daily - ", with the separator after the last pair
// too. No parameters give an empty text.
std::string ParameterText(const EventParameters& parameters) {
    std::string text;
    for (const auto& [key, value] : parameters)
        text += Format("{0}={1} - ", key, std::visit([](const auto& v) { return FormatValue(v); }, value));
    return text;
}

// Keeps the order and any repeated names.
EventParameters Plain(const AnalyticsParameters& parameters) {
    EventParameters plain;
    for (const AnalyticsParameter& parameter : parameters)
        plain.emplace_back(parameter.name, parameter.value);
    return plain;
}

// Has no ConversionEvent of its own, so the base class sends conversions through Event as well.
// Only the event's name is fixed here; the parameter keys go out as given.
struct AnalyticsAdapter_Firebase : IAnalyticsAdapter {
    void Event(const std::string& name, const EventParameters& parameters) override {
        WhenRemoteServicesRun([=] { Phone::Current().analytics.Send(FixEventName(name), parameters); });
    }
};

// Ordinary events stop here; this adapter passes on conversions only.
struct AnalyticsAdapter_Facebook : IAnalyticsAdapter {
    void Event(const std::string&, const EventParameters&) override {}
    void ConversionEvent(const std::string& name, const EventParameters& parameters) override {
        EventParameters fixed;
        for (const auto& [key, value] : parameters) {
            const std::string fixedKey = FixEventName(key);
            // Two keys can become equal once fixed: "a-b" and "a_b" both end as "a_b". The earlier
            // entry is removed, so the last value wins and each key appears once.
            std::erase_if(fixed, [&](const auto& earlier) { return earlier.first == fixedKey; });
            fixed.emplace_back(fixedKey, value);
        }
        SendToSocialNetwork(FixEventName(name), std::move(fixed));
    }
};

// Sends at once and leaves the name as it is, with no initializer to wait for.
struct AnalyticsAdapter_Engine : IAnalyticsAdapter {
    void Event(const std::string& name, const EventParameters& parameters) override {
        Phone::Current().engineAnalytics.Send(name, parameters);
    }
};

struct AnalyticsAdapter_ConsoleLog : IAnalyticsAdapter {
    void Event(const std::string& name, const EventParameters& parameters) override {
        Write("Analytics Event: {0} -- {1}", name, parameters);
    }
    void ConversionEvent(const std::string& name, const EventParameters& parameters) override {
        Write("Analytics Event (Conversion): {0} -- {1}", name, parameters);
    }
    static void Write(const char* line, const std::string& name, const EventParameters& parameters) {
        Log::Info(Format(line, name, parameters.empty() ? "No Parameters" : ParameterText(parameters)));
    }
};

struct AnalyticsAdapter_Editor : IAnalyticsAdapter {
    void Event(const std::string& name, const EventParameters& parameters) override {
        // Opens and closes the file for each event, so every line is written out when the call
        // ends. Binary mode keeps the "\r\n" exactly as written on every platform.
        std::ofstream("analytics_log.txt", std::ios::app | std::ios::binary)
            << Format(parameters.empty() ? "{0} -- {1}\r\n" : "{0} -- {1} -- {2}\r\n", DateTime::Now(), name,
                      ParameterText(parameters));
    }
};

}

Analytics::Analytics() {
    // The server's kind is asked first, so an editor on the staging server writes to the log and
    // not to the file. In both cases no outside service gets an adapter.
    if (MainServerConnection::TargetServerKind() == ServerKind::STAGING)
        adapters.push_back(std::make_unique<AnalyticsAdapter_ConsoleLog>());
    else if (Device::Current().isEditor)
        adapters.push_back(std::make_unique<AnalyticsAdapter_Editor>());
    else {
        adapters.push_back(std::make_unique<AnalyticsAdapter_Firebase>());
        adapters.push_back(std::make_unique<AnalyticsAdapter_Facebook>());
        adapters.push_back(std::make_unique<AnalyticsAdapter_Engine>());
    }
}

Analytics& Analytics::Instance() {
    return World::Current().Part<Analytics>();
}

void Analytics::Event(const std::string& name, const AnalyticsParameters& parameters) {
    const EventParameters plain = Plain(parameters);
    for (const auto& adapter : Instance().adapters)
        Guard("an analytics event", [&] { adapter->Event(name, plain); });
}

void Analytics::ConversionEventOneTime(const std::string& name, const AnalyticsParameters& parameters) {
    const std::string key = "ONE_TIME_" + name;
    if (KivoPlayerPrefs::GetBool(key))
        return;
    // The mark is set before the event goes out, so a sending that fails is not repeated by the
    // next call.
    KivoPlayerPrefs::SetBool(key, true);
    ConversionEventRepeat(name, parameters);
}

void Analytics::ConversionEventRepeat(const std::string& name, const AnalyticsParameters& parameters) {
    const EventParameters plain = Plain(parameters);
    for (const auto& adapter : Instance().adapters)
        Guard("a conversion event", [&] { adapter->ConversionEvent(name, plain); });
}

// Reaches the social network whatever adapters were chosen, on staging too, and sends the name
// unfixed. Only the editor is held back.
void Analytics::FBEvent(const std::string& name, const AnalyticsParameters& parameters) {
    if (!Device::Current().isEditor)
        SendToSocialNetwork(name, Plain(parameters));
}

void Analytics::SetUserId(const std::string& userId) {
    WhenRemoteServicesRun([=] { Phone::Current().analytics.SetUser(userId); });
}

void Analytics::SetUserProperty(const std::string& name, const std::string& value) {
    WhenRemoteServicesRun([=] { Phone::Current().analytics.SetProperty(name, value); });
}

}
