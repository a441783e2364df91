#pragma once
#include "engine/core/Callback.h"
#include "engine/phone/Records.h"

namespace kivo {

// Settings that the publisher can change without a new version. Here they stand in "phone/remote_configuration.json",
// one object of names and values. What was activated answers in the next run too, until the next fetch.
class RemoteConfiguration : public Mortal {
public:
    enum class Source { None, Default, Remote };
    struct Value {
        std::string text;
        Source source = Source::None;
    };

    RemoteConfiguration();
    void CheckAvailable(Callback<bool> onDone);
    void FetchAndActivate(Callback<bool> onDone);
    void SetDefaults(Record values) { defaults = std::move(values); }
    std::vector<std::string> Keys() const; // active ones
    Value Get(const std::string& key) const;

    // Steering.
    bool isAvailable = true, canFetch = true;

private:
    Record active, defaults;
};

}
