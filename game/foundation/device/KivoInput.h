#pragma once
#include "engine/core/Input.h"

namespace kivo {

// The pointer as the game reads it, and as the automatic tester moves it.
class KivoInput {
public:
    static bool GetMouseButton(int button) { return Input::IsButtonDown(button); }
    static bool GetMouseButtonDown(int button) { return Input::WasButtonPressed(button); }
    static bool GetMouseButtonUp(int button) { return Input::WasButtonReleased(button); }
    static int touchCount() { return static_cast<int>(Input::Touches().size()); }
    static Vec3 mousePosition() { return {Input::PointerPosition(), 0}; }

    // Seen from the next frame on, by the screens too.
    static void TEST_SimulateMouseButtonDown() { Input::PressButton(0); }
    static void TEST_SimulateMouseButtonUp() { Input::ReleaseButton(0); }
    static void TEST_SetMousePosition(float x, float y) { Input::MovePointer({x, y}); }
    static void TEST_Disable() { Input::ReleaseAll(); }
};

}
