/*
 * Produces chance from one 64-bit state: Below and Range both go through Next, so each draw moves
 * the state one step, and the same seed with the same calls repeats the same row.
 */
#include "engine/core/Random.h"

#include <algorithm>
#include <random>
#include <stdexcept>

namespace kivo {

Random& Random::Shared() {
    static Random shared([] {
        std::random_device machine;
        return static_cast<std::uint64_t>(machine()) << 32 | machine();
    }());
    return shared;
}

// SplitMix64: small, quick, and every seed is a good one.
std::uint64_t Random::Next() {
    std::uint64_t z = state += 0x9E3779B97F4A7C15ull;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ z >> 27) * 0x94D049BB133111EBull;
    return z ^ z >> 31;
}

int Random::Below(int bound) {
    if (bound < 1)
        throw std::invalid_argument("a draw from nothing");
    // The upper 32 bits are scaled to the bound: 0x80000000, half of their range, gives 3 for a
    // bound of 6.
    return static_cast<int>((Next() >> 32) * static_cast<std::uint64_t>(bound) >> 32);
}

float Random::Range(float min, float max) {
    // Dividing by the largest 53-bit number lets part reach 1, so that max itself can be drawn.
    const double part = static_cast<double>(Next() >> 11) / ((1ull << 53) - 1);
    return std::clamp(static_cast<float>(min + (static_cast<double>(max) - min) * part), std::min(min, max),
                      std::max(min, max));
}

}
