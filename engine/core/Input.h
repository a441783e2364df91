#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "engine/core/Math.h"

namespace kivo {

// Keys by the character they carry; those without one follow from 256.
enum class Key : int {
    None = 0,
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27, // also the phone's back key
    Space = 32,
    Digit0 = '0', // up to Digit0 + 9
    A = 'a',      // the letters follow in their order
    Z = 'z',
    Delete = 127,
    Left = 256,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    KeypadEnter,
    LeftShift,
    RightShift,
    LeftControl,
    RightControl,
    LeftAlt,
    RightAlt,
    F1, // the others follow: see FunctionKey
    F12 = F1 + 11,
    Count
};
constexpr Key FunctionKey(int number) {
    return static_cast<Key>(static_cast<int>(Key::F1) + number - 1);
}

KIVO_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled)

struct Touch {
    int id = 0;
    Vec2 position{0, 0}, delta{0, 0};
    TouchPhase phase = TouchPhase::Began;
};

// What the player does with pointer, fingers and keys, as of this frame. Points are pixels from the lower left corner.
//
// The window reports into the second half, and so may a test or a scripted player. Reports take effect with the next
// frame; a click or key stroke that is over within a frame is spread over two, so that no reader misses it.
class Input {
public:
    static Vec2 PointerPosition(); // the mouse, or the first finger
    static bool IsButtonDown(int button = 0);
    static bool WasButtonPressed(int button = 0); // in this frame
    static bool WasButtonReleased(int button = 0);
    static bool WasButtonCanceled(int button = 0); // released because the window lost the keyboard
    static Vec2 Wheel();                           // notches in this frame; up and right are positive
    static const std::vector<Touch>& Touches();
    static bool HasMouse();
    static bool HasTouchScreen();
    static void SetMultiTouch(bool allowed); // without it only the first finger counts

    static bool IsKeyDown(Key key);
    static bool WasKeyPressed(Key key);
    static bool WasKeyTyped(Key key); // pressed, or repeated because it is held: for text fields
    // Was it pressed? Then nobody who asks later in this frame sees it: for whoever lies above the others, in the
    // frame's first phase.
    static bool TakeKey(Key key);
    static bool IsShiftDown() { return IsKeyDown(Key::LeftShift) || IsKeyDown(Key::RightShift); }
    static bool IsControlDown() { return IsKeyDown(Key::LeftControl) || IsKeyDown(Key::RightControl); }

    static const std::string& TypedText();   // UTF-8 of this frame
    static const std::string& Composition(); // what an input method shows but hasn't typed yet
    static void BeginTextInput(const Rect& field);
    static void EndTextInput();
    static bool IsTextInputActive();

    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    // --- reports
    static void MovePointer(Vec2 position);
    static void PressButton(int button = 0);
    static void ReleaseButton(int button = 0);
    static void TurnWheel(Vec2 notches);
    static void MoveFinger(int id, TouchPhase phase, Vec2 position);
    static void PressKey(Key key, bool repeated = false);
    static void ReleaseKey(Key key);
    static void Type(std::string_view utf8);
    static void Compose(std::string_view utf8);
    static void ReleaseAll(); // the window lost the keyboard: nothing is held any more

    static void BeginFrame(); // called by the World
    static void Reset();      // as after the program's start

    // What only the window can do. Without one, the clipboard is a text in memory.
    struct Host {
        std::function<void(const Rect& field, bool active)> textInput;
        std::function<std::string()> clipboard;
        std::function<void(const std::string&)> setClipboard;
        bool hasMouse = true, hasTouchScreen = false;
    };
    static void SetHost(Host host);
};

}
