#pragma once
#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>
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

// What has to run in a process of its own: "bench_engine --name" does nothing else.
class AloneMeasurement {
public:
    AloneMeasurement(const char* name, void (*run)()) { All().push_back({name, run}); }
    static void Run(std::string_view name) {
        for (const auto& [known, run] : All())
            if (known == name)
                run();
    }

private:
    static std::vector<std::pair<std::string_view, void (*)()>>& All() {
        static std::vector<std::pair<std::string_view, void (*)()>> all;
        return all;
    }
};
std::string ThisProgram();
std::string OutputOf(const std::string& command);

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
