#pragma once
#include <chrono>
#include <cstdint>
#include <vector>

namespace kivo {

// One thing to measure. A file of this folder makes a static one and is part of the program.
class Measurement {
public:
    explicit Measurement(void (*run)()) { All().push_back(run); }
    static std::vector<void (*)()>& All() {
        static std::vector<void (*)()> all;
        return all;
    }
};

void Report(const char* name, double value); // prints "name: value"

std::int64_t Allocations(); // calls of operator new in the whole program so far

// Milliseconds of the fastest of several runs: a busy machine is not the program's fault.
template <class Action> double BestMilliseconds(int runs, Action action) {
    double best = 1e9;
    for (int i = 0; i < runs; ++i) {
        const auto start = std::chrono::steady_clock::now();
        action();
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        best = taken.count() < best ? taken.count() : best;
    }
    return best;
}

}
