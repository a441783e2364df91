/*
 * Turns a text into one JSON preference, stamped with the game's clock and an optional uniqueness
 * text, and reads it back. Write returns the record it has just stored, so a caller can go on with
 * it without another read. Reading doesn't check age; IsValid has to be asked at each use, because
 * a record grows old while it is held.
 */
#include "game/foundation/storage/ExpiringValue.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"

#include <nlohmann/json.hpp>

namespace kivo {

std::optional<SavedValue> SavedValue::Read(const std::string& prefsKey) {
    const std::string text = KivoPlayerPrefs::GetString(prefsKey);
    if (text.empty())
        return std::nullopt;
    // An absent or empty preference is no error, but from here on broken JSON or a missing member
    // throws.
    const auto json = nlohmann::json::parse(text);
    SavedValue saved;
    saved.Data = json.at("Data");
    saved.CreateTime = DateTime(json.at("CreateTimeTicks"), DateKind::Utc);
    if (const auto& uniqueness = json.at("UniquenessString"); !uniqueness.is_null())
        saved.UniquenessString = uniqueness;
    return saved;
}

SavedValue SavedValue::Write(const std::string& prefsKey, std::string data, std::optional<std::string> uniqueness) {
    SavedValue saved{std::move(data), TimeGetter::UtcNow(), std::move(uniqueness)};
    nlohmann::ordered_json json{{"Data", saved.Data}, {"CreateTimeTicks", saved.CreateTime.Ticks()}};
    // Written even when there is none, since Read accepts a null here but throws where the member
    // is missing.
    json["UniquenessString"] = nullptr;
    if (saved.UniquenessString)
        json["UniquenessString"] = *saved.UniquenessString;
    KivoPlayerPrefs::SetString(prefsKey, json.dump());
    return saved;
}

bool SavedValue::IsValid(TimeSpan timeout, const std::optional<std::string>& uniqueness) const {
    // Two absent uniqueness texts count as equal, and an age of exactly the timeout still passes.
    return UniquenessString == uniqueness && TimeGetter::UtcNow() - CreateTime <= timeout;
}

void SavedValue::LogProblem(const std::exception& problem) {
    LogUtil::LogException(problem);
}

}
