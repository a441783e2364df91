#pragma once
#include "engine/core/Callback.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace kivo {

// Tunable numbers and switches, read where they are used with the default written there:
//   FirebaseRemote::Int(FirebaseRemoteKeys::ShowOffersLevel, 4)
// The answer is a tester's override, else what the service says, else (before it spoke) what it said in an earlier run,
// else the default. What can't be read as the wanted type is logged and gives the default.
class FirebaseRemote {
public:
    static std::string StringValue(const std::string& key, const std::string& defaultValue);
    static std::string String(const std::string& key, const std::string& defaultValue) {
        return StringValue(key, defaultValue);
    }
    static bool Bool(const std::string& key, bool defaultValue); // "true", "1" and "yes" are true, all else false
    static int Int(const std::string& key, int defaultValue);
    static std::int64_t Long(const std::string& key, std::int64_t defaultValue);
    static float Float(const std::string& key, float defaultValue); // "0.5"; commas only group digits
    static double Double(const std::string& key, double defaultValue);
    // "1|2,3/4". With a required length, lists of another one give the default.
    static std::vector<int> ListInt(const std::string& key, const std::vector<int>& defaultValue = {},
                                    std::optional<std::size_t> requiredLength = {});

    static std::string PlayerPrefsKey(const std::string& key) { return "fbRemote_" + key; }
    static void UpdateFromFirebase(); // the service has other values now
    static void Forget();             // as after the program's start
};

// Testers' values: in memory, or for good in the preferences, which go first.
class FirebaseRemoteConfigOverrideStorage {
public:
    static void SetOverride(const std::string& key, std::optional<std::string> value); // none removes it
    static void ClearOverride(const std::string& key) { SetOverride(key, std::nullopt); }
    static void ClearAllOverrides() { values.clear(); }
    static const std::map<std::string, std::string>& CurrentOverrides() { return values; }

private:
    static inline std::map<std::string, std::string> values;
};

class FirebaseRemoteConfigOverrideWithPermanenceSupport {
public:
    struct Found {
        bool exists, isPermanent;
    };
    static Found HasOverrideForKey(const std::string& key);
    static std::optional<std::string> GetValue(const std::string& key);
    static void SetMemoryOverride(const std::string& key, const std::string& value) {
        FirebaseRemoteConfigOverrideStorage::SetOverride(key, value);
    }
    static void ClearMemoryOverride(const std::string& key) { FirebaseRemoteConfigOverrideStorage::ClearOverride(key); }
    static void SetPermanentOverride(const std::string& key, const std::string& value);
    static void ClearPermanentOverride(const std::string& key);
    static std::string GetPrefsKey(const std::string& key) { return "FirebaseOverride_" + key; }
};

}
