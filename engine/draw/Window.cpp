/*
 * Opens a single SDL window with an OpenGL 3.3 core context, or the same context drawing into
 * memory when no display answers, and turns SDL's events into calls on Input, Screen and World.
 * The constructor tries the display first, falls back to memory, and then sets the screen size,
 * makes the renderer and gives Input its host callbacks; the destructor takes these down while the
 * context still exists. The static functions find the window through openWindow, which also blocks
 * a second one. PumpEvents translates positions from SDL's top-down window units to pixels counted
 * from the bottom, and Present ends a frame.
 */
#include "engine/draw/Window.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>
#include <link.h>

namespace kivo {

// Keeps the SDL and OpenGL types out of the header. The renderer needs a living context, so the
// destructor of Window resets it by hand before deleting the context.
struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<Renderer> renderer;
    GLsync drawn = nullptr; // the frame presented last, of those in memory
    // Mirrors the swap interval last requested; it starts as false to match the interval of 0 set
    // in the constructor.
    bool verticalSync = false;
};

namespace {

// Set once a context exists, and cleared as the last step of the destructor.
Window* openWindow = nullptr;

// Keys whose SDL codes lie outside ASCII and the row of function keys. The keypad's Enter stays
// apart from the main one, and the back key counts as Escape.
constexpr std::pair<SDL_Keycode, Key> specialKeys[] = {
    {SDLK_LEFT, Key::Left},          {SDLK_RIGHT, Key::Right},       {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},          {SDLK_HOME, Key::Home},         {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},      {SDLK_PAGEDOWN, Key::PageDown}, {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_LSHIFT, Key::LeftShift},   {SDLK_RSHIFT, Key::RightShift}, {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RCTRL, Key::RightControl}, {SDLK_LALT, Key::LeftAlt},      {SDLK_RALT, Key::RightAlt},
    {SDLK_AC_BACK, Key::Escape},
};

// Tries the cheap numeric ranges first, then the table, and the physical place of the key last, so
// a layout with Latin letters is followed as it is labelled.
Key ToKey(const SDL_Keysym& key) {
    const SDL_Keycode code = key.sym;
    // SDL's codes from 1 to 127 are ASCII and are cast unchanged, so Key has to keep the same
    // numbers there: Return, 13, becomes the Key with the value 13.
    if (code > 0 && code <= 127)
        return static_cast<Key>(code);
    // SDL numbers F1 to F12 without gaps, so F1 gives FunctionKey(1) and F12 gives
    // FunctionKey(12).
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return FunctionKey(code - SDLK_F1 + 1);
    for (const auto& [theirs, ours] : specialKeys)
        if (theirs == code)
            return ours;
    // A letter of another alphabet counts by its place: Ctrl+C is on a Greek keyboard, too.
    if (key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z)
        return static_cast<Key>(static_cast<int>(Key::A) + key.scancode - SDL_SCANCODE_A);
    // Unknown keys are still reported by PumpEvents, as Key::None.
    return Key::None;
}

// SDL counts left 1, middle 2, right 3, while Input gets left 0, right 1, middle 2. Further
// buttons move down by one: 4 becomes 3.
int ToButton(int button) { // left, right, middle
    return button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : button - 1;
}

// Window coordinates run down from the top and may be coarser than pixels.
Vec2 ToPixels(SDL_Window* window, float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // With a window of 800 by 600 units over 1600 by 1200 pixels, the point (400, 150) becomes x =
    // 400 * 1600 / 800 = 800 and y = 1200 * (1 - 150 / 600) = 900.
    return {x * static_cast<float>(Screen::Width()) / static_cast<float>(width),
            static_cast<float>(Screen::Height()) * (1 - y / static_cast<float>(height))};
}

// Looks at the environment alone, before SDL is started. A driver asked for by name decides by
// itself; otherwise a non-empty X11 or Wayland variable will do. True means that a try is
// worthwhile: Open can still fail.
bool HasDisplay() {
    const char* asked = SDL_getenv("SDL_VIDEODRIVER");
    if (asked && *asked)
        return std::string_view(asked) != "offscreen" && std::string_view(asked) != "dummy";
    const char* x11 = SDL_getenv("DISPLAY");
    const char* wayland = SDL_getenv("WAYLAND_DISPLAY");
    return (x11 && *x11) || (wayland && *wayland);
}

// The graphics driver stays in memory when a window closes: loading it again takes long, and what it keeps for itself
// would look like a leak.
void KeepDriverLoaded() {
    std::vector<std::string> drivers;
    // The names are collected first and the libraries opened after the walk, because opening them
    // inside the callback would meddle with the loader's list while it is being walked.
    dl_iterate_phdr(
        [](dl_phdr_info* library, std::size_t, void* found) {
            const std::string_view name = library->dlpi_name;
            for (const std::string_view part : {"_dri.so", "libgallium", "libEGL", "libGLX", "libLLVM"})
                if (name.find(part) != std::string_view::npos)
                    static_cast<std::vector<std::string>*>(found)->emplace_back(name);
            // Zero continues the walk; another value would end it at this library.
            return 0;
        },
        &drivers);
    // RTLD_NOLOAD loads nothing new, it finds what is already in memory, and RTLD_NODELETE marks
    // that as staying. This has to run after the context was made, when the driver is loaded.
    for (const std::string& driver : drivers)
        dlopen(driver.c_str(), RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
}

// Answers why it failed, or nothing.
std::string Open(SDL_Window*& window, SDL_GLContext& context, const Window::Options& options, bool offscreen) {
    // Null leaves the choice of the driver to SDL.
    if (SDL_VideoInit(offscreen ? "offscreen" : nullptr) != 0)
        return SDL_GetError();
    // Left to choose, SDL may settle for a driver that shows nothing. That counts as a failure
    // here, so the constructor opens again with its offscreen flag set and the two agree.
    if (const std::string_view driver = SDL_GetCurrentVideoDriver();
        !offscreen && (driver == "offscreen" || driver == "dummy")) {
        SDL_VideoQuit();
        return "the display doesn't answer";
    }
    // These apply to windows and contexts made afterwards, so they must come before
    // SDL_CreateWindow.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, flags);
    if (window)
        context = SDL_GL_CreateContext(window);
    if (context)
        return {};
    // Copied before the cleanup, whose SDL calls may replace the message.
    const std::string problem = SDL_GetError();
    if (window)
        SDL_DestroyWindow(window);
    // The caller's handle must not keep the destroyed window, as the constructor may pass it in
    // for a second try.
    window = nullptr;
    SDL_VideoQuit();
    return problem;
}

}

Window::Window(const Options& options)
    : handles(new Handles) {
    if (openWindow)
        throw std::logic_error("there is one window at a time");
    // Without these two hints one touch would arrive twice, as a finger and as a mouse button, and
    // a mouse could pose as a finger.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // The click that brings the window to the front also counts as a click in the game.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");

    offscreen = options.offscreen;
    if (!offscreen && !HasDisplay()) {
        Log::Info("There is no display: the game is drawn into memory.");
        offscreen = true;
    }
    std::string problem = Open(handles->window, handles->context, options, offscreen);
    // Only a failed display gets a second try in memory; when memory fails as well, the
    // constructor throws.
    if (!problem.empty() && !offscreen) {
        Log::Warning("No window can be opened (" + problem + "): the game is drawn into memory.");
        offscreen = true;
        problem = Open(handles->window, handles->context, options, true);
    }
    if (!problem.empty()) {
        delete handles;
        throw std::runtime_error("OpenGL 3.3 is needed to draw: " + problem);
    }
    KeepDriverLoaded();
    openWindow = this;

    // In memory the requested size is the size in pixels. On a display the drawable is asked,
    // since it may have more pixels than the window has units.
    int width = options.width, height = options.height;
    if (!offscreen) {
        SDL_GL_GetDrawableSize(handles->window, &width, &height);
        // Drivers may start with another interval, so it is set to match verticalSync.
        SDL_GL_SetSwapInterval(0);
        // SDL can begin with text input switched on; it stays off until a text field asks through
        // the host.
        SDL_StopTextInput();
        SDL_EnableScreenSaver(); // which the library switches off; who needs the screen awake says so
    }
    Screen::SetSize(width, height);
    handles->renderer = std::make_unique<Renderer>(offscreen);

    SDL_Window* window = handles->window;
    Input::Host host;
    if (!offscreen) {
        // Turns the field from pixels above the bottom into window units below the top, so that
        // input aids appear beside it. With 1200 pixels over 600 units the scale is 0.5, and a
        // field whose upper edge is at 300 starts at 600 - 150 = 450.
        host.textInput = [window](const Rect& field, bool active) {
            if (!active)
                return SDL_StopTextInput();
            int windowWidth = 0, windowHeight = 0;
            SDL_GetWindowSize(window, &windowWidth, &windowHeight);
            const float scale = static_cast<float>(windowHeight) / static_cast<float>(Screen::Height());
            const SDL_Rect place{static_cast<int>(field.min.x * scale),
                                 windowHeight - static_cast<int>(field.Max().y * scale),
                                 static_cast<int>(field.size.x * scale), static_cast<int>(field.size.y * scale)};
            SDL_SetTextInputRect(&place);
            SDL_StartTextInput();
        };
        host.clipboard = [] {
            char* text = SDL_GetClipboardText();
            // SDL returns null on failure, which becomes an empty text. The buffer is SDL's and
            // has to go back through SDL_free.
            const std::string copy = text ? text : "";
            SDL_free(text);
            return copy;
        };
        host.setClipboard = [](const std::string& text) {
            if (SDL_SetClipboardText(text.c_str()) != 0)
                Log::Warning(std::string("The clipboard refused a text: ") + SDL_GetError());
        };
        host.hasTouchScreen = SDL_GetNumTouchDevices() > 0;
    }
    // In memory the host is installed without callbacks.
    Input::SetHost(std::move(host));
}

// The order matters: the callbacks hold the SDL window and go first, the renderer goes while its
// context lives, then the context, the window and the video system.
Window::~Window() {
    Input::SetHost({});
    handles->renderer.reset();
    SDL_GL_DeleteContext(handles->context);
    SDL_DestroyWindow(handles->window);
    SDL_VideoQuit();
    delete handles;
    openWindow = nullptr;
}

Window* Window::Current() {
    return openWindow;
}

void Window::SetVerticalSync(bool on) {
    // The exchange stores the new wish and calls SDL only when it differs. In memory the call is
    // skipped and nothing is stored.
    if (!offscreen && std::exchange(handles->verticalSync, on) != on)
        SDL_GL_SetSwapInterval(on ? 1 : 0);
}

// Zero means unknown: drawn into memory, or SDL has no answer for this display.
float Window::Dpi() const {
    float diagonal = 0;
    const int display = SDL_GetWindowDisplayIndex(handles->window);
    return !offscreen && SDL_GetDisplayDPI(display, &diagonal, nullptr, nullptr) == 0 ? diagonal : 0;
}

void Window::Resize(int width, int height) {
    if (!offscreen) {
        // The size asked for is in window units; what Screen gets is the drawable's size in
        // pixels, read back into the same variables.
        SDL_SetWindowSize(handles->window, width, height);
        SDL_GL_GetDrawableSize(handles->window, &width, &height);
    }
    Screen::SetSize(width, height);
}

bool Window::IsOnDisplay() {
    return openWindow && !openWindow->offscreen;
}
bool Window::IsFullscreen() {
    return openWindow && (SDL_GetWindowFlags(openWindow->handles->window) & SDL_WINDOW_FULLSCREEN);
}
void Window::SetFullscreen(bool on) {
    // The desktop kind of fullscreen keeps the display's resolution instead of switching its mode.
    if (openWindow)
        SDL_SetWindowFullscreen(openWindow->handles->window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
void Window::KeepDisplayAwake(bool on) {
    if (IsOnDisplay())
        on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Window::Present() {
    if (!offscreen)
        return SDL_GL_SwapWindow(handles->window);
    // A display holds the program back until it has shown a frame; in memory, unfinished ones would pile up.
    const GLsync before = std::exchange(handles->drawn, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    // A limit, so that a graphics card that stops answering slows the program down instead of
    // freezing it.
    constexpr GLuint64 longest = 1'000'000'000; // nanoseconds
    // Waits for the frame before this one, not for the one just fenced, so the card can work on
    // one while the program prepares the next. The first frame has nothing to wait for.
    if (before)
        glClientWaitSync(before, GL_SYNC_FLUSH_COMMANDS_BIT, longest);
    glDeleteSync(before); // none is ignored
}

static void HandleWindowEvent(SDL_Window* window, const SDL_WindowEvent& event) {
    // Events may come while there is no World; Screen and Input are kept up to date even then.
    World* world = World::Exists() ? &World::Current() : nullptr;
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: {
        int width = 0, height = 0;
        // The event carries window units, so the pixels are asked for separately.
        SDL_GL_GetDrawableSize(window, &width, &height);
        Screen::SetSize(width, height);
        break;
    }
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // The release of a key held while the focus goes elsewhere may not reach this window, and
        // the key would seem stuck.
        Input::ReleaseAll();
        if (world)
            world->Focus(event.event == SDL_WINDOWEVENT_FOCUS_GAINED);
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
        if (world)
            world->Pause(event.event == SDL_WINDOWEVENT_MINIMIZED);
        break;
    default:
        break;
    }
}

void Window::PumpEvents() {
    SDL_Window* window = handles->window;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            if (World::Exists())
                World::Current().RequestQuit();
            break;
        case SDL_WINDOWEVENT:
            HandleWindowEvent(window, event.window);
            break;
        case SDL_MOUSEMOTION:
            Input::MovePointer(
                ToPixels(window, static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
            break;
        case SDL_MOUSEBUTTONDOWN:
            // Moved first, so that the press lands where the event happened even if no motion was
            // reported before it.
            Input::MovePointer(
                ToPixels(window, static_cast<float>(event.button.x), static_cast<float>(event.button.y)));
            Input::PressButton(ToButton(event.button.button));
            break;
        case SDL_MOUSEBUTTONUP:
            Input::ReleaseButton(ToButton(event.button.button));
            break;
        case SDL_MOUSEWHEEL:
            Input::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const SDL_TouchDeviceType device = SDL_GetTouchDeviceType(event.tfinger.touchId);
            if (device == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || device == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
                break; // a touchpad moves the pointer, it doesn't press what is on the screen
            const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                : event.type == SDL_FINGERUP                      ? TouchPhase::Ended
                                                                  : TouchPhase::Moved;
            // SDL gives fingers as fractions of the window from its upper left corner: (0.25,
            // 0.25) on 1600 by 1200 pixels becomes (400, 900).
            const Vec2 size(Screen::Width(), Screen::Height());
            Input::MoveFinger(static_cast<int>(event.tfinger.fingerId), phase,
                              Vec2(event.tfinger.x, 1 - event.tfinger.y) * size);
            break;
        }
        case SDL_KEYDOWN:
            // Repeats of a held key are passed on, marked as such.
            Input::PressKey(ToKey(event.key.keysym), event.key.repeat != 0);
            break;
        case SDL_KEYUP:
            Input::ReleaseKey(ToKey(event.key.keysym));
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        case SDL_TEXTEDITING:
            Input::Compose(event.edit.text);
            break;
        default:
            break;
        }
    }
}

}
