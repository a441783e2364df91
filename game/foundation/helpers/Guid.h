#pragma once
#include "engine/core/Repeatable.h"

#include <string>

namespace kivo {

// Not from the game's own chance, which may be seeded alike on two devices.
inline std::string NewGuid() {
    std::string text = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& digit : text)
        if (digit == 'x')
            digit = "0123456789abcdef"[Repeatable::Draw() % 16];
    return text;
}

}
