/*
 * Runs the registered measurements and counts allocations for them. Without an argument, main
 * starts this same program once per measurement and passes its output on, so that none inherits
 * another's memory or caches; with a name, it runs that one here. The replaced operator new feeds
 * both counters.
 */
#include "tests/bench/engine/Measure.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <stdexcept>

static std::atomic<std::int64_t> allocations;
static thread_local std::int64_t ownAllocations;

void* operator new(std::size_t size) {
    // Relaxed is enough: only the sum matters, and nothing else is ordered by it.
    allocations.fetch_add(1, std::memory_order_relaxed);
    ++ownAllocations;
    // malloc may answer zero bytes with null, which would look like a lack of memory.
    if (void* memory = std::malloc(size ? size : 1))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

namespace kivo {

std::int64_t Allocations() {
    return allocations.load();
}
std::int64_t AllocationsOfThisThread() {
    return ownAllocations;
}
std::string OutputOf(const std::string& command) {
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    for (char part[4096]; pipe && std::fgets(part, sizeof(part), pipe);)
        output += part;
    // The output is read to its end first, as a full pipe would block the command.
    if (!pipe || pclose(pipe) != 0)
        throw std::runtime_error(command + " failed\n" + output);
    return output;
}
void Report(const char* name, double value) {
    // 1234.6 prints as 1235, and 0.12345 as 0.123.
    std::printf(value >= 1000 ? "%s: %.0f\n" : "%s: %.3g\n", name, value);
    std::fflush(stdout);
}

}

// Runs one measurement, or all.
int main(int argc, char** argv) {
    using kivo::Measurement;
    // The 2 remains if the name given fits no measurement.
    int result = argc == 1 ? 0 : 2;
    for (const Measurement* measurement : Measurement::All()) {
        if (argc == 2 && measurement->name != argv[1])
            continue;
        try {
            if (argc == 1)
                std::fputs(kivo::OutputOf(kivo::ThisProgram() + " " + measurement->name).c_str(), stdout);
            else
                measurement->run(), result = 0;
        } catch (const std::exception& problem) {
            std::fprintf(stderr, "%s: %s\n", measurement->name.c_str(), problem.what());
            result = 1;
        }
        std::fflush(stdout);
    }
    return result;
}
