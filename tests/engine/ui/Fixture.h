#pragma once
#include "engine/core/Input.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputModule.h"

#include <gmock/gmock.h>

namespace kivo {

// A window of 1000 × 500 pixels without a picture, one overlay canvas on it whose units are pixels, and a mouse.
class UITest : public testing::Test {
protected:
    UITest() {
        Input::Reset();
        Screen::SetSize(1000, 500);
        const auto object = SceneObject::Create("Events");
        events = object->AddComponent<EventSystem>();
        module = object->AddComponent<StandaloneInputModule>();
        events->dragThreshold = 10;
    }
    ~UITest() override { EXPECT_EQ(Log::Problems(), problems); }

    // The template's text stands inside <Object anchor="stretch">…</Object> below the canvas.
    SceneObject& Show(const std::string& xml) {
        const auto screen = Templates::Parse("<Object><Canvas referenceSize='0 0'/>" + xml + "</Object>", "test.xml");
        root = screen->Clone();
        screen->DestroyNow(); // its objects may know each other
        root->Enter(nullptr);
        Frame();
        return *root;
    }
    template <class T> T& At(std::string_view path) {
        Transform* found = root->GetTransform().FindChild(path);
        EXPECT_TRUE(found) << path;
        return *found->GetComponent<T>();
    }

    void Frame(int count = 1, float seconds = 1 / 64.0f) {
        for (int i = 0; i < count; ++i)
            world.Step(seconds);
    }
    void Press(Vec2 at) {
        Input::MovePointer(at);
        Input::PressButton();
        Frame();
    }
    void MoveTo(Vec2 at) {
        Input::MovePointer(at);
        Frame();
    }
    void Release() {
        Input::ReleaseButton();
        Frame();
    }
    void Click(Vec2 at) {
        Press(at);
        Release();
    }
    void Stroke(Key key) {
        Input::PressKey(key);
        Frame();
        Input::ReleaseKey(key);
        Frame();
    }

    int problems = Log::Problems(); // a test that provokes some adds them
    World world;
    Ref<EventSystem> events;
    Ref<StandaloneInputModule> module;
    Ref<SceneObject> root;
};

}
