#pragma once
#include "engine/core/Math.h"

#include <memory>
#include <string>
#include <vector>

namespace kivo {

// Pixels in the memory of the program: 8 bits each of red, green, blue, alpha, rows from the top.
struct PixelImage {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    bool IsEmpty() const { return pixels.empty(); }
};

// A picture on the graphics card. Colours are stored multiplied by their alpha.
class Texture {
public:
    static std::shared_ptr<Texture> FromImage(const PixelImage& image, bool smooth = true);
    // PNG, JPEG or SVG bytes from anywhere. None for bytes that are no picture or a picture of unreasonable size.
    static std::shared_ptr<Texture> FromFileBytes(std::string_view bytes);
    static std::shared_ptr<Texture> CreateTarget(int width, int height, bool depth = false, int samples = 0);
    ~Texture();

    int Width() const { return width; }
    int Height() const { return height; }
    unsigned Handle() const { return handle; }
    void Update(int x, int y, const PixelImage& part);
    PixelImage ReadBack() const;

private:
    friend class Renderer;
    Texture() = default;
    unsigned handle = 0, frameBuffer = 0, depthBuffer = 0;
    int width = 0, height = 0, samples = 0;
};

// Small pictures share the pages of one array texture, so that a whole screen of sprites, glyphs and emoji is drawn in
// few calls. What is too large for a page has a texture of its own.
struct AtlasPiece {
    std::shared_ptr<Texture> texture; // only for pictures of their own
    float page = -1;                  // of the atlas; -1 with a texture of one's own
    Rect uv{{0, 0}, {1, 1}};          // lower left corner and size
    int width = 0, height = 0;
};

class Atlas {
public:
    static AtlasPiece Add(const PixelImage& image); // with a border of its own edge colours
    static AtlasPiece White();                      // for plain colours: drawing them needs no other texture
};

}
