/*
 * Gives materials a small token texture for each picture file and swaps it for the real picture
 * when that is first asked for. Name makes the tokens; Read looks them up in the shared map and
 * lets PixelsOf decide whether the pixels are read now or ordered from another thread.
 */
#include "engine/draw/MaterialPictures.h"
#include "engine/core/Templates.h"
#include "engine/draw/Gl.h"
#include "engine/draw/LatePictures.h"
#include "engine/draw/Pictures.h"

#include <unordered_map>

namespace kivo {

namespace {

struct NamedPicture {
    std::string file;
    std::shared_ptr<Texture> picture;
    // Differs from 0, which stands for no context, so the first Read fetches the picture even
    // then.
    int readFor = -1; // the graphics context
    std::weak_ptr<PictureOrder> order;
};

std::unordered_map<std::shared_ptr<Texture>, NamedPicture> namedPictures; // by their tokens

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
        // The order is let go first, because its pixels can be taken just once; a new context
        // later reads the file anew.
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
    // The map is keyed by token, so files are compared one by one. Names that lead to the same
    // file share a token.
    const auto known =
        std::ranges::find_if(namedPictures, [&](const auto& named) { return named.second.file == file; });
    if (known != namedPictures.end())
        return known->first;
    const std::shared_ptr<Texture> token = Repeating({2, 2, std::vector<std::uint8_t>(16)});
    namedPictures[token].file = file;
    return token;
}

std::shared_ptr<Texture> MaterialPictures::Read(const std::shared_ptr<Texture>& texture) {
    const auto found = namedPictures.find(texture);
    if (found == namedPictures.end())
        return texture;
    NamedPicture& named = found->second;
    if (named.readFor == GraphicsContext())
        return named.picture;
    const std::optional<PixelImage> pixels = PixelsOf(named);
    // readFor stays as it was, so the next call asks again.
    if (!pixels)
        return texture;
    named.readFor = GraphicsContext();
    named.picture = Repeating(*pixels);
    return named.picture;
}

}
