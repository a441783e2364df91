// How long the sort button takes, over ten thousand random hands.
#include "game/cards/HandArrangement.h"
#include "tests/cards/Hands.h"

#include <chrono>
#include <cstdio>

using namespace kivo;

namespace {

double MicrosecondsToArrange(const CardList& hand) {
    const auto start = std::chrono::steady_clock::now();
    const CardList arranged = ArrangeHand(hand);
    const std::chrono::duration<double, std::micro> taken = std::chrono::steady_clock::now() - start;
    return arranged.size() == hand.size() ? taken.count() : 1e9;
}

} // namespace

int main() {
    constexpr int hands = 10000, repeats = 3; // the best of three: a busy machine is not the hand's fault
    std::mt19937 random(1);
    std::vector<double> times;
    for (int i = 0; i < hands; ++i) {
        const CardList hand = RandomHand(random, 10 + i % 2);
        double best = 1e9;
        for (int repeat = 0; repeat < repeats; ++repeat)
            best = std::min(best, MicrosecondsToArrange(hand));
        times.push_back(best);
    }
    std::sort(times.begin(), times.end());
    std::printf("sort_hand_worst_us: %.1f\nsort_hand_median_us: %.1f\n", times.back(), times[hands / 2]);
}
