#pragma once
#include "engine/core/Random.h"

#include <string>

namespace kivo {

// Names something, and protects nothing: its digits can be foretold.
inline std::string NewGuid() {
    std::string text = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& digit : text)
        if (digit == 'x')
            digit = "0123456789abcdef"[Random::Shared().Below(16)];
    return text;
}

}
