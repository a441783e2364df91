#pragma once
#include "engine/core/Input.h"

namespace kivo {

// Keys that are held together, written as "Shift + F7" or "shift+G+1". An unknown key throws.
class Shortcut {
public:
    explicit Shortcut(std::string_view text);
    bool WasPressed() const; // the last of them went down in this frame

private:
    std::vector<Key> keys;
    bool withShift = false;
};

}
