/*
 * Holds what is known of the player's tournament and arena, and saves it for each account as JSON
 * in the player preferences. RestorableData does the storing for both, while the record type
 * supplies the key prefix and the conversion to and from JSON. Saving, restoring and removing
 * happen only on request and use the local user's id, so that must be set first.
 */
#include "game/services/rooms/CompetitionData.h"

#include "engine/core/Container.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/StoredRecords.h"
#include "game/services/account/UserRepStorage.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

using StoredJson = nlohmann::ordered_json;

// A null record is left out of the JSON altogether. TakeRecord then doesn't touch the field, which
// stays as it was in the new object.
template <class T> void PutRecord(StoredJson& json, const char* name, const Shared<T>& record) {
    if (record)
        json[name] = RecordAsJson(record);
}

template <class T> void TakeRecord(const StoredJson& json, const char* name, Shared<T>& record) {
    const auto found = json.find(name);
    if (found != json.end() && !found->is_null())
        record = RecordFromJson<T>(*found);
}

}

// Both are replaced together, so passing null for one clears its old value instead of keeping it
// beside newer data.
void TournamentData::SetEnteredTournamentData(Shared<GetTournamentInfoRes> info, Shared<GetSelfRankDataRes> rankData) {
    EnteredTournamentInfo = std::move(info);
    SelfRankData = std::move(rankData);
}

void TournamentData::SetLastMatchResult(bool won, int weekId) {
    // LastMatchWon alone can't tell a lost match from no match at all.
    HasLastMatchResult = true;
    LastMatchWon = won;
    LastMatchWeekId = weekId;
}

std::string TournamentData::ToJson() const {
    StoredJson json = {{"HasLastMatchResult", HasLastMatchResult},
                       {"LastMatchWon", LastMatchWon},
                       {"LastMatchWeekId", LastMatchWeekId}};
    PutRecord(json, "EnteredTournamentInfoJson", EnteredTournamentInfo);
    PutRecord(json, "SelfRankDataJson", SelfRankData);
    return json.dump();
}

TournamentData TournamentData::FromJson(const std::string& text) {
    // Text that isn't JSON throws, and so does a field of the wrong type; RestoreData catches
    // both. A field that is merely missing takes the default given below.
    const StoredJson json = StoredJson::parse(text);
    TournamentData data;
    data.HasLastMatchResult = json.value("HasLastMatchResult", false);
    data.LastMatchWon = json.value("LastMatchWon", false);
    data.LastMatchWeekId = json.value("LastMatchWeekId", 0);
    TakeRecord(json, "EnteredTournamentInfoJson", data.EnteredTournamentInfo);
    TakeRecord(json, "SelfRankDataJson", data.SelfRankData);
    return data;
}

// The parameter's type is qualified because the member RoomInfoArena hides the type of the same
// name inside this class.
void ArenaData::SetArenaData(Shared<GetSelfArenaDataRes> arenaData, Shared<kivo::RoomInfoArena> room) {
    SelfArenaData = std::move(arenaData);
    RoomInfoArena = std::move(room);
}

void ArenaData::SetLastMatchResult(bool won, int groupId) {
    HasLastMatchResult = true;
    LastMatchWon = won;
    LastMatchGroupId = groupId;
}

std::string ArenaData::ToJson() const {
    StoredJson json = {{"HasLastMatchResult", HasLastMatchResult},
                       {"LastMatchWon", LastMatchWon},
                       {"LastMatchGroupId", LastMatchGroupId}};
    PutRecord(json, "SelfArenaDataJson", SelfArenaData);
    PutRecord(json, "RoomInfoArenaJson", RoomInfoArena);
    return json.dump();
}

ArenaData ArenaData::FromJson(const std::string& text) {
    const StoredJson json = StoredJson::parse(text);
    ArenaData data;
    data.HasLastMatchResult = json.value("HasLastMatchResult", false);
    data.LastMatchWon = json.value("LastMatchWon", false);
    data.LastMatchGroupId = json.value("LastMatchGroupId", 0);
    TakeRecord(json, "SelfArenaDataJson", data.SelfArenaData);
    TakeRecord(json, "RoomInfoArenaJson", data.RoomInfoArena);
    return data;
}

template <class Record> void RestorableData<Record>::Inject(Container& c) {
    c(localUser);
}

template <class Record> std::string RestorableData<Record>::Key() const {
    // The user id keeps accounts on one device apart: each finds only its own entry.
    return Record::keyPrefix + localUser->UserId();
}

template <class Record> void RestorableData<Record>::OnLoggedIn(const std::string& userId) {
    // exchange stores the new owner and returns the old one, so logging in as A again keeps Data,
    // while B after A clears it. Only the memory is cleared; the entry stored for A remains.
    if (std::exchange(owner, userId) != userId)
        Data = {};
}

template <class Record> void RestorableData<Record>::SaveRestorationData() {
    KivoPlayerPrefs::SetString(Key(), Data.ToJson());
    KivoPlayerPrefs::Save();
}

template <class Record> void RestorableData<Record>::RestoreData() {
    try {
        // Record::FromJson builds a separate object, so Data is assigned only once the whole text
        // has been read.
        Data = Record::FromJson(KivoPlayerPrefs::GetString(Key()));
    } catch (const std::exception& problem) {
        Log::Warning(std::string(Record::keyPrefix) + " can't be read, and is dropped: " + problem.what());
        Data = {};
        // Deletes the bad entry, so the next attempt doesn't fail on it again and
        // HasRestorationData no longer reports it.
        RemoveRestorationData();
    }
}

template <class Record> void RestorableData<Record>::RemoveRestorationData() {
    KivoPlayerPrefs::DeleteKey(Key());
    KivoPlayerPrefs::Save();
}

template <class Record> bool RestorableData<Record>::HasRestorationData() const {
    return KivoPlayerPrefs::HasKey(Key());
}

// The member bodies are in this file alone, so a record type used elsewhere must be instantiated
// here, or linking fails.
template class RestorableData<TournamentData>;
template class RestorableData<ArenaData>;

}
