#pragma once
#include "engine/core/Container.h"

namespace kivo {

class EarningAnimations;
class EarningAnimatorManager;
class EarningKind;
class EarningKinds;

// A screen's coins and charges on their way to the counters. Counters are held before the server is asked, so that they
// don't give the answer away; the last flight sets them going again, or Release, which the screen calls after a failure
// and when it is destroyed.
class RewardFlights {
public:
    enum class From { Circle, Panel };
    struct Flight {
        std::int64_t count = 0;
        bool isLast = true;
        Callback<> onDone = {}, onLastHit = {};
        From shape = From::Circle; // of coins
        int earned = 0;            // of charges: before the limit of free ones cut off a part
    };

    void Inject(Container& c);

    void HoldCoins() { Hold(coins); }
    void HoldCharges() { Hold(charges); }
    void ReleaseCoins() { Release(coins); }
    void ReleaseCharges() { Release(charges); }
    void Release() { ReleaseCoins(), ReleaseCharges(); }

    void FlyCoins(Vec2 screenPoint, Flight flight);
    void FlyCharges(Vec2 screenPoint, Flight flight);
    static Vec2 PointOf(const Component& source);

private:
    struct Counter {
        EarningKind* kind = nullptr;
        bool held = false;
    };
    void Hold(Counter& counter);
    void Release(Counter& counter);

    EarningAnimatorManager* earnings = nullptr;
    std::weak_ptr<void> earningsLife;
    EarningAnimations* animations = nullptr;
    Counter coins, charges;
};

}
