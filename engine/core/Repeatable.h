#pragma once
#include <cstdint>
#include <functional>

namespace kivo {

// What differs from one run to the next: the machine's chance and the pace of other threads. A test pins both down, so
// that the same seed plays the same game.
struct Repeatable {
    static void Begin(std::uint64_t seed); // until the program ends

    // For names and numbers that two devices must not share, whatever their Random::Shared() was seeded with.
    static std::uint32_t Draw();

    // Whether another thread is done. A repeatable run waits until it is: so it must not need this one.
    static bool IsDone(const std::function<bool()>& isDone);
};

}
