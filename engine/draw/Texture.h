#pragma once
#include "engine/core/Math.h"

#include <memory>
#include <string>
#include <vector>

namespace kivo {

// Pixels in the memory of the program: 8 bits each of red, green, blue, alpha, rows from the top. A white glyph is
// (255, 255, 255, coverage), unless `multiplied` says that the colours are already multiplied by their alpha.
struct PixelImage {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    bool multiplied = false;
    bool IsEmpty() const { return pixels.empty(); }
};

// A picture on the graphics card. Colours are stored multiplied by their alpha; uv (0, 0) is the lower left corner.
class Texture {
public:
    static std::shared_ptr<Texture> FromImage(const PixelImage& image, bool smooth = true);
    // PNG, JPEG or SVG bytes from anywhere. None for bytes that are no picture or a picture of unreasonable size.
    static std::shared_ptr<Texture> FromFileBytes(std::string_view bytes);
    static std::shared_ptr<Texture> CreateTarget(int width, int height, bool depth = false, int samples = 0);
    ~Texture();
    Texture(const Texture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    unsigned Handle() const { return handle; }
    void Update(int x, int y, const PixelImage& part); // x and y from the upper left corner
    PixelImage ReadBack() const;
    void CopyTo(Texture& target, const class Material* through = nullptr) const; // scaled, into a render target

private:
    friend class Renderer;
    Texture() = default;
    void Resolve() const; // smooths a multisampled picture into the readable one
    unsigned handle = 0, frameBuffer = 0, depthBuffer = 0, sampledBuffer = 0, sampledFrameBuffer = 0;
    int width = 0, height = 0, samples = 0;
    int context = 0; // the window it belongs to
    bool mipmaps = false;
};

}
