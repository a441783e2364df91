#pragma once
#include "engine/core/Callback.h"

#include <string>

namespace kivo {

// What the program can make the device do.
class DeviceControls {
public:
    // Strength from 1 to 255. A desktop can't; whoever draws may shake the picture instead.
    static void Vibrate(int milliseconds, int strength);
    static bool HasVibrator() { return true; }
    static Event<int, int>& OnVibrate(); // milliseconds, strength

    static void SetClipboard(const std::string& text); // the system's, or without a window the program's own
    static std::string Clipboard();

    static void KeepAwake(bool isOn); // the screen doesn't sleep
    static bool HasRealWindow();      // one that a person may be looking at
};

}
