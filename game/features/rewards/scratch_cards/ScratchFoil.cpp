/*
 * Erases a picture along strokes and measures how much is gone. Rub lowers the amount left of each
 * pixel it touches and redraws that pixel from the untouched original; Erased reads the same
 * amounts. They never rise, so foil doesn't come back.
 */
#include "game/features/rewards/scratch_cards/ScratchFoil.h"

namespace kivo {

ScratchFoil::ScratchFoil(PixelImage picture)
    : whole(picture)
    , shown(std::move(picture))
    , left(static_cast<std::size_t>(whole.width) * whole.height, 255) {}

bool ScratchFoil::Rub(Vec2 from, Vec2 to, float radius) {
    // Rows count from the top but points from the bottom: in a picture 200 high, y 0.25 is row
    // 150.
    const auto inPixels = [this](Vec2 p) { return Vec2(p.x * whole.width, (1 - p.y) * whole.height); };
    const Vec2 a = inPixels(from), b = inPixels(to), along = b - a;
    // The lower bound avoids a division by zero when a press gives two equal points.
    const float reach = radius * whole.width, length2 = std::max(along.x * along.x + along.y * along.y, 1e-6f);
    const Vec2 size(whole.width, whole.height);
    const Vec2 low = glm::clamp(glm::min(a, b) - reach, Vec2(0), size),
               high = glm::clamp(glm::max(a, b) + reach, Vec2(0), size);

    bool changed = false;
    for (int y = static_cast<int>(low.y); y < static_cast<int>(high.y); ++y)
        for (int x = static_cast<int>(low.x); x < static_cast<int>(high.x); ++x) {
            const std::size_t pixel = static_cast<std::size_t>(y) * whole.width + x;
            if (left[pixel] == 0)
                continue;
            const float dx = x - a.x, dy = y - a.y;
            // The nearest point of the stroke, 0 at its start and 1 at its end; the clamp rounds
            // off both ends.
            const float t = std::clamp((dx * along.x + dy * along.y) / length2, 0.0f, 1.0f);
            // Foil tears: its edge follows a grain of its own.
            const float grain = 2 + std::sin(x * 0.55f + y * 0.21f) + std::sin(y * 0.43f - x * 0.17f);
            const float outside = std::hypot(dx - along.x * t, dy - along.y * t) + grain - reach;
            // All foil stays from the edge outwards and none from 1.5 pixels inside it; halfway,
            // at -0.75, 127 stays.
            const auto stays = static_cast<std::uint8_t>(std::clamp(1 + outside / 1.5f, 0.0f, 1.0f) * 255);
            if (stays >= left[pixel])
                continue;
            left[pixel] = stays;
            // Scaled from the original, so repeated rubs don't add up rounding losses.
            for (std::size_t i = pixel * 4 + (whole.multiplied ? 0 : 3); i < pixel * 4 + 4; ++i)
                shown.pixels[i] = static_cast<std::uint8_t>(whole.pixels[i] * stays / 255);
            changed = true;
        }
    return changed;
}

float ScratchFoil::Erased(Rect area) const {
    constexpr int every = 3; // pixels; as good as all of them
    int looked = 0, gone = 0;
    for (int y = static_cast<int>((1 - area.Max().y) * whole.height); y < (1 - area.min.y) * whole.height; y += every)
        for (int x = static_cast<int>(area.min.x * whole.width); x < area.Max().x * whole.width; x += every) {
            ++looked;
            // A pixel counts as gone when less than about half its foil is left.
            gone += left[static_cast<std::size_t>(y) * whole.width + x] < 128;
        }
    return looked > 0 ? static_cast<float>(gone) / looked : 1;
}

}
