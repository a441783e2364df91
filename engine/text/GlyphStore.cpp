/*
 * Draws glyphs with FreeType and keeps the pictures in the shared atlas. Find rounds the size and
 * looks the glyph up under a packed key; for a new one DrawGlyph makes the pixels, AddRim
 * surrounds them and Atlas::Add takes them in. Colour glyphs are scaled from a fixed size, the
 * others rendered from outlines as white with varying alpha. A reference from Find holds until a
 * later call meets a new generation of the atlas and empties the store.
 */
#include "engine/text/GlyphStore.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace kivo {

// Emoji are pictures of one size; each pixel becomes the mean of what it covers.
static GlyphPixels ShrinkEmoji(const FT_GlyphSlot slot, float scale) {
    const FT_Bitmap& from = slot->bitmap;
    GlyphPixels result;
    result.left = static_cast<int>(std::lround(static_cast<float>(slot->bitmap_left) * scale));
    result.top = static_cast<int>(std::lround(static_cast<float>(slot->bitmap_top) * scale));
    const auto sourceWidth = static_cast<int>(from.width), sourceHeight = static_cast<int>(from.rows);
    const int width = std::max(1, static_cast<int>(std::lround(static_cast<float>(sourceWidth) * scale)));
    const int height = std::max(1, static_cast<int>(std::lround(static_cast<float>(sourceHeight) * scale)));
    result.image = {width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height) * 4)};

    struct Cover {
        int first, last;
        float firstPart, lastPart;
    };
    const auto cover = [](int i, int count, int sourceCount) {
        // With 10 source pixels for 4, step is 2.5 and pixel 1 covers 2.5 to 5: first is 2 with a
        // part of 0.5, last is 4 with a part of 1.
        const float step = static_cast<float>(sourceCount) / static_cast<float>(count);
        const float begin = static_cast<float>(i) * step, end = begin + step;
        const int first = static_cast<int>(begin);
        // Rounding may push end past the last source pixel; the limit keeps reads inside the
        // bitmap.
        const int last = std::min(static_cast<int>(std::ceil(end)) - 1, sourceCount - 1);
        return Cover{first, last, static_cast<float>(first + 1) - begin, end - static_cast<float>(last)};
    };
    std::uint8_t* to = result.image.pixels.data();
    for (int y = 0; y < height; ++y) {
        const Cover rows = cover(y, height, sourceHeight);
        for (int x = 0; x < width; ++x, to += 4) {
            const Cover columns = cover(x, width, sourceWidth);
            float sum[4] = {}, weight = 0;
            for (int v = rows.first; v <= rows.last; ++v)
                for (int u = columns.first; u <= columns.last; ++u) {
                    const float part =
                        std::min(v == rows.first ? rows.firstPart : 1.0f, v == rows.last ? rows.lastPart : 1.0f) *
                        std::min(u == columns.first ? columns.firstPart : 1.0f,
                                 u == columns.last ? columns.lastPart : 1.0f);
                    const std::uint8_t* pixel = from.buffer + v * from.pitch + u * 4;
                    for (int i = 0; i < 4; ++i)
                        sum[i] += part * static_cast<float>(pixel[i]);
                    weight += part;
                }
            // From blue, green, red multiplied by alpha.
            const float alpha = sum[3] / weight;
            // 2 - i puts red first. A mean of 100 under an alpha of 128 becomes 100 * 255 / 128 =
            // 199; an alpha of 0 has no colour to restore and would divide by zero.
            for (int i = 0; i < 3; ++i)
                to[i] = static_cast<std::uint8_t>(alpha > 0 ? std::min(255.0f, sum[2 - i] / weight * 255 / alpha + 0.5f)
                                                            : 0);
            to[3] = static_cast<std::uint8_t>(alpha + 0.5f);
        }
    }
    return result;
}

// An empty rim keeps the edges of turned and scaled letters smooth.
static void AddRim(GlyphPixels& glyph) {
    const PixelImage& from = glyph.image;
    if (from.IsEmpty())
        return;
    PixelImage to{from.width + 2, from.height + 2, {}};
    to.pixels.resize(static_cast<std::size_t>(to.width * to.height) * 4);
    // The rim is transparent white, so that blending it with a white letter's edge changes only
    // the alpha.
    for (std::size_t i = 0; i < to.pixels.size(); ++i)
        to.pixels[i] = i % 4 == 3 ? 0 : 255;
    for (int y = 0; y < from.height; ++y)
        std::copy_n(from.pixels.begin() + y * from.width * 4, from.width * 4,
                    to.pixels.begin() + ((y + 1) * to.width + 1) * 4);
    glyph.image = std::move(to);
    // The letter must not move: the picture now begins one pixel further left and, as top counts
    // upwards, one higher.
    --glyph.left;
    ++glyph.top;
}

