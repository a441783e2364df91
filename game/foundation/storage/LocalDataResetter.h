#pragma once
#include "engine/core/Container.h"

namespace kivo {

class SettingsService;
class LocalStatsService;

// Keeps something of the player's outside the program's own folder: a log-in elsewhere, a copy in the cloud. Bind it
// under this interface and the reset reaches it.
class OutsideData {
public:
    virtual ~OutsideData() = default;
    virtual void LogOut() {} // at once
    virtual void Erase() {}  // together with the rest
};

// Makes the next start that of a fresh installation.
class LocalDataResetter {
public:
    void Inject(Container& c);
    void WARNING_ResetAndQuit(); // answers at once; a second later everything is gone and the program ends

private:
    void Wipe();

    SettingsService* settingsService = nullptr;
    LocalStatsService* localStatsService = nullptr;
    std::vector<OutsideData*> outside;
};

// Empties a folder of the program's own; refuses any other. Links are removed, never followed.
void EmptyDataFolder(const std::string& folder);

}
