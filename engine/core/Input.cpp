/*
 * Collects what the host reports about pointer, fingers, keys and text, and hands it out frame by
 * frame. The reporting methods only queue; BeginFrame clears what lasted one frame, then applies
 * reports in order until one would hide an earlier one, and leaves the rest for later frames. The
 * questions read the resulting state, so their answers change in BeginFrame, except that TakeKey
 * uses up a press and the text field methods act at once. Everything lives in one state without
 * locks, so all calls belong on one thread.
 */
#include "engine/core/Input.h"

#include <bitset>

namespace kivo {

namespace {

constexpr int buttonCount = 5;
constexpr int keyCount = static_cast<int>(Key::Count);

enum class Kind { Move, Press, Release, Wheel, Finger, KeyDown, KeyRepeat, KeyUp, Text, Compose };

// One queued event. "which" is a button, a key or a finger's id; "point" is a position, or for the
// wheel the distance turned. "phase" belongs to fingers, but a release marked Canceled came from
// ReleaseAll.
struct Report {
    Kind kind;
    int which = 0;
    Vec2 point{0, 0};
    TouchPhase phase = TouchPhase::Moved;
    std::string text;
};

// "down" lasts until the release, while "pressed" and "released" hold for one frame. Setting what
// is already set leaves no trace, so a key reported down twice counts as pressed once.
template <std::size_t N> struct Switches {
    std::bitset<N> down, pressed, released;
    void NewFrame() {
        pressed.reset();
        released.reset();
    }
    bool Changed(std::size_t i) const { return pressed[i] || released[i]; }
    void Set(std::size_t i, bool on) {
        if (down[i] == on)
            return;
        down[i] = on;
        (on ? pressed : released)[i] = true;
    }
};

struct State {
    Vec2 pointer{0, 0}, wheel{0, 0};
    Switches<buttonCount> buttons;
    std::bitset<buttonCount> canceled;
    Switches<keyCount> keys;
    // Also set by repeats of a held key, which "pressed" doesn't show.
    std::bitset<keyCount> typed;
    std::vector<Touch> touches;
    std::string text, composition, clipboard;
    bool multiTouch = true, textInput = false;
    int framesUntilQuiet = 0; // the host still tells what is typed, though no field asks for it any more
    std::vector<Report> reports;
    Input::Host host;
} state;

bool IsButton(int button) {
    return button >= 0 && button < buttonCount;
}
// Leaves out both None and Count. Bitsets don't check an index in [], so this has to come before
// each use of a key from outside.
bool IsKey(Key key) {
    return key > Key::None && key < Key::Count;
}

// Keys that change a text field without typing: their order among typed letters matters.
bool EditsText(int key) {
    static constexpr Key editing[] = {Key::Backspace, Key::Delete, Key::Return, Key::KeypadEnter, Key::Tab, Key::Left,
                                      Key::Right,     Key::Up,     Key::Down,   Key::Home,        Key::End};
    return std::any_of(std::begin(editing), std::end(editing), [key](Key k) { return static_cast<int>(k) == key; });
}
bool AnyEditTyped() {
    for (int key = 0; key < keyCount; ++key)
        if (state.typed[key] && EditsText(key))
            return true;
    return false;
}

// Relies on Key having the ASCII numbers from Space to '~'. Repeats aren't included, so they wait
// behind fresh presses and text.
bool TypesLetter(const Report& report) {
    const bool key = report.kind == Kind::KeyDown || report.kind == Kind::KeyUp;
    return report.kind == Kind::Text || (key && report.which >= static_cast<int>(Key::Space) && report.which <= '~');
}

Touch* FindTouch(int id) {
    for (Touch& touch : state.touches)
        if (touch.id == id)
            return &touch;
    return nullptr;
}

// Such touches stay in the list for the rest of the frame, so that their end can be seen, and
// BeginFrame removes them.
bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

// Whether a frame that already holds the earlier reports would lose something by this one.
bool MustWait(const Report& report) {
    const bool clicks = state.buttons.pressed.any() || state.buttons.released.any();
    const bool types = report.kind == Kind::Text || report.kind == Kind::KeyDown || report.kind == Kind::KeyRepeat;
    if (clicks && types)
        return true; // widgets hear keys before clicks, and a click decides who gets the next ones
    // Letters share a frame: with one each, quick writing and every tap after it would run far behind slow frames.
    const bool letter = TypesLetter(report);
    // What comes after typing, a click or a move for instance, waits until the typing has been
    // seen.
    if (!letter && (state.keys.pressed.any() || !state.text.empty()))
        return true;
    // A quick letter may go down and up in one frame; IsKeyDown still sees it through "pressed".
    // With Control held, the release waits for the next frame like that of other keys.
    if (letter && report.kind == Kind::KeyUp && !Input::IsControlDown())
        return false;
    switch (report.kind) {
    // The pointer must stay where the click happened until the frame is over.
    case Kind::Move:
        return clicks;
    case Kind::Press:
    case Kind::Release:
        // Press and release of one button need two frames, but different buttons can share one.
        return state.buttons.Changed(report.which);
    case Kind::Finger: {
        const Touch* touch = FindTouch(report.which);
        if (!touch) // with one finger at a time, the next comes when the last is gone
            return !state.multiTouch && !state.touches.empty() && IsOver(state.touches.front());
        // Moves add up in one frame, but a beginning or an end must be seen by itself, so the next
        // report on that finger waits.
        return touch->phase != TouchPhase::Stationary &&
            (touch->phase != TouchPhase::Moved || report.phase != TouchPhase::Moved);
    }
    case Kind::KeyDown:
    case Kind::KeyRepeat:
    case Kind::KeyUp:
        // Text and typed keys are kept apart, without their order. For "a", Backspace, "b" the
        // three therefore take three frames; together they could be read as "ab" with a deletion
        // anywhere.
        return state.keys.Changed(report.which) || (report.kind == Kind::KeyRepeat && state.typed[report.which]) ||
            (report.kind != Kind::KeyUp && EditsText(report.which) && (!state.text.empty() || AnyEditTyped()));
    case Kind::Text:
        return AnyEditTyped();
    default:
        return false;
    }
}

// The first touch in the list also plays the mouse: it moves the pointer and holds button 0.
void ApplyFinger(const Report& report) {
    Touch* touch = FindTouch(report.which);
    if (report.phase == TouchPhase::Began && !touch) {
        // With one finger allowed, further ones are never listed, and their later moves end at the
        // check below.
        if (!state.multiTouch && !state.touches.empty())
            return;
        touch = &state.touches.emplace_back(Touch{report.which, report.point, Vec2(0), TouchPhase::Began});
    }
    if (!touch)
        return;
    // Added up, since several moves can fall into one frame. For a new touch this is zero.
    touch->delta += report.point - touch->position;
    touch->position = report.point;
    touch->phase = report.phase;
    if (touch != &state.touches.front())
        return;
    state.pointer = report.point;
    state.buttons.Set(0, report.phase != TouchPhase::Ended && report.phase != TouchPhase::Canceled);
}

void Apply(const Report& report) {
    switch (report.kind) {
    case Kind::Move:
        state.pointer = report.point;
        break;
    case Kind::Press:
    case Kind::Release:
        state.buttons.Set(report.which, report.kind == Kind::Press);
        // An ordinary press or release clears the mark, because its phase is the default, Moved.
        state.canceled[static_cast<std::size_t>(report.which)] = report.phase == TouchPhase::Canceled;
        break;
    case Kind::Wheel:
        state.wheel += report.point;
        break;
    case Kind::Finger:
        ApplyFinger(report);
        break;
    case Kind::KeyDown:
    case Kind::KeyRepeat:
        // For a repeat the key is normally down already, so only "typed" changes.
        state.keys.Set(report.which, true);
        state.typed[report.which] = true;
        break;
    case Kind::KeyUp:
        state.keys.Set(report.which, false);
        break;
    case Kind::Text:
        state.text += report.text;
        // Finished text takes the place of what was being composed.
        state.composition.clear();
        break;
    case Kind::Compose:
        state.composition = report.text;
        break;
    }
}

// Nothing is visible to the questions before BeginFrame applies it.
void Add(Report report) {
    state.reports.push_back(std::move(report));
}

}

Vec2 Input::PointerPosition() {
    return state.pointer;
}
bool Input::IsButtonDown(int button) {
    return IsButton(button) && state.buttons.down[button];
}
bool Input::WasButtonPressed(int button) {
    return IsButton(button) && state.buttons.pressed[button];
}
bool Input::WasButtonReleased(int button) {
    return IsButton(button) && state.buttons.released[button];
}
bool Input::WasButtonCanceled(int button) {
    return IsButton(button) && state.canceled[static_cast<std::size_t>(button)];
}
Vec2 Input::Wheel() {
    return state.wheel;
}
// The reference shows the live list, which BeginFrame changes. Touches that ended this frame are
// still in it.
const std::vector<Touch>& Input::Touches() {
    return state.touches;
}
bool Input::HasMouse() {
    return state.host.hasMouse;
}
bool Input::HasTouchScreen() {
    return state.host.hasTouchScreen;
}
// Concerns fingers that come later; those already listed stay.
void Input::SetMultiTouch(bool allowed) {
    state.multiTouch = allowed;
}

// "pressed" counts too, because a letter can be up again within the frame in which it was pressed.
bool Input::IsKeyDown(Key key) {
    const auto i = static_cast<std::size_t>(key);
    return IsKey(key) && (state.keys.down[i] || state.keys.pressed[i]);
}
bool Input::WasKeyPressed(Key key) {
    return IsKey(key) && state.keys.pressed[static_cast<std::size_t>(key)];
}
bool Input::WasKeyTyped(Key key) {
    return IsKey(key) && state.typed[static_cast<std::size_t>(key)];
}

// Whoever asks first gets the key: later questions in this frame find it neither pressed nor
// typed, though IsKeyDown still sees it held. A mere repeat can't be taken.
bool Input::TakeKey(Key key) {
    if (!WasKeyPressed(key))
        return false;
    state.keys.pressed[static_cast<std::size_t>(key)] = state.typed[static_cast<std::size_t>(key)] = false;
    return true;
}

const std::string& Input::TypedText() {
    return state.text;
}
const std::string& Input::Composition() {
    return state.composition;
}
static void EndHostsTextInput() {
    state.framesUntilQuiet = 0;
    if (state.host.textInput)
        state.host.textInput({}, false);
}
// The host hears of each call, so calling again passes on a new place of the field.
void Input::BeginTextInput(const Rect& field) {
    if (state.framesUntilQuiet > 0)
        EndHostsTextInput(); // and with it what was being composed for another field
    state.textInput = true;
    if (state.host.textInput)
        state.host.textInput(field, true);
}
// A button takes the keyboard with a click, and a chat's field takes it back at once: no letter gets lost on the way.
void Input::EndTextInput() {
    constexpr int frames = 4;
    state.textInput = false;
    // The host isn't told yet. BeginFrame does it after these frames unless another field begins
    // first.
    state.composition.clear();
    state.framesUntilQuiet = frames;
}
bool Input::IsTextInputActive() {
    return state.textInput;
}

std::string Input::Clipboard() {
    return state.host.clipboard ? state.host.clipboard() : state.clipboard;
}
// The own copy is kept even with a host, and serves when the host can't be asked.
void Input::SetClipboard(const std::string& text) {
    state.clipboard = text;
    if (state.host.setClipboard)
        state.host.setClipboard(text);
}

void Input::MovePointer(Vec2 position) {
    Add({Kind::Move, 0, position});
}
// Other numbers are dropped here, which lets MustWait and Apply use the button as an index
// unchecked.
void Input::PressButton(int button) {
    if (IsButton(button))
        Add({Kind::Press, button});
}
void Input::ReleaseButton(int button) {
    if (IsButton(button))
        Add({Kind::Release, button});
}
void Input::TurnWheel(Vec2 notches) {
    Add({Kind::Wheel, 0, notches});
}
void Input::MoveFinger(int id, TouchPhase phase, Vec2 position) {
    Add({Kind::Finger, id, position, phase});
}
void Input::PressKey(Key key, bool repeated) {
    // One waiting repeat for each key is enough.
    const auto isSameRepeat = [key](const Report& report) {
        return report.kind == Kind::KeyRepeat && report.which == static_cast<int>(key);
    };
    if (repeated && std::any_of(state.reports.begin(), state.reports.end(), isSameRepeat))
        return; // on slow frames a held key would go on after its end
    if (IsKey(key))
        Add({repeated ? Kind::KeyRepeat : Kind::KeyDown, static_cast<int>(key)});
}
void Input::ReleaseKey(Key key) {
    if (IsKey(key))
        Add({Kind::KeyUp, static_cast<int>(key)});
}
void Input::Type(std::string_view utf8) {
    Add({Kind::Text, 0, Vec2(0), TouchPhase::Moved, std::string(utf8)});
}
void Input::Compose(std::string_view utf8) {
    Add({Kind::Compose, 0, Vec2(0), TouchPhase::Moved, std::string(utf8)});
}
// Lets go of what is held, through the queue like any other report. Buttons are marked Canceled,
// so that WasButtonCanceled can tell this from a real click.
void Input::ReleaseAll() {
    for (int key = 0; key < keyCount; ++key)
        if (state.keys.down[key])
            Add({Kind::KeyUp, key});
    for (int button = 0; button < buttonCount; ++button)
        if (state.buttons.down[button])
            Add({Kind::Release, button, Vec2(0), TouchPhase::Canceled});
}

void Input::BeginFrame() {
    state.wheel = Vec2(0);
    state.canceled.reset();
    state.buttons.NewFrame();
    state.keys.NewFrame();
    state.typed.reset();
    state.text.clear();
    // Ended touches go first; otherwise the loop would make them Stationary and they would never
    // leave.
    std::erase_if(state.touches, IsOver);
    for (Touch& touch : state.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = Vec2(0);
    }

    // The countdown stands still while a button is held, so a long click doesn't end the host's
    // text input before its release can bring a field back.
    if (state.framesUntilQuiet > 0 && state.buttons.down.none() && --state.framesUntilQuiet == 0)
        EndHostsTextInput();

    // MustWait judges by the state the earlier reports left, so it is asked anew after each one.
    // Stopping at the first that waits keeps the order. After the clearing above nothing makes the
    // first report wait, so the queue moves on every frame.
    std::size_t done = 0;
    while (done < state.reports.size() && !MustWait(state.reports[done]))
        Apply(state.reports[done++]);
    state.reports.erase(state.reports.begin(), state.reports.begin() + static_cast<std::ptrdiff_t>(done));
}

// Forgets the host and waiting reports as well, so SetHost has to be called after it, not before.
void Input::Reset() {
    state = {};
}
void Input::SetHost(Host host) {
    state.host = std::move(host);
}

}
