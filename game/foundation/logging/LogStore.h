#pragma once
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

// The log entries of earlier runs, for developers who switched it on.
class LogStore {
public:
    static void Keep(const LogUtil::LogEntry& entry);
    static std::vector<LogUtil::LogEntry> Entries(); // oldest first
    static void Clear();
};

}
