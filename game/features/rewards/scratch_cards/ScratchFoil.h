#pragma once
#include "engine/core/Math.h"
#include "engine/draw/Texture.h"

namespace kivo {

// A picture that can be rubbed away. Points are shares of its size, from the lower left corner.
class ScratchFoil {
public:
    explicit ScratchFoil(PixelImage picture);

    bool Rub(Vec2 from, Vec2 to, float radius); // answers whether anything came off
    float Erased(Rect area = {{0, 0}, {1, 1}}) const;
    const PixelImage& Picture() const { return shown; }

private:
    PixelImage whole, shown;
    std::vector<std::uint8_t> left; // of each pixel, 255 is all
};

}
