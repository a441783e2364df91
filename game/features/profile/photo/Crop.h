#pragma once
#include "engine/core/Math.h"
#include "engine/draw/Texture.h"

namespace kivo {

// A photograph behind a window, which it covers however it is moved and zoomed. Lengths are those of the layout; the
// offset leads from the window's middle to the photograph's, upwards positive.
class Crop {
public:
    Crop() = default;
    Crop(Vec2 photoPixels, Vec2 window);

    void Zoom(float part); // 0 just covers the window, 1 is the nearest
    void Move(Vec2 by);

    Vec2 Size() const { return photo * scale; }
    Vec2 Offset() const { return offset; }
    Vec2 MaxOffset() const { return glm::max((Size() - window) / 2.0f, Vec2(0)); }

    PixelImage Cut(const PixelImage& image) const; // what the window shows

private:
    Vec2 photo{1, 1}, window{1, 1}, offset{0, 0};
    float minScale = 1, maxScale = 1, scale = 1;
};

}
