/*
 * Holds the texts in memory and keeps them sealed on disk in the "cloud" records. Start fills the
 * map, Get reads only from it, and what Set changes reaches the disk with the next Synchronize.
 */
#include "engine/phone/CloudStore.h"
#include "engine/core/MainThread.h"
#include "engine/phone/ProtectedKeys.h"
#include "engine/phone/Records.h"

namespace kivo {

void CloudStore::Start() {
    // A value that can't be unsealed becomes an empty text, which Get answers for a missing key
    // too.
    for (const Record& stored : LoadRecords("cloud"))
        for (const auto& [key, value] : stored)
            values[key] = ProtectedKeys::Unseal(value).value_or("");
}

std::string CloudStore::Get(const std::string& key) const {
    const auto found = values.find(key);
    return found == values.end() ? std::string() : found->second;
}

void CloudStore::Synchronize() {
    Record stored; // log-in tokens lie here
    for (const auto& [key, value] : values)
        stored[key] = ProtectedKeys::Seal(value);
    SaveRecords("cloud", {stored});
}

void CloudStore::ChangeFromOutside(const std::string& key, const std::string& value, Change why) {
    Set(key, value);
    Synchronize();
    MainThread::Post(Callback<>(this, [this, key, why] { OnChanged.RaiseGuarded("cloud change", key, why); }));
}

}
