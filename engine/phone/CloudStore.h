#pragma once
#include "engine/core/Callback.h"

#include <map>
#include <string>

namespace kivo {

// Texts that follow the player from device to device. Only iPhones have it.
class CloudStore : public Mortal {
public:
    enum class Change { Server, InitialSync, QuotaViolation, Account };

    void Start();
    std::string Get(const std::string& key) const; // empty when there is none
    void Set(const std::string& key, const std::string& value) { values[key] = value; }
    void Synchronize();
    Event<const std::string&, Change> OnChanged; // by another device

    // Steering: another device of the player wrote this.
    void ChangeFromOutside(const std::string& key, const std::string& value, Change why = Change::Server);

private:
    std::map<std::string, std::string> values;
};

}
