#pragma once
#include "engine/draw/Texture.h"

namespace kivo {

// Reads PNG, JPEG and SVG bytes from anywhere, a drawing in its natural size. Nothing for what is broken or of
// unreasonable size. May run on any thread.
PixelImage DecodePicture(std::string_view bytes);
bool WritePng(const PixelImage& image, const std::string& file);
std::string EncodePng(const PixelImage& image);
std::string EncodeJpeg(const PixelImage& image, int quality = 85);
PixelImage Resize(const PixelImage& image, int width, int height); // smooth in both directions

// A drawing made of shapes, to be rendered in any size. Between two renderings it is only its text: taken apart, it
// would need a hundred times the room.
class VectorPicture {
public:
    static std::shared_ptr<VectorPicture> Parse(std::string_view svg); // nothing for what is broken
    Vec2 Size() const { return size; }
    PixelImage Render(int width, int height) const;

private:
    std::string svg;
    Vec2 size{0, 0};
};

// The file of a picture's resource, "Cards/Hearts_12": it stands below content/pictures. Empty if there is none.
std::string PictureFile(std::string_view resource);

}
