/*
 * Serves settings from two layers: the active values, fetched and remembered from run to run, and
 * the defaults beneath them. FetchAndActivate replaces the active layer as a whole in a posted
 * step, and Get and Keys let it hide defaults of the same name.
 */
#include "engine/phone/RemoteConfiguration.h"
#include "engine/core/MainThread.h"

namespace kivo {

RemoteConfiguration::RemoteConfiguration() {
    for (Record& stored : LoadRecords("remote_active"))
        active = std::move(stored);
}

void RemoteConfiguration::CheckAvailable(Callback<bool> onDone) {
    MainThread::Post(Callback<>(this, [this, onDone] { onDone(isAvailable); }));
}

void RemoteConfiguration::FetchAndActivate(Callback<bool> onDone) {
    MainThread::Post(Callback<>(this, [this, onDone] {
        if (canFetch) {
            const std::vector<Record> published = LoadRecords("remote_configuration");
            // Only the first record counts. With nothing published the active layer becomes empty,
            // and the defaults show through again.
            Record fetched = published.empty() ? Record() : published.front();
            // The exchange puts the new values in place and returns the old ones for the
            // comparison, so the file is written only when something changed.
            if (std::exchange(active, fetched) != fetched)
                SaveRecords("remote_active", {active});
        }
        onDone(canFetch);
    }));
}

std::vector<std::string> RemoteConfiguration::Keys() const {
    std::vector<std::string> keys;
    // A key in both layers is listed once, from the active one.
    for (const Record* record : {&active, &defaults})
        for (const auto& [key, value] : *record)
            if (record == &active || !active.contains(key))
                keys.push_back(key);
    return keys;
}

RemoteConfiguration::Value RemoteConfiguration::Get(const std::string& key) const {
    if (const auto found = active.find(key); found != active.end())
        return {found->second, Source::Remote};
    if (const auto found = defaults.find(key); found != defaults.end())
        return {found->second, Source::Default};
    // A key that neither layer knows gives a default-made Value rather than an error.
    return {};
}

}
