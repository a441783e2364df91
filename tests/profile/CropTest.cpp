/*
 * Checks the size and place of the piece a crop window cuts from a photograph, using pixels that
 * tell their own position.
 */
#include "game/features/profile/photo/Crop.h"

#include <gtest/gtest.h>

namespace kivo {

// Each pixel says where it is, in steps of four.
static PixelImage Gridded(int width, int height) {
    // Steps of four keep a position within a byte: 999 / 4 is 249, while a side beyond 1024 would
    // wrap around.
    PixelImage image{width, height, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.pixels.insert(image.pixels.end(), {std::uint8_t(x / 4), std::uint8_t(y / 4), 0, 255});
    return image;
}

TEST(Crop, CutsWhatTheWindowShowsAndNeverLeavesThePhotograph) {
    const PixelImage photo = Gridded(1000, 800);
    Crop crop({1000, 800}, {400, 400});
    // At half size the photograph is 500 x 400, which leaves 50 to either side of the window. The
    // cut begins at column (1000 - 800) / 2 = 100.
    EXPECT_EQ(crop.MaxOffset(), Vec2(50, 0));
    EXPECT_EQ(crop.Cut(photo).width, 800);
    EXPECT_EQ(crop.Cut(photo).pixels[0], 100 / 4);

    crop.Zoom(1);
    crop.Move({5000, 5000}); // to the right and up: the window sees the lower left corner
    const PixelImage corner = crop.Cut(photo);
    EXPECT_EQ(corner.height, 333);
    EXPECT_EQ(corner.pixels[0], 0);
    EXPECT_EQ(corner.pixels[1], (800 - 333) / 4);

    // Zooming out narrows the room to move, so the offset is pulled back to its limit.
    crop.Zoom(0);
    EXPECT_EQ(crop.Offset(), Vec2(50, 0));
}

TEST(Crop, ASmallPhotographKeepsItsProportions) {
    const Crop crop({100, 50}, {300, 300});
    // The height decides: 300 / 50 enlarges six times. The cut still has the photograph's own 50
    // pixels.
    EXPECT_EQ(crop.Size(), Vec2(600, 300));
    EXPECT_EQ(crop.Cut(Gridded(100, 50)).width, 50);
}

}
