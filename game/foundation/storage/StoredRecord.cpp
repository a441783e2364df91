/*
 * Carries records to and from the preferences as JSON; a text that can't be parsed is logged and
 * the caller goes on with what was read.
 */
#include "game/foundation/storage/StoredRecord.h"
#include "engine/core/Log.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "protocol/wire/Json.h"

namespace kivo {

void LoadRecord(std::string_view key, wire::Record& record) {
    const auto text = KivoPlayerPrefs::TryGetString(key);
    if (!text)
        return;
    try {
        wire::FromJson(*text, record);
    } catch (const std::exception& problem) {
        Log::Exception(problem, "the stored " + std::string(key) + " are damaged; what can't be read starts anew");
        // The next SaveRecord overwrites the key itself, so the damaged text survives only in this
        // copy.
        KivoPlayerPrefs::SetString(std::string(key) + "_damaged", *text);
    }
}

void SaveRecord(std::string_view key, const wire::Record& record) {
    KivoPlayerPrefs::SetString(key, wire::ToJson(record));
    KivoPlayerPrefs::Save();
}

}
