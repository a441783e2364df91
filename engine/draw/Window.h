#pragma once
#include "engine/core/Math.h"

#include <string>

namespace kivo {

// The program's one window with its drawing context. Reports pointer, keys and text to Input, and focus, minimising
// and closing to the World. Without a display, frames are drawn into a picture in memory.
class Window {
public:
    struct Options {
        std::string title = "Kivo";
        int width = 1280, height = 720;
        bool offscreen = false;
    };
    explicit Window(const Options& options); // throws where nothing can be drawn at all
    ~Window();
    Window(const Window&) = delete;

    static Window* Current(); // none in programs that draw nothing

    bool IsOffscreen() const { return offscreen; }
    void PumpEvents();
    void Present();
    void SetVerticalSync(bool on); // waits for the display after each frame; off at first
    void Resize(int width, int height);
    float Dpi() const;

    // For those who don't care whether there is a window: without one these do nothing.
    static bool IsOnDisplay(); // where a person may be looking at it
    static bool IsFullscreen();
    static void SetFullscreen(bool on);
    static void KeepDisplayAwake(bool on);

private:
    struct Handles;
    Handles* handles;
    bool offscreen = false;
};

}
