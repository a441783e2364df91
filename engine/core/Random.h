#pragma once
#include <cstdint>

namespace kivo {

// Chance. The program shares one generator on its main thread; whoever wants to repeat a row of draws keeps a seeded
// one.
class Random {
public:
    static Random& Shared(); // seeded by the machine at the start

    explicit Random(std::uint64_t seed)
        : state(seed) {}
    void Seed(std::uint64_t seed) { state = seed; }

    std::uint64_t Next();
    int Below(int bound); // 0 up to but not including the bound, which is at least 1
    int Range(int min, int maxExclusive) { return min + Below(maxExclusive - min); }
    float Range(float min, float max); // both included
    float Value() { return Range(0.0f, 1.0f); }

private:
    std::uint64_t state;
};

}
