#pragma once

namespace kivo {

// Whether the program's window covers the whole display.
struct Fullscreen {
    static bool IsOn();
    static void Set(bool on);
};

}
