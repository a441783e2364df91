#pragma once
#include "tests/ThisProgram.h"

#include <chrono>
#include <cstdint>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string>
#include <vector>

namespace kivo {

// One thing to measure, in a process of its own. A file of this folder makes a static one and is part of the program.
struct Measurement {
    Measurement(const char* name, void (*run)())
        : name(name)
        , run(run) {
        All().push_back(this);
    }
    static std::vector<Measurement*>& All() {
        static std::vector<Measurement*> all;
        return all;
    }
    std::string name;
    void (*run)();
};
std::string OutputOf(const std::string& command); // throws when it fails

void Report(const char* name, double value); // prints "name: value"

std::int64_t Allocations(); // calls of operator new in the whole program so far
std::int64_t AllocationsOfThisThread();

// Milliseconds that the processor has worked so far, by the clock of this thread or that of the whole program.
inline double ProcessorTime(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

inline std::optional<clockid_t> ClockOfThread(const std::string& name) {
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
        if (std::string own; std::getline(std::ifstream(thread.path() / "comm"), own) && own == name)
            return ~std::stoi(thread.path().filename()) * 8 + 6; // as the kernel numbers them
    return std::nullopt;
}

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
