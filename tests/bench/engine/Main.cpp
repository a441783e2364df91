#include "tests/bench/engine/Measure.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>

static std::atomic<std::int64_t> allocations;

void* operator new(std::size_t size) {
    allocations.fetch_add(1, std::memory_order_relaxed);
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
void Report(const char* name, double value) {
    std::printf("%s: %.3g\n", name, value);
    std::fflush(stdout);
}

}

int main() {
    for (const auto measure : kivo::Measurement::All())
        measure();
}
