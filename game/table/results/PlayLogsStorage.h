#pragma once
#include "protocol/records/shared/User.h"

namespace kivo {

// The last people whom this device has met at a table. The part "RecentOpponents" lists them. Their records are kept as
// JSON with the fields' names.
class PlayLogsStorage {
public:
    static constexpr char PLAY_LOGS_KEY[] = "PLAY_LOGS_KEY";
    static constexpr std::size_t LOGS_CAPACITY = 10;

    struct StoreModel {
        Shared<DataMainServer::UserRep> userRep;
        std::int64_t timeStamp = 0; // local ticks
    };

    void StorePlayLog(const Shared<DataMainServer::UserRep>& userRep); // who is there already keeps the place
    std::vector<StoreModel> GetPlayLogs() const;                       // the oldest first
};

}
