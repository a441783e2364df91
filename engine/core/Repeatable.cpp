/*
 * Switches between real and repeatable chance: once Begin has filled pinnedChance, Draw takes its
 * numbers from there and IsDone waits instead of answering at once.
 */
#include "engine/core/Repeatable.h"
#include "engine/core/Random.h"

#include <optional>
#include <random>
#include <thread>

namespace kivo {

static std::optional<Random> pinnedChance;

void Repeatable::Begin(std::uint64_t seed) {
    pinnedChance.emplace(seed);
    // The shared generator is seeded with a draw, not with the seed itself, so its row is not the
    // one that Draw hands out.
    Random::Shared().Seed(pinnedChance->Next());
}

std::uint32_t Repeatable::Draw() {
    return pinnedChance ? static_cast<std::uint32_t>(pinnedChance->Next()) : std::random_device()();
}

bool Repeatable::IsDone(const std::function<bool()>& isDone) {
    while (!isDone()) {
        if (!pinnedChance)
            return false;
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}

}
