/*
 * Keeps a short list of players in the player prefs as a JSON array. StorePlayLog reads the list
 * through GetPlayLogs, appends the newcomer and writes it all back. On the way out wire::ToJson
 * gives a form keyed by field id, which ByNames rekeys by name; on the way in ByIds reverses that
 * for wire::FromJson. Entries still in the older form are read as they are and take the named form
 * with the next write.
 */
#include "game/table/results/PlayLogsStorage.h"
#include "engine/core/DateTime.h"
#include "engine/core/Utf.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "protocol/wire/Json.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

using Json = nlohmann::ordered_json;
using DataMainServer::UserRep;
using wire::Kind;

// The values of these records, as Thrift's JSON calls them.
const char* ThriftName(Kind kind) {
    switch (kind) {
    case Kind::Bool:
        return "tf";
    case Kind::Byte:
        return "i8";
    case Kind::I32:
        return "i32";
    case Kind::I64:
        return "i64";
    case Kind::Record:
        return "rec";
    default:
        return "str";
    }
}

const wire::RecordInfo& Inner(const wire::FieldInfo& field) {
    // Valid only for a field of Kind::Record; both callers test that first.
    return *static_cast<const wire::RecordInfo*>(field.type.type);
}

// {"2":{"str":"Anna"}} becomes {"UserId":null,"Name":"Anna", … "__isset":{"UserId":false,"Name":true, …}}.
Json ByNames(const Json& byIds, const wire::RecordInfo& record) {
    Json members = Json::object(), isset = Json::object();
    for (const wire::FieldInfo& field : record.fields) {
        const auto found = byIds.find(std::to_string(field.id));
        const bool isSet = found != byIds.end();
        const Kind kind = field.type.kind;
        const Json value = isSet ? found->begin().value() : Json();
        // An unset field still gets a member: false for a bool, null for a text or record, 0 for
        // the rest. Only __isset tells such a 0 from a real one.
        members[field.name] = kind == Kind::Bool                  ? Json(value == 1)
            : kind == Kind::Record && isSet                       ? ByNames(value, Inner(field))
            : kind == Kind::Record || kind == Kind::Text || isSet ? value
                                                                  : Json(0);
        isset[field.name] = isSet;
    }
    members["__isset"] = isset;
    return members;
}

Json ByIds(const Json& byNames, const wire::RecordInfo& record) {
    Json fields = Json::object();
    for (const wire::FieldInfo& field : record.fields) {
        const auto found = byNames.find(field.name);
        // Only fields marked as set go back, so the fillers from ByNames vanish. Nested records
        // need an __isset of their own, or at() throws as soon as one of their fields holds a
        // value.
        if (found == byNames.end() || found->is_null() || !byNames.at("__isset").value(field.name, false))
            continue;
        const Kind kind = field.type.kind;
        fields[std::to_string(field.id)][ThriftName(kind)] = kind == Kind::Bool ? Json(found->get<bool>() ? 1 : 0)
            : kind == Kind::Record                                              ? ByIds(*found, Inner(field))
                                                                                : *found;
    }
    return fields;
}

}

std::vector<PlayLogsStorage::StoreModel> PlayLogsStorage::GetPlayLogs() const {
    std::vector<StoreModel> logs;
    try {
        for (const Json& entry : Json::parse(KivoPlayerPrefs::GetString(PLAY_LOGS_KEY, "[]"))) {
            logs.push_back({Shared<UserRep>::New(), entry.at("timeStamp").get<std::int64_t>()});
            const Json& user = entry.at("userRep");
            const bool isOld = !user.contains("__isset"); // earlier versions wrote Thrift's JSON
            wire::FromJson((isOld ? user : ByIds(user, UserRep::Schema)).dump(), *logs.back().userRep);
        }
    } catch (const std::exception&) {
        // One unreadable entry empties the whole result. The entry is appended before its user is
        // read, so the list may end in a half-filled one at this point.
        return {};
    }
    return logs;
}

void PlayLogsStorage::StorePlayLog(const Shared<UserRep>& userRep) {
    std::vector<StoreModel> logs = GetPlayLogs();
    // For a known person nothing is written, so the time stamp stays that of the first meeting on
    // the list.
    if (std::ranges::any_of(logs, [&](const StoreModel& log) { return log.userRep->UserId == userRep->UserId; }))
        return;
    logs.push_back({userRep, DateTime::Now().Ticks()});
    Json list = Json::array();
    // Keeps the last ten: with 11 logs i starts at 1 and the oldest drops out. With 3 logs the min
    // makes the start 0, where a plain subtraction would wrap around.
    for (std::size_t i = logs.size() - std::min(logs.size(), LOGS_CAPACITY); i < logs.size(); ++i) {
        const std::string user = ToValidUtf8(wire::ToJson(*logs[i].userRep)); // one broken name would cost them all
        list.push_back({{"userRep", ByNames(Json::parse(user), UserRep::Schema)}, {"timeStamp", logs[i].timeStamp}});
    }
    KivoPlayerPrefs::SetString(PLAY_LOGS_KEY, list.dump());
}

}
