#pragma once
#include "engine/draw/Screen.h"

#include <cmath>

namespace kivo {

// A screen of the shape of old televisions, on which some things stand elsewhere.
inline bool IsScreen4To3() {
    return std::abs(static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()) - 1.3333334f) < 0.01f;
}

}
