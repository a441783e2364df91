#pragma once
#include "engine/core/Callback.h"
#include "game/foundation/storage/ExpiringValue.h"

namespace kivo {

// What it costs to fill an empty slot at once: more each time, until a whole day has passed without one.
class QuestRefillCost {
public:
    static constexpr int MinCost = 20, MaxCost = 100, CostIncrement = 20;

    QuestRefillCost();
    int GetCostForUsageNow();
    void StoreUsage(int cost);
    Event<> OnCostChanged;

    bool IsRefilling = false; // one is asked for, and its price isn't paid yet

private:
    struct Data {
        DateTime LastChangeTime;
        int LastCost = 0;
    };
    GetSetWrapperWithPrefsAndTimeouting<Data> stored;
};

}
