#pragma once
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

// What a claim gives, with an advert or without.
struct AdReward {
    std::int64_t Coins = 0, Charges = 0;
};

// Such a reward on its way from what is still on the screen: the scene that began the claim may have ended.
class AdRewardFlight {
public:
    using Getters = std::vector<std::function<Ref<Transform>()>>;
    struct Sources { // from the first of them that is on the screen
        Getters priority, fallback;
    };

    ~AdRewardFlight() { Release(); }
    void PauseCounters(Container& scene);
    void Fly(const AdReward& reward, const Sources& sources);
    void Release() { flights.Release(); } // nothing once it has flown

private:
    static Ref<Transform> Find(const Sources& sources);
    static Ref<Transform> Find(const Getters& getters, const char* kind);

    RewardFlights flights;
};

}
