#pragma once
#include "engine/core/Callback.h"

#include <map>

namespace kivo {

// Calls per frame, grouped by an order; each group has a time scale of its own.
class UpdateCallManager {
public:
    using GameUpdateDelegate = Callback<float>; // takes the frame's length

    void RegisterUpdateCall(int updateOrder, GameUpdateDelegate call) {
        lists[updateOrder].calls.push_back(std::move(call));
    }
    void UnregisterUpdateCall(int updateOrder, const GameUpdateDelegate& call) { // an operation of an object
        auto& calls = lists[updateOrder].calls;
        const auto same = [&](const GameUpdateDelegate& one) { return one.SameAs(call); };
        if (const auto found = std::find_if(calls.begin(), calls.end(), same); found != calls.end())
            calls.erase(found);
    }
    void SetTimescale(int updateOrder, float timeScale) { lists[updateOrder].timeScale = timeScale; }
    std::size_t GetUpdateCallCount() const {
        std::size_t count = 0;
        for (const auto& [order, list] : lists)
            count += list.calls.size();
        return count;
    }

    // Runs the groups from one order up to another, both included.
    void Update(float deltatime, int updateOrderMin, int updateOrderMax) {
        for (auto list = lists.lower_bound(updateOrderMin); list != lists.end() && list->first <= updateOrderMax; ++list)
            for (std::size_t i = 0; i < list->second.calls.size(); ++i)
                GameUpdateDelegate(list->second.calls[i]).Run("update call", deltatime * list->second.timeScale);
    }

private:
    struct UpdateCallList {
        float timeScale = 1;
        std::vector<GameUpdateDelegate> calls;
    };
    std::map<int, UpdateCallList> lists;
};

}
