#pragma once
#include "protocol/records/local/LocalStats.h"

namespace kivo {

using LocalStats_ns::LocalStats;
using LocalStats_ns::NetworkGameLog;

// Counters and one-time marks of this device. Its making counts a start of the program.
class LocalStatsService {
public:
    LocalStatsService();

    const LocalStats& Stats() const { return stats; }
    int AppStartCount() const { return stats.AppStartCount; }
    template <class Change> void Modify(Change change) { // saved at once
        change(stats);
        Save();
    }
    void ResetDataCAUTION();

private:
    void Save();
    LocalStats stats;
};

}
