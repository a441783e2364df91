#include "game/table/results/PlayLogsStorage.h"
#include "engine/core/DateTime.h"
#include "engine/core/Utf.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "protocol/wire/Json.h"

#include <nlohmann/json.hpp>

namespace kivo {

std::vector<PlayLogsStorage::StoreModel> PlayLogsStorage::GetPlayLogs() const {
    std::vector<StoreModel> logs;
    try {
        for (const auto& entry : nlohmann::json::parse(KivoPlayerPrefs::GetString(PLAY_LOGS_KEY, "[]"))) {
            logs.push_back({Shared<DataMainServer::UserRep>::New(), entry.at("timeStamp").get<std::int64_t>()});
            wire::FromJson(entry.at("userRep").dump(), *logs.back().userRep);
        }
    } catch (const std::exception&) {
        return {};
    }
    return logs;
}

void PlayLogsStorage::StorePlayLog(const Shared<DataMainServer::UserRep>& userRep) {
    std::vector<StoreModel> logs = GetPlayLogs();
    if (std::ranges::any_of(logs, [&](const StoreModel& log) { return log.userRep->UserId == userRep->UserId; }))
        return;
    logs.push_back({userRep, DateTime::Now().Ticks()});
    std::string text;
    for (std::size_t i = logs.size() - std::min(logs.size(), LOGS_CAPACITY); i < logs.size(); ++i)
        text += (text.empty() ? "" : ",") + ("{\"userRep\":" + wire::ToJson(*logs[i].userRep)) +
            ",\"timeStamp\":" + std::to_string(logs[i].timeStamp) + "}";
    KivoPlayerPrefs::SetString(PLAY_LOGS_KEY, ToValidUtf8("[" + text + "]")); // one broken name would cost them all
}

}
