/*
 * Feeds reports to the static Input as a host would and checks what a reader sees frame by frame.
 * Reports wait until BeginFrame, which lets through those that can share a frame and leaves the
 * rest for later ones, in order. Input is global state, so the tests begin with Reset; otherwise
 * reports left over from one would show up in the next.
 */
#include "engine/core/Input.h"
#include "engine/core/World.h"

#include <gtest/gtest.h>

namespace kivo {

// One letter a frame for what a reader of Input would see happen.
static std::string Watch(int frames) {
    // A bar closes each frame, so "R||" is a release followed by a frame in which nothing
    // happened.
    std::string seen;
    for (int frame = 0; frame < frames; ++frame) {
        Input::BeginFrame();
        seen += Input::WasButtonPressed() ? "P" : "";
        seen += Input::WasButtonReleased() ? "R" : "";
        seen += Input::WasKeyTyped(Key::Backspace) ? "<" : "";
        seen += Input::TypedText() + "|";
    }
    return seen;
}

TEST(InputTest, HastyReportsAreSpreadOverFramesInTheirOrder) {
    Input::Reset();
    Input::MovePointer({10, 10});
    Input::PressButton();
    Input::MovePointer({90, 90});
    Input::ReleaseButton();
    Input::BeginFrame();
    EXPECT_TRUE(Input::WasButtonPressed());
    EXPECT_EQ(Input::PointerPosition(), Vec2(10, 10)) << "pressed where the pointer was, not where it went later";
    EXPECT_EQ(Watch(2), "R||");
    EXPECT_EQ(Input::PointerPosition(), Vec2(90, 90));

    Input::Type("ab");
    Input::PressKey(Key::Backspace);
    Input::ReleaseKey(Key::Backspace);
    Input::PressKey(Key::Backspace);
    Input::Type("c");
    // The empty third frame holds the release, which has to be seen before the second press can
    // count as a new one.
    EXPECT_EQ(Watch(5), "ab|<||<|c|");

    Input::PressButton();
    Input::ReleaseButton();
    Input::Type("d");
    EXPECT_EQ(Watch(3), "P|R|d|") << "what is typed after a click is for whom the click chose";

    for (const char letter : std::string("hello")) {
        Input::PressKey(static_cast<Key>(letter));
        Input::Type({&letter, 1});
        Input::ReleaseKey(static_cast<Key>(letter));
    }
    Input::PressButton();
    EXPECT_EQ(Watch(4), "hel|lo|P||") << "quick writing holds up no tap for long, and comes before it";

    Input::PressKey(Key::Backspace);
    for (int repeat = 0; repeat < 9; ++repeat)
        Input::PressKey(Key::Backspace, true);
    Input::ReleaseKey(Key::Backspace);
    // Nine repeats were reported, but one is shown: the release overtakes the others, so deleting
    // doesn't run on after the key is up.
    EXPECT_EQ(Watch(5), "<|<||||") << "a held key ends with its release";
}

TEST(InputTest, ShortcutsAreNeitherLostNorTakenForLetters) {
    Input::Reset();
    const Key v = static_cast<Key>('v');
    Input::PressKey(Key::LeftControl);
    Input::BeginFrame();
    Input::PressKey(v);
    // Control goes up before any frame has seen the v. Its release must wait until the frame after
    // the v, or the shortcut would turn into a plain letter.
    Input::ReleaseKey(Key::LeftControl);
    Input::ReleaseKey(v);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WasKeyTyped(v) && Input::IsControlDown());
    Input::BeginFrame();
    EXPECT_FALSE(Input::IsControlDown());

    Input::PressKey(v);
    Input::Type("v");
    // The reverse case: Control comes after the letter, so it's held back from the letter's frame.
    Input::PressKey(Key::LeftControl);
    Input::BeginFrame();
    EXPECT_EQ(Input::TypedText(), "v");
    EXPECT_FALSE(Input::IsControlDown());
    Input::Reset();
}

TEST(InputTest, AClickThatGivesTheKeyboardBackInterruptsNoWriting) {
    Input::Reset();
    std::string told;
    Input::Host host;
    host.textInput = [&](const Rect&, bool active) { told += active ? "on " : "off "; };
    Input::SetHost(host);
    Input::BeginTextInput({});
    Input::PressButton();
    Input::BeginFrame();
    // The end of text input comes while the button is down. Through 20 held frames and the release
    // the host hears no "off", and beginning again cancels the end.
    Input::EndTextInput();
    for (int frame = 0; frame < 20; ++frame) // the button is held
        Input::BeginFrame();
    Input::ReleaseButton();
    Input::BeginFrame();
    EXPECT_EQ(told, "on ");
    Input::BeginTextInput({});
    told.clear();
    // With no button held, the same call does reach the host within 20 frames, and just once.
    Input::EndTextInput();
    for (int frame = 0; frame < 20; ++frame)
        Input::BeginFrame();
    EXPECT_EQ(told, "off ");
    Input::Reset();
}

TEST(InputTest, TheFirstFingerIsThePointer) {
    Input::Reset();
    Input::MoveFinger(7, TouchPhase::Began, {5, 5});
    Input::MoveFinger(8, TouchPhase::Began, {50, 50});
    // Finger 8 is still down when finger 7 lifts, but it doesn't take over the pointer: a release
    // follows and no new press.
    Input::MoveFinger(7, TouchPhase::Ended, {6, 6});
    Input::BeginFrame();
    EXPECT_EQ(Input::Touches().size(), 2u);
    EXPECT_TRUE(Input::WasButtonPressed());
    EXPECT_EQ(Watch(2), "R||");
    EXPECT_EQ(Input::PointerPosition(), Vec2(6, 6));
    EXPECT_EQ(Input::Touches().size(), 1u);

    Input::Reset();
    Input::SetMultiTouch(false);
    for (const int finger : {1, 2}) { // two taps while a screen opens
        Input::MoveFinger(finger, TouchPhase::Began, {5, 5});
        Input::MoveFinger(finger, TouchPhase::Ended, {5, 5});
    }
    // Four reports arrive before the first frame. Each press and release gets a frame of its own,
    // so neither tap is swallowed.
    EXPECT_EQ(Watch(5), "P|R|P|R||");
    Input::Reset();
}

}