GlyphPixels DrawGlyph(const StyledFace& styled, std::uint32_t glyph, float pixels, int phase) {
    const FT_Face face = styled.face->outlines;
    if (styled.face->colored) {
        if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0 ||
            face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || face->glyph->bitmap.width == 0)
            return {};
        return ShrinkEmoji(face->glyph, pixels / static_cast<float>(face->size->metrics.x_ppem));
    }
    // Sizes are in 64ths of a point, and at 72 dots per inch a point is a pixel: 12.25 becomes
    // 784.
    FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(std::lround(pixels * 64)), 72, 72);
    // Embedded bitmaps are refused, since fattening, slanting and shifting need an outline.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    FT_Outline& outline = face->glyph->outline;
    if (styled.fatten)
        FT_Outline_Embolden(&outline, static_cast<FT_Pos>(pixels * 64 / 26));
    if (styled.slant) {
        // 0x3600 of 0x10000 is about 0.21: a point 100 units above the line moves 21 to the right.
        const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    // Phase 3 shifts by 3 * 64 / 4 = 48 units, three quarters of a pixel; it has to come before
    // rendering.
    FT_Outline_Translate(&outline, phase * 64 / GlyphStore::phases, 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0)
        return {};

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    GlyphPixels result;
    result.left = face->glyph->bitmap_left;
    result.top = face->glyph->bitmap_top;
    result.image.width = static_cast<int>(bitmap.width);
    result.image.height = static_cast<int>(bitmap.rows);
    result.image.pixels.assign(static_cast<std::size_t>(bitmap.width) * bitmap.rows * 4, 255);
    std::uint8_t* alpha = result.image.pixels.data() + 3;
    for (unsigned y = 0; y < bitmap.rows; ++y)
        for (unsigned x = 0; x < bitmap.width; ++x, alpha += 4)
            *alpha = bitmap.buffer[static_cast<int>(y) * bitmap.pitch + static_cast<int>(x)];
    return result;
}

GlyphStore& GlyphStore::Get() {
    static GlyphStore* store = new GlyphStore;
    return *store;
}

const GlyphImage& GlyphStore::Find(const StyledFace& face, std::uint32_t glyph, float pixels, int phase) {
    // Neighbouring sizes that nobody can tell apart share their pictures.
    const float step = pixels < 32 ? 0.25f : pixels < 64 ? 0.5f : 1.0f;
    // 13.1 becomes 13, 40.3 becomes 40.5 and 100.4 becomes 100.
    const float size = std::clamp(std::round(pixels / step) * step, 2.0f, largest);
    if (generation != Atlas::Generation()) {
        images.clear();
        generation = Atlas::Generation();
    }
    // The size is a multiple of a quarter, so 12.25 is kept exactly as 49; the largest, 640, fits
    // the 12 bits before the phase. The phase has two bits and must stay below 4, and the face's
    // number must fit the upper 16.
    const std::uint64_t key = static_cast<std::uint64_t>(glyph) | static_cast<std::uint64_t>(size * 4) << 32 |
        static_cast<std::uint64_t>(phase) << 44 | static_cast<std::uint64_t>(face.fatten) << 46 |
        static_cast<std::uint64_t>(face.slant) << 47 | static_cast<std::uint64_t>(face.face->number) << 48;
    const auto [found, isNew] = images.try_emplace(key);
    GlyphImage& image = found->second;
    if (isNew) {
        GlyphPixels drawn = DrawGlyph(face, glyph, size, phase);
        AddRim(drawn);
        image.colored = face.face->colored;
        // Blanks such as spaces stay in the store with no size, so they aren't drawn again.
        if (!drawn.image.IsEmpty()) {
            image.piece = Atlas::Add(drawn.image);
            image.left = static_cast<float>(drawn.left);
            image.top = static_cast<float>(drawn.top);
            image.width = static_cast<float>(drawn.image.width);
            image.height = static_cast<float>(drawn.image.height);
        }
    }
    return image;
}

}
