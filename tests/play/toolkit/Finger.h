#pragma once
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "tests/OfflineGame.h"

#include <gtest/gtest.h>

namespace kivo {

// A scene as the program shows it, drawn into memory, and one finger on it. Any error that is logged fails the test.
class FingerTest : public testing::Test {
protected:
    explicit FingerTest(Window::Options options)
        : window(options) {
        Input::Reset();
        StartOffline();
        for (int i = 0; i < 10'000 && Log::Problems() == problems; ++i) // the office check gets no answer
            Frame();
        problems = Log::Problems();
    }
    ~FingerTest() override {
        world.Quit();
        Scenes::Shutdown();
        Input::Reset();
        EXPECT_EQ(Log::Problems(), problems);
    }

    void Open(const std::string& scene) {
        Scenes::Load(scene);
        Frame(10);
        ASSERT_EQ(Scenes::ActiveName(), scene);
    }
    void Frame(int count = 1) { // of a slow phone
        for (int i = 0; i < count; ++i)
            world.Step(1 / 20.0f);
    }
    void Drag(Vec2 from, Vec2 to) {
        Input::MoveFinger(0, TouchPhase::Began, from);
        Frame();
        for (int i = 1; i <= 3 && from != to; ++i) {
            Input::MoveFinger(0, TouchPhase::Moved, glm::mix(from, to, static_cast<float>(i) / 3));
            Frame();
        }
        Input::MoveFinger(0, TouchPhase::Ended, to);
        Frame();
    }
    void Tap(Vec2 at) { Drag(at, at); }

    static Vec2 MiddleOf(const Component& thing) {
        const Ref<Canvas> canvas = thing.GetComponentInParent<Canvas>();
        const RectTransform& rect = thing.Owner().GetRect();
        return ScreenSpace::FromWorld(canvas->EventCamera().Get(),
                                      rect.TransformPoint(Vec3(rect.GetRect().Center(), 0)));
    }
    // Whether a press at this point of the window goes to the thing.
    static bool IsHit(const Component& thing, Vec2 at) {
        return Events::FindHandler<PointerDownHandler>(EventSystem::HitAt(at).object) == &thing.Owner();
    }

    int problems = Log::Problems();
    World world;
    Window window;
};

}
