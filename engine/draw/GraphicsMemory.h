#pragma once
#include <cstdint>

namespace kivo {

// What the pictures on the graphics card take, without their smaller copies.
struct GraphicsMemory {
    static inline std::int64_t textureBytes = 0, atlasBytes = 0;
    static std::int64_t Bytes() { return textureBytes + atlasBytes; }
};

}
