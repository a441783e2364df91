/*
 * Reads the device's counters from their preference, counts this start and writes the whole record
 * back after each change.
 */
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/StoredRecord.h"

namespace kivo {

static constexpr const char* prefsKey = "LocalStats";
static constexpr int currentVersion = 4;

LocalStatsService::LocalStatsService() {
    LoadRecord(prefsKey, stats);
    // Save stamps the current version, so an old record is emptied here only once.
    if (stats.Version == 1) // counted something else under the same names
        stats = {};
    ++stats.AppStartCount;
    Save();
}
void LocalStatsService::ResetDataCAUTION() {
    stats = {};
    Save();
}
void LocalStatsService::Save() {
    stats.Version = currentVersion;
    SaveRecord(prefsKey, stats);
}

}
