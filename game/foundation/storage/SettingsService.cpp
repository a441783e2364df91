#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/storage/StoredRecord.h"

namespace kivo {

static constexpr const char* prefsKey = "Settings";

SettingsService::SettingsService() {
    LoadRecord(prefsKey, settings);
}
void SettingsService::ResetDataCAUTION() {
    settings = {};
    Save();
}
void SettingsService::Save() const {
    SaveRecord(prefsKey, settings);
}

}
