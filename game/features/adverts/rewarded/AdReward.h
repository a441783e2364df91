#pragma once
#include <cstdint>

namespace kivo {

// What a claim gives, with an advert or without.
struct AdReward {
    std::int64_t Coins = 0, Charges = 0;
};

}
