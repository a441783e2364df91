#pragma once
#include "engine/core/Input.h"
#include "engine/core/Time.h"

#include <optional>

namespace kivo {

// The pointer as the game reads it, and as the automatic tester moves it. What is simulated stays in here: buttons on
// the screen get nothing of it, since the tester clicks them itself and each click has to count once.
class KivoInput {
public:
    static bool GetMouseButton(int button) { return IsTestButtonHeld() || Input::IsButtonDown(button); }
    static bool GetMouseButtonDown(int button) { return IsNow(testDownFrame) || Input::WasButtonPressed(button); }
    static bool GetMouseButtonUp(int button) { return IsNow(testUpFrame) || Input::WasButtonReleased(button); }
    static int touchCount() { return IsTestButtonHeld() ? 1 : static_cast<int>(Input::Touches().size()); }
    static Vec3 mousePosition() { return {testMode ? testPosition : Input::PointerPosition(), 0}; }

    // Presses and releases show in the next frame, the position at once.
    static void TEST_SimulateMouseButtonDown() {
        testMode = true;
        testDownFrame = Time::Frame() + 1;
    }
    static void TEST_SimulateMouseButtonUp() {
        testMode = true;
        testUpFrame = Time::Frame() + 1;
    }
    static void TEST_SetMousePosition(float x, float y) {
        testMode = true;
        testPosition = {x, y};
    }
    static void TEST_Disable() {
        testMode = false;
        testDownFrame = testUpFrame = std::nullopt;
    }

private:
    using Frame = std::optional<std::int64_t>;
    static bool IsNow(const Frame& frame) { return frame == Time::Frame(); }
    static bool IsTestButtonHeld() { // from the newest press to its release
        return testDownFrame && (!testUpFrame || *testUpFrame < *testDownFrame || Time::Frame() < *testUpFrame);
    }

    static inline bool testMode = false;
    static inline Vec2 testPosition{0, 0};
    static inline Frame testDownFrame, testUpFrame;
};

}
