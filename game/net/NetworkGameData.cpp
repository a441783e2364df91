/*
 * Turns the record of the running game into JSON text and back, and keeps that text on the device
 * so that a restarted program can return to its table. SaveRestorationData writes what ToJson
 * makes of Data; RestoreData passes the stored text to FromJson and puts the result into Data.
 * Optional parts that are empty are left out of the text and stay empty on reading. Helpers report
 * a malformed record by throwing, and RestoreData turns that into a deleted record and false.
 */
#include "game/net/NetworkGameData.h"

#include "engine/core/Container.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/StoredRecords.h"

#include <nlohmann/json.hpp>

namespace kivo {

using Json = nlohmann::ordered_json;

namespace {

const Json& Checked(const Json& json) {
    // Text that couldn't be parsed ends here as well, since the discarded value that the parser
    // returns is no object.
    if (!json.is_object())
        throw std::runtime_error("a part of the running game's record is no object");
    return json;
}

// What is missing, or null, leaves the value as it is.
template <class T> void Read(const Json& object, const char* name, T& value) {
    // A value of the wrong kind, such as text where a number belongs, makes get throw, and the
    // whole record is given up.
    if (const auto found = object.find(name); found != object.end() && !found->is_null())
        value = found->get<T>();
}
void Read(const Json& object, const char* name, std::optional<std::string>& value) {
    // Goes through a plain string, so that a missing or null entry leaves the optional empty
    // instead of holding an empty text.
    if (std::string text; object.contains(name) && !object[name].is_null()) {
        Read(object, name, text);
        value = text;
    }
}

Json Written(const MatchData& match) {
    // The match type is stored as its number, so changing the order of the enum's values changes
    // what stored records mean.
    Json json = {
        {"RoomId", match.RoomId}, {"MatchType", static_cast<int>(match.MatchType)}, {"BetCoins", match.BetCoins}};
    if (match.OverrideBoardId)
        json["OverrideBoardId"] = *match.OverrideBoardId;
    json["FromInvite"] = match.FromInvite;
    if (match.CustomMatchName)
        json["CustomMatchName"] = *match.CustomMatchName;
    return json;
}

MatchData ReadMatch(const Json& json) {
    Checked(json);
    MatchData match;
    int type = 0;
    Read(json, "RoomId", match.RoomId);
    Read(json, "MatchType", type);
    Read(json, "BetCoins", match.BetCoins);
    Read(json, "OverrideBoardId", match.OverrideBoardId);
    Read(json, "FromInvite", match.FromInvite);
    Read(json, "CustomMatchName", match.CustomMatchName);
    match.MatchType = static_cast<MatchType>(type);
    return match;
}

}

void NetworkGameData::SetGameJoinData(Shared<JoinData> data) {
    joinData = std::move(data);
    // Only real join data ends the watching; setting null leaves the spectate data alone.
    if (joinData)
        GameSpectateData = nullptr;
}

std::map<std::int32_t, Shared<NetworkGameData::UserRep>>& NetworkGameData::SeatUserReps() {
    // The first call creates the map, even if the caller only looks. From then on ToJson writes a
    // seat object, though it may be empty.
    return seatUserReps ? *seatUserReps : seatUserReps.emplace();
}

Shared<NetworkGameData::UserRep> NetworkGameData::OpponentUserRep() const {
    // Searches without creating the map, and treats a missing map like a missing seat.
    if (seatUserReps)
        if (const auto found = seatUserReps->find(OpponentUserSeatId); found != seatUserReps->end())
            return found->second;
    throw std::out_of_range("nobody is known at the opponent's seat");
}

std::string NetworkGameData::ToJson() const {
    Json json = Json::object();
    if (MatchData)
        json["MatchData"] = Written(*MatchData);
    json["OpponentUserSeatId"] = OpponentUserSeatId;
    if (joinData)
        json["GameJoinDataJson"] = RecordAsJson(joinData);
    if (GameSpectateData)
        json["GameSpectateDataJson"] = RecordAsJson(GameSpectateData);
    if (EndToldOf)
        json["EndToldOf"] = *EndToldOf;
    if (seatUserReps) {
        // The reference points into json, whose ordered form keeps its entries in a vector. Adding
        // another key to json while seats is in use could move them and leave it dangling.
        Json& seats = json["SeatUserRepsJson"] = Json::object();
        for (const auto& [seat, rep] : *seatUserReps)
            seats[std::to_string(seat)] = RecordAsJson(rep);
    }
    // Compact, on one line. Bytes that are no valid UTF-8, in a name for instance, are replaced;
    // by default dump would throw and nothing would be saved.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

NetworkGameData NetworkGameData::FromJson(const std::string& text) {
    const Json json =
        Json::parse(text, nullptr, false); // its exceptions would tell a part of the text, tokens included
    Checked(json);
    NetworkGameData data;
    // Gives null for a missing part. The test is needed because operator[] on a const object must
    // not be asked for a key that isn't there.
    const auto part = [&](const char* name) { return json.contains(name) ? json[name] : Json(); };
    if (const Json match = part("MatchData"); !match.is_null())
        data.MatchData = ReadMatch(match);
    Read(json, "OpponentUserSeatId", data.OpponentUserSeatId);
    Read(json, "EndToldOf", data.EndToldOf);
    data.joinData = RecordFromJson<JoinData>(part("GameJoinDataJson"));
    data.GameSpectateData = RecordFromJson<SpectateData>(part("GameSpectateDataJson"));
    if (const Json seats = part("SeatUserRepsJson"); !seats.is_null())
        for (const auto& [seat, rep] : Checked(seats).items())
            data.SeatUserReps()[std::stoi(seat)] = RecordFromJson<UserRep>(rep);
    return data;
}

void NetworkGameDataProvider::Inject(Container& c) {
    c(localUser);
}

std::string NetworkGameDataProvider::NetworkGameDataKey() const {
    // One key for each user, so that players who share a device don't come back into each other's
    // games.
    return "NETWORK_GAME_DATA_KEY_" + localUser->UserId();
}

void NetworkGameDataProvider::SaveRestorationData() {
    KivoPlayerPrefs::SetString(NetworkGameDataKey(), Data.ToJson());
    KivoPlayerPrefs::Save();
}

bool NetworkGameDataProvider::RestoreData() {
    const std::string key = NetworkGameDataKey();
    // A missing record is the caller's mistake and throws, unlike an unreadable one, which gives
    // false. Ask HasRestorationData first.
    if (!KivoPlayerPrefs::HasKey(key))
        throw std::out_of_range("no running game is stored");
    try {
        // Data is assigned only after the whole text has been read, so a failure leaves it as it
        // was.
        Data = NetworkGameData::FromJson(KivoPlayerPrefs::GetString(key));
        return true;
    } catch (const std::exception& problem) {
        Log::Warning(std::string("The running game's record can't be read, and is dropped: ") + problem.what());
        RemoveRestorationData();
        return false;
    }
}

void NetworkGameDataProvider::RemoveRestorationData() {
    KivoPlayerPrefs::DeleteKey(NetworkGameDataKey());
    KivoPlayerPrefs::Save();
}

bool NetworkGameDataProvider::HasRestorationData() const {
    return KivoPlayerPrefs::HasKey(NetworkGameDataKey());
}

}
