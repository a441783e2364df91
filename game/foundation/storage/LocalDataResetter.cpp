/*
 * Wipes what the game keeps on the device and then asks the program to quit. WARNING_ResetAndQuit
 * logs the outside owners out at once and leaves the rest to Wipe after a short delay; Wipe clears
 * the single stores first and the data folder last.
 */
#include "game/foundation/storage/LocalDataResetter.h"
#include "engine/core/World.h"
#include "engine/storage/DataFolder.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"

#include <cstdlib>

namespace kivo {

namespace fs = std::filesystem;

void LocalDataResetter::Inject(Container& c) {
    c(settingsService, localStatsService, outside);
}

void EmptyDataFolder(const std::string& folder) {
    // Resolved first, so that a path with dots or a link leading to the root or the home folder is
    // recognised below.
    const fs::path path = fs::weakly_canonical(folder);
    const char* home = std::getenv("HOME");
    if (folder.empty() || path == path.root_path() || (home && path == fs::weakly_canonical(home)))
        throw std::invalid_argument("\"" + folder + "\" is no folder to empty");
    // The folder itself stays. A link in it is removed, but not what it points to.
    for (const fs::directory_entry& entry : fs::directory_iterator(path))
        fs::remove_all(entry.path());
}

void LocalDataResetter::WARNING_ResetAndQuit() {
    for (OutsideData* owner : outside)
        Guard("logging out", [&] { owner->LogOut(); });
    // The callback holds this, so the resetter must still exist when it runs.
    Run::AfterRealtime(1, [this] { Wipe(); }); // real time: the game may stand still
}

// Whatever fails, the rest is wiped and the program ends: nobody may play on with half of the data.
void LocalDataResetter::Wipe() {
    Guard("resetting the settings", [&] { settingsService->ResetDataCAUTION(); });
    Guard("resetting the statistics", [&] { localStatsService->ResetDataCAUTION(); });
    Guard("deleting the preferences", [&] {
        KivoPlayerPrefs::DeleteAll();
        KivoPlayerPrefs::Save();
    });
    for (OutsideData* owner : outside)
        Guard("erasing outside data", [&] { owner->Erase(); });
    Log::Warning("ALL DATA RESET");
    const std::string folder = DataFolder::Persistent().string();
    try {
        // Comes after the steps above, so that files they write into this folder, such as saved
        // preferences, go too.
        EmptyDataFolder(folder);
        LogUtil::Log("persistentDataPath contents deleted successfully: " + folder);
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
    World::Current().RequestQuit();
}

}
