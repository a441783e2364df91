/*
 * Computes how a photograph lies behind a window and cuts out the visible pixels. Zoom and Move
 * both end in the same clamp, which keeps the window covered, and Cut turns the resulting scale
 * and offset back into photo pixels.
 */
#include "game/features/profile/photo/Crop.h"

namespace kivo {

// The larger ratio covers both directions. A 400 by 200 photo behind a 100 by 100 window gets
// max(0.25, 0.5) = 0.5 as its smallest scale and 1.2 as its largest.
Crop::Crop(Vec2 photoPixels, Vec2 window)
    : photo(photoPixels)
    , window(window)
    , minScale(std::max(window.x / photo.x, window.y / photo.y))
    , maxScale(1.2f * std::max(1.0f, minScale))
    , scale(minScale) {}

void Crop::Zoom(float part) {
    scale = minScale + part * (maxScale - minScale);
    // A smaller scale allows less offset, so the old one is clamped again.
    Move({0, 0});
}

void Crop::Move(Vec2 by) {
    offset = glm::clamp(offset + by, -MaxOffset(), MaxOffset());
}

PixelImage Crop::Cut(const PixelImage& image) const {
    const glm::ivec2 whole(image.width, image.height);
    const glm::ivec2 size = glm::clamp(glm::ivec2(glm::round(window / scale)), glm::ivec2(1), whole);
    // Image rows count downwards while the offset is positive upwards, hence only x changes its
    // sign. In the example above, at scale 0.5 and offset (50, 0), x is ((200 - 100) / 2 - 50) /
    // 0.5 = 0, the left edge.
    const Vec2 topLeft = ((Size() - window) / 2.0f + Vec2(-offset.x, offset.y)) / scale;
    // Rounding could push the cut a pixel past the edge; since size never exceeds the whole, the
    // upper bound here isn't negative.
    const glm::ivec2 start = glm::clamp(glm::ivec2(glm::round(topLeft)), glm::ivec2(0), whole - size);

    constexpr std::size_t channels = 4;
    PixelImage cut{size.x, size.y, {}, image.multiplied};
    for (std::size_t row = start.y; row < static_cast<std::size_t>(start.y + size.y); ++row) {
        const auto first = image.pixels.begin() + (row * image.width + start.x) * channels;
        cut.pixels.insert(cut.pixels.end(), first, first + size.x * channels);
    }
    return cut;
}

}
