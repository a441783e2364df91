/*
 * Passes wishes on to SDL or to listeners. Clipboard and screen saver touch the desktop only when
 * HasRealWindow finds a video driver with a display; otherwise the clipboard is a text inside the
 * program and KeepAwake does nothing.
 */
#include "engine/phone/DeviceControls.h"

#include <SDL.h>
#include <string_view>

namespace kivo {

static std::string ownClipboard;

bool DeviceControls::HasRealWindow() {
    const char* driver = SDL_GetCurrentVideoDriver(); // none without a window
    return driver && driver != std::string_view("offscreen") && driver != std::string_view("dummy");
}

// Built at the first call, so listeners may register however early they start.
Event<int, int>& DeviceControls::OnVibrate() {
    static Event<int, int> event;
    return event;
}

void DeviceControls::Vibrate(int milliseconds, int strength) {
    Log::Info("Vibration: " + std::to_string(milliseconds) + " ms, strength " + std::to_string(strength));
    OnVibrate().RaiseGuarded("vibration", milliseconds, strength);
}

void DeviceControls::SetClipboard(const std::string& text) {
    // Kept with a real window as well, so a refused text is still stored here, though Clipboard
    // then reads the system's.
    ownClipboard = text;
    if (HasRealWindow() && SDL_SetClipboardText(text.c_str()) != 0)
        Log::Warning(std::string("The clipboard refused a text: ") + SDL_GetError());
}

std::string DeviceControls::Clipboard() {
    if (!HasRealWindow())
        return ownClipboard;
    // SDL hands over memory that the caller must free, hence the copy.
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void DeviceControls::KeepAwake(bool isOn) {
    if (!HasRealWindow())
        return;
    if (isOn)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

}
