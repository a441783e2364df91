#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Container.h"

#include <optional>

namespace kivo {

// The time that each player has: a soft budget for every turn, and a hard one for the whole round that drains only once
// the soft one is used up. One timer runs at most, in real time.
class TimeoutMultiClock : public Mortal, public Tickable {
public:
    struct Timer {
        int Id = 0; // the controller's
        float SoftTimeLeft = 0, HardTimeLeft = 0;
        bool SoftTimeouted() const { return SoftTimeLeft <= 0; }
        bool HardTimeouted() const { return HardTimeLeft <= 0; }
    };

    float SoftLimit = 0, HardLimit = 0; // seconds

    Event<int, bool> OnTimeout;                                                         // id, the hard one?
    Event<int, float, float> OnTimeoutChange, OnTimerStart, OnTimerUpdate, OnTimerStop; // id, soft and hard time left

    void SetTimeoutLimits(float soft, float hard);
    void AddTimer(int id);
    Timer* TryGetTimer(int id);
    Timer& GetTimer(int id); // throws for an unknown one
    void StartTimer(int id);
    void StopTimer();
    void SetTimeouts(int id, float soft, float hard);
    void SetSoftTimeout(int id, float soft) { SetTimeouts(id, soft, GetTimer(id).HardTimeLeft); }
    void SetHardTimeout(int id, float hard) { SetTimeouts(id, GetTimer(id).SoftTimeLeft, hard); }
    void ResetSoftTimeout(int id) { SetSoftTimeout(id, SoftLimit); }
    void ResetHardTimeout(int id) { SetHardTimeout(id, HardLimit); }

    void Tick() override;

private:
    static void Tell(const Event<int, float, float>& event, const Timer& timer);

    std::vector<Timer> timers;
    std::optional<int> running; // id
};

}
