#include "engine/draw/MaterialPictures.h"
#include "engine/core/Templates.h"
#include "engine/draw/Gl.h"
#include "engine/draw/LatePictures.h"
#include "engine/draw/Pictures.h"

namespace kivo {

namespace {

struct NamedPicture {
    std::string file;
    std::shared_ptr<Texture> token, picture;
    int readFor = -1; // the graphics context
    std::weak_ptr<PictureOrder> order;
};

std::vector<NamedPicture> namedPictures;

// Surfaces may be covered with it, again and again.
std::shared_ptr<Texture> Repeating(const PixelImage& image) {
    const std::shared_ptr<Texture> texture = Texture::FromImage(image);
    if (texture && GraphicsContext()) {
        glBindTexture(GL_TEXTURE_2D, texture->Handle());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
    }
    return texture;
}

std::optional<PixelImage> PixelsOf(NamedPicture& named) {
    const auto read = [file = named.file] { return DecodePicture(Content::ReadText(file)); };
    const std::shared_ptr<PictureOrder> order = named.order.lock();
    if (!LatePictures::AreAllowed() || (order && order->IsDone())) {
        named.order.reset();
        return order ? order->Take() : read();
    }
    if (!order)
        named.order = PictureOrder::Place(read);
    LatePictures::Miss();
    return std::nullopt;
}

}

std::shared_ptr<Texture> MaterialPictures::Name(std::string_view resource) {
    const std::string file = PictureFile(resource);
    if (file.empty())
        throw ContentError("there is no picture " + std::string(resource));
    const auto known = std::ranges::find(namedPictures, file, &NamedPicture::file);
    if (known != namedPictures.end())
        return known->token;
    return namedPictures.emplace_back(NamedPicture{file, Repeating({2, 2, std::vector<std::uint8_t>(16)})}).token;
}

std::shared_ptr<Texture> MaterialPictures::Read(const std::shared_ptr<Texture>& texture) {
    const auto named = std::ranges::find(namedPictures, texture, &NamedPicture::token);
    if (named == namedPictures.end())
        return texture;
    if (named->readFor == GraphicsContext())
        return named->picture;
    const std::optional<PixelImage> pixels = PixelsOf(*named);
    if (!pixels)
        return texture;
    named->readFor = GraphicsContext();
    named->picture = Repeating(*pixels);
    return named->picture;
}

}
