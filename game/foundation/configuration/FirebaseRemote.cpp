/*
 * Answers typed questions for remote values, and keeps the last known answers in the player prefs
 * for the next start. Every getter ends in Lookup, which tries an override first, then the stored
 * copy while nothing has been activated, and afterwards the service itself. UpdateFromFirebase
 * marks the switch from stored to live values and brings the stored copies of keys already asked
 * for up to date. The state is shared by the whole program, so the order of calls matters: the
 * same question can be answered differently before and after that update.
 */
#include "game/foundation/configuration/FirebaseRemote.h"
#include "engine/core/Format.h"
#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

#include <set>

namespace kivo {

namespace {

using Overrides = FirebaseRemoteConfigOverrideWithPermanenceSupport;

struct State {
    // The first set is what the service offers, the second what this run has asked for;
    // UpdateFromFirebase compares them.
    std::set<std::string> firebaseKeys, queriedKeys;
    bool fetchedDataReady = false;
} state;

// What the service itself says; its own defaults don't count.
std::optional<std::string> RemoteText(const std::string& key) {
    const RemoteConfiguration::Value value = Phone::Current().remoteConfiguration.Get(key);
    return value.source == RemoteConfiguration::Source::Remote ? std::optional(value.text) : std::nullopt;
}

std::optional<std::string> Lookup(const std::string& key, const std::optional<std::string>& defaultText) {
    // Noted before any return, so that a key answered by an override or from the prefs is still
    // refreshed by the next update.
    state.queriedKeys.insert(key);
    if (auto value = Overrides::GetValue(key))
        return value;
    const std::string cacheKey = FirebaseRemote::PlayerPrefsKey(key);
    if (!state.fetchedDataReady) {
        // A value stored by an earlier run beats the caller's default.
        const auto cached = KivoPlayerPrefs::TryGetString(cacheKey);
        return cached ? cached : defaultText;
    }
    // The service no longer has this key. Its stored copy goes as well, or the next start would
    // bring the old value back.
    if (!state.firebaseKeys.contains(key)) {
        KivoPlayerPrefs::DeleteKey(cacheKey);
        return defaultText;
    }
    auto answer = RemoteText(key);
    if (!answer)
        answer = defaultText;
    // The default is stored too if the key exists without a remote value. Without a default there
    // is nothing to store.
    if (answer)
        KivoPlayerPrefs::SetString(cacheKey, *answer);
    return answer;
}

template <class T> T Number(const std::string& key, T defaultValue) {
    // The default makes the trip through text like any remote value, in the invariant culture so
    // that the phone's language can't change its decimal sign.
    std::string text = FirebaseRemote::StringValue(key, FormatValue(defaultValue).ToText("", Culture::Invariant()));
    if constexpr (std::is_floating_point_v<T>)
        std::erase(text, ',');
    if (const auto number = ParseNumber<T>(text))
        return *number;
    // Text that can't be read is reported, and the caller gets the default.
    Log::Exception(std::invalid_argument("\"" + text + "\" is no such number"), "remote value " + key);
    return defaultValue;
}

}

std::string FirebaseRemote::StringValue(const std::string& key, const std::string& defaultValue) {
    return Lookup(key, defaultValue).value_or(defaultValue);
}

bool FirebaseRemote::Bool(const std::string& key, bool defaultValue) {
    // Trimmed and in lower case, so " Yes " is true. Any other text, an empty one included, is
    // false and doesn't fall back to the default.
    const std::string text = Culture::Invariant().ToLower(Trimmed(StringValue(key, defaultValue ? "1" : "0")));
    return text == "true" || text == "1" || text == "yes";
}
int FirebaseRemote::Int(const std::string& key, int defaultValue) {
    return Number(key, defaultValue);
}
std::int64_t FirebaseRemote::Long(const std::string& key, std::int64_t defaultValue) {
    return Number(key, defaultValue);
}
float FirebaseRemote::Float(const std::string& key, float defaultValue) {
    return Number(key, defaultValue);
}
double FirebaseRemote::Double(const std::string& key, double defaultValue) {
    return Number(key, defaultValue);
}

std::vector<int> FirebaseRemote::ListInt(const std::string& key, const std::vector<int>& defaultValue,
                                         std::optional<std::size_t> requiredLength) {
    // Stays empty for an empty default list, which keeps "no default" apart from an empty text.
    // The list 3, 5, 8 becomes "3|5|8".
    std::optional<std::string> defaultText;
    for (const int number : defaultValue)
        defaultText = (defaultText ? *defaultText + "|" : "") + std::to_string(number);
    const auto text = Lookup(key, defaultText);
    if (!text)
        return defaultValue;
    std::vector<int> list;
    // In "4|10/6" the pieces start at 0, 2 and 5 and give 4, 10 and 6; the start then moves to 7,
    // past the size of 6, and the loop ends. The <= lets a separator at the end yield one last,
    // empty piece.
    for (std::size_t start = 0; start <= text->size();) {
        const std::size_t end = std::min(text->find_first_of("|,/", start), text->size());
        const auto number = ParseNumber<int>(std::string_view(*text).substr(start, end - start));
        // One bad piece rejects the whole list, since a shortened one would shift the meaning of
        // its positions.
        if (!number) {
            Log::Exception(std::invalid_argument("\"" + *text + "\" is no list of numbers"), "remote value " + key);
            return defaultValue;
        }
        list.push_back(*number);
        start = end + 1;
    }
    if (requiredLength && list.size() != *requiredLength) {
        Log::Info("Not correct length: " + key + " = " + *text);
        return defaultValue;
    }
    return list;
}

void FirebaseRemote::UpdateFromFirebase() {
    const std::vector<std::string> keys = Phone::Current().remoteConfiguration.Keys();
    // From here on Lookup trusts the service's keys and no longer starts from the stored copies.
    state.fetchedDataReady = true;
    state.firebaseKeys = {keys.begin(), keys.end()};
    if (Device::Current().isDebugBuild) {
        std::string all;
        for (const std::string& key : keys)
            all += (all.empty() ? "" : ", ") + key;
        Log::Info("Firebase Keys " + all);
    }
    // Covers only keys asked for so far; Lookup treats the others when their turn comes. A key
    // that exists without a remote value keeps its stored copy.
    for (const std::string& key : state.queriedKeys)
        if (!state.firebaseKeys.contains(key))
            KivoPlayerPrefs::DeleteKey(PlayerPrefsKey(key));
        else if (const auto text = RemoteText(key))
            KivoPlayerPrefs::SetString(PlayerPrefsKey(key), *text);
}

void FirebaseRemote::Forget() {
    // Empties the memory only. Stored copies and overrides stay, and lookups read the prefs again
    // until the next update.
    state = {};
}

void FirebaseRemoteConfigOverrideStorage::SetOverride(const std::string& key, std::optional<std::string> value) {
    // No value means removal; an empty text is a value and is kept.
    if (value)
        values[key] = std::move(*value);
    else
        values.erase(key);
}

Overrides::Found Overrides::HasOverrideForKey(const std::string& key) {
    const bool permanent = KivoPlayerPrefs::HasKey(GetPrefsKey(key));
    // The second field tells whether the override is in the prefs, also when one in memory exists
    // beside it.
    return {permanent || FirebaseRemoteConfigOverrideStorage::CurrentOverrides().contains(key), permanent};
}

std::optional<std::string> Overrides::GetValue(const std::string& key) {
    // The permanent override wins over one in memory, so the latter shows only after
    // ClearPermanentOverride.
    if (auto permanent = KivoPlayerPrefs::TryGetString(GetPrefsKey(key)))
        return permanent;
    const auto& inMemory = FirebaseRemoteConfigOverrideStorage::CurrentOverrides();
    const auto found = inMemory.find(key);
    return found == inMemory.end() ? std::nullopt : std::optional(found->second);
}

void Overrides::SetPermanentOverride(const std::string& key, const std::string& value) {
    KivoPlayerPrefs::SetString(GetPrefsKey(key), value);
}
void Overrides::ClearPermanentOverride(const std::string& key) {
    KivoPlayerPrefs::DeleteKey(GetPrefsKey(key));
}

}
