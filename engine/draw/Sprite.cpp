#include "engine/draw/Sprite.h"
#include "engine/core/Log.h"
#include "engine/core/Missing.h"
#include "engine/core/Templates.h"
#include "engine/draw/Pictures.h"

#include <pugixml.hpp>
#include <sstream>

namespace kivo {

struct Sprite::Source {
    std::shared_ptr<VectorPicture> drawing; // one of these three
    PixelImage photo;
    std::shared_ptr<Texture> texture;
    PixelImage outline; // small, drawn when first asked

    std::map<int, AtlasPiece> sizes; // by half doublings of the standard scale
    std::uint32_t generation = 0;
    float standard = 0;
};

namespace {

float standardScale = 1;

// What everybody sees where a picture is broken.
PixelImage BrokenPicture() {
    constexpr int size = 64, field = 16;
    PixelImage image{size, size, std::vector<std::uint8_t>(size * size * 4, 255)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
            if ((x / field + y / field) % 2 == 0)
                image.pixels[static_cast<std::size_t>(y * size + x) * 4 + 1] = 0;
            else
                for (int channel = 0; channel < 3; ++channel)
                    image.pixels[static_cast<std::size_t>(y * size + x) * 4 + channel] = 40;
    return image;
}

template <class Vector> void ReadNumbers(const char* text, Vector& value) {
    std::istringstream stream(text);
    for (int i = 0; i < Vector::length(); ++i)
        stream >> value[i];
}

}

void Sprite::SetStandardScale(float pixelsPerUnit) {
    if (pixelsPerUnit > 0)
        standardScale = pixelsPerUnit;
}

static std::map<std::string, std::shared_ptr<Sprite>, std::less<>> known;

void Sprite::ForgetUnused() {
    std::erase_if(known, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::shared_ptr<Sprite> Sprite::Load(std::string_view resource) {
    const auto found = known.find(resource);
    if (found != known.end())
        return found->second;

    const std::string file = PictureFile(resource);
    if (file.empty())
        return nullptr; // asked for again next time: pictures may arrive while the program runs

    const std::string bytes = Content::ReadText(file);
    const auto sprite = std::make_shared<Sprite>();
    sprite->name = std::string(resource);
    sprite->source = std::make_shared<Source>();
    if (file.ends_with(".svg")) {
        sprite->source->drawing = VectorPicture::Parse(bytes);
        if (sprite->source->drawing)
            sprite->size = sprite->source->drawing->Size();
        pugi::xml_document document;
        document.load_buffer(bytes.data(), bytes.size());
        ReadNumbers(document.document_element().attribute("data-border").as_string("0 0 0 0"), sprite->border);
        ReadNumbers(document.document_element().attribute("data-pivot").as_string("0.5 0.5"), sprite->pivot);
    } else
        sprite->source->photo = DecodePicture(bytes);
    if (!sprite->source->drawing && sprite->source->photo.IsEmpty()) {
        Log::Error(file + ": this picture is broken");
        sprite->source->photo = BrokenPicture();
    }
    if (!sprite->source->drawing)
        sprite->size = {sprite->source->photo.width, sprite->source->photo.height};
    known.emplace(resource, sprite);
    return sprite;
}

std::shared_ptr<Sprite> Sprite::FromImage(PixelImage image) {
    if (image.IsEmpty())
        return nullptr;
    const auto sprite = std::make_shared<Sprite>();
    sprite->size = {image.width, image.height};
    sprite->source = std::make_shared<Source>();
    sprite->source->photo = std::move(image);
    return sprite;
}

std::shared_ptr<Sprite> Sprite::FromTexture(std::shared_ptr<Texture> texture, Vec4 border) {
    if (!texture)
        return nullptr;
    const auto sprite = std::make_shared<Sprite>();
    sprite->size = {texture->Width(), texture->Height()};
    sprite->border = border;
    sprite->source = std::make_shared<Source>();
    sprite->source->texture = std::move(texture);
    return sprite;
}

float Sprite::AlphaAt(Vec2 place) const {
    constexpr int side = 64;
    if (source->texture)
        return 1;
    if (source->outline.IsEmpty())
        source->outline = source->drawing ? source->drawing->Render(side, side) : Resize(source->photo, side, side);
    const glm::ivec2 at = glm::clamp(glm::ivec2(place * static_cast<float>(side)), 0, side - 1);
    const auto pixel = static_cast<std::size_t>((side - 1 - at.y) * side + at.x);
    return static_cast<float>(source->outline.pixels[pixel * 4 + 3]) / 255;
}

const AtlasPiece& Sprite::Pixels(float pixelsPerUnit) const {
    return PixelsOfStep(pixelsPerUnit, 0);
}
const AtlasPiece& Sprite::PixelsInMotion(float pixelsPerUnit) const {
    return PixelsOfStep(pixelsPerUnit, 2);
}

const AtlasPiece& Sprite::PixelsOfStep(float pixelsPerUnit, int mayBeLarger) const {
    if (source->generation != Atlas::Generation() || source->standard != standardScale) {
        source->sizes.clear();
        source->generation = Atlas::Generation();
        source->standard = standardScale;
    }
    if (source->texture) {
        AtlasPiece& piece = source->sizes[0];
        piece.texture = source->texture;
        piece.width = source->texture->Width();
        piece.height = source->texture->Height();
        return piece;
    }

    constexpr float smallest = 12, largest = 2048; // pixels of the longer side
    const float longer = std::max(size.x, size.y);
    const float wanted = std::clamp(pixelsPerUnit, smallest / longer, std::max(largest / longer, smallest / longer));
    const int step = static_cast<int>(std::ceil(2 * std::log2(wanted / standardScale) - 0.05f));
    const auto found = source->sizes.lower_bound(step);
    if (found != source->sizes.end() && found->first <= step + mayBeLarger)
        return found->second;

    const float scale = standardScale * std::exp2(static_cast<float>(step) / 2);
    const int width = std::max(1, static_cast<int>(std::lround(size.x * scale)));
    const int height = std::max(1, static_cast<int>(std::lround(size.y * scale)));
    const PixelImage& photo = source->photo;
    if (source->drawing)
        return source->sizes.emplace(step, Atlas::Add(source->drawing->Render(width, height))).first->second;
    const bool smaller = width < photo.width; // photographs have no more pixels than they have
    return source->sizes.emplace(step, Atlas::Add(smaller ? Resize(photo, width, height) : photo)).first->second;
}

void ReadField(std::shared_ptr<Sprite>& field, const FieldSource& source) {
    const std::string_view resource = source.Text();
    field = resource.empty() ? nullptr : Sprite::Load(resource);
    if (field || resource.empty())
        return;
    LogMissing(source, "there is no picture " + std::string(resource));
    static const auto broken = Sprite::FromImage(BrokenPicture());
    field = broken;
}

}
