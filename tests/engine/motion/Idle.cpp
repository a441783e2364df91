#include "engine/core/World.h"
#include "engine/motion/Tween.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

static int allocations = 0;
#pragma GCC diagnostic ignored "-Wmismatched-new-delete"

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

using namespace kivo;

TEST(Idle, RunningTweensAllocateNothing) {
    World world;
    int updates = 0;
    for (int i = 0; i < 3000; ++i) {
        const auto object = SceneObject::Create("thing");
        Tween::LocalMove(object, {1, 2, 3}, 1).Loops(-1, LoopType::Yoyo).OnUpdate([&updates] { ++updates; });
        Tween::Sequence().Append(Tween::Scale(object, 2, 0.2f)).Append(Tween::Scale(object, 1, 0.2f)).Loops(-1);
    }
    world.Step(0.016f);
    const int before = allocations;
    for (int i = 0; i < 100; ++i)
        world.Step(0.016f);
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(updates, 3000 * 101);
}
