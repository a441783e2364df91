#include "engine/core/World.h"
#include "engine/motion/Tween.h"
#include "tests/engine/Allocations.h"

#include <gtest/gtest.h>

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
