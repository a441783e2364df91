#pragma once
#include <random>
#include <string>

namespace kivo {

// Not from the game's own chance, which may be seeded alike on two devices.
inline std::string NewGuid() {
    std::random_device chance;
    std::string text = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& digit : text)
        if (digit == 'x')
            digit = "0123456789abcdef"[chance() % 16];
    return text;
}

}
