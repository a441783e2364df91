#pragma once
#include "engine/core/Container.h"
#include "game/ui/earning/PausedCounter.h"

namespace kivo {

class EarningAnimations;
class EarningKinds;

// A screen's coins and charges on their way to the counters. Counters are held before the server is asked, so that they
// don't give the answer away; the last flight sets them going again, or Release, which the screen calls after a failure
// and when it is destroyed. For what lives within one scene; others hold a PausedCounter, which notices a scene's end.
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

    void HoldCoins();
    void HoldCharges();
    void ReleaseCoins() { coins.Release(); }
    void ReleaseCharges() { charges.Release(); }
    void Release() { ReleaseCoins(), ReleaseCharges(); }

    void FlyCoins(Vec2 screenPoint, Flight flight);
    void FlyCharges(Vec2 screenPoint, Flight flight);
    static Vec2 PointOf(const Component& source);

private:
    void Fly(PausedCounter& counter, bool isLast, Earning earning);

    EarningAnimatorManager* earnings = nullptr;
    EarningAnimations* animations = nullptr;
    EarningKinds* kinds = nullptr;
    PausedCounter coins, charges;
};

}
