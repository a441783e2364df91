/*
 * Holds the switches as one stored record, read at construction, where absent ones keep their
 * defaults, and written whole at each save.
 */
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/storage/StoredRecord.h"

namespace kivo {

static constexpr const char* settingsKey = "Settings";

SettingsService::SettingsService() {
    LoadRecord(settingsKey, settings);
}
void SettingsService::ResetDataCAUTION() {
    settings = {};
    Save();
}
void SettingsService::Save() const {
    SaveRecord(settingsKey, settings);
}

}
