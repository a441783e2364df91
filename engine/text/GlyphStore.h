#pragma once
#include "engine/draw/Atlas.h"
#include "engine/text/FontStore.h"

namespace kivo {

// A glyph at one size, in the shared atlas. Distances are pixels from the pen.
struct GlyphImage {
    AtlasPiece piece;
    float left = 0, top = 0, width = 0, height = 0; // empty for blanks
    bool colored = false;
};

// Draws glyphs at the very size in which they appear and keeps them.
class GlyphStore {
public:
    static GlyphStore& Get();
    static bool IsFine(const StyledFace& face, float pixels) { return pixels < 48 && !face.face->colored; }
    static constexpr float largest = 160; // pixels
    static constexpr int phases = 4;      // letters stand on quarters of a pixel, so that small type is evenly spaced

    // Type larger than `largest` comes at that size, to be stretched.
    const GlyphImage& Find(const StyledFace& face, std::uint32_t glyph, float pixels, int phase);

private:
    std::unordered_map<std::uint64_t, GlyphImage> images;
    std::uint32_t generation = 0; // of the atlas
};

// The pixels of one glyph, before they go to the atlas.
struct GlyphPixels {
    PixelImage image;
    int left = 0, top = 0;
};
GlyphPixels DrawGlyph(const StyledFace& face, std::uint32_t glyph, float pixels, int phase);

}
