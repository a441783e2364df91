#pragma once
#include "game/features/adverts/rewarded/AdReward.h"
#include "game/ui/earning/PausedCounter.h"

namespace kivo {

class Container;
class EarningAnimations;

// A reward on its way: the player's coins and charges stand still while it is claimed, then it flies to them.
class RewardFlight {
public:
    using Sources = std::vector<std::function<Ref<Transform>()>>; // from the first of them that is on the screen

    ~RewardFlight() { Release(); }
    void PauseCounters(Container& scene);
    void Fly(const AdReward& reward, const Sources& sources);
    void Release(); // nothing once it has flown

private:
    static Ref<Transform> Find(const Sources& sources);

    EarningAnimations* animations = nullptr;
    EarningKinds* kinds = nullptr;
    PausedCounter coins, charges;
};

}
