/*
 * Answers requests for a picture at some scale with pixels that are drawn in a few rounded sizes
 * and kept. A sprite's source either knows how to draw itself or holds a finished texture. A
 * request picks a step of size and looks among the kept pieces; failing that, Paint draws at once
 * or places an order, and until this is done a piece of another size, or the empty one, stands in.
 * The standard scale, shared by all sprites, decides which sizes the steps meet.
 */
#include "engine/draw/Sprite.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"
#include "engine/draw/KeptPieces.h"
#include "engine/draw/LatePictures.h"
#include "engine/draw/Pictures.h"

#include <pugixml.hpp>

namespace kivo {

using Draw = std::function<PixelImage(int width, int height)>; // on any thread

// Has either a way to draw or a texture. With a texture draw is empty, so AlphaAt and PixelsOfStep
// ask for the texture before anything else.
struct Sprite::Source {
    Draw draw;
    bool isPhoto = false;             // has no more pixels than its size says
    bool isIntricate = false;         // takes long in any size
    bool isSurface = false;           // stretches under texts, which would stand on nothing without it
    std::shared_ptr<Texture> texture; // in place of a way to draw it
    PixelImage outline;               // small, drawn when first asked

    AtlasPiece whole; // of a texture
    KeptPieces sizes;
    std::map<int, std::weak_ptr<PictureOrder>> orders; // by the longer side
    float standard = 0;

    std::optional<AtlasPiece> Paint(int width, int height); // nothing while it is late
    Vec2 TakePhoto(PixelImage image);                       // answers its size
};

Vec2 Sprite::Source::TakePhoto(PixelImage image) {
    // Shared, so that the copies of draw that orders take don't copy the pixels. Nothing writes to
    // the photo from here on, so several threads can read it.
    const auto photo = std::make_shared<PixelImage>(std::move(image));
    isPhoto = true;
    draw = [photo](int width, int height) { return width < photo->width ? Resize(*photo, width, height) : *photo; };
    return {photo->width, photo->height};
}

std::optional<AtlasPiece> Sprite::Source::Paint(int width, int height) {
    constexpr int quickArea = 200 * 200; // the one mark that changes under a finger comes without a flicker
    // The area counts, not the sides: 400 by 100 is 40000 and still quick.
    if (isSurface && !isIntricate && width * height <= quickArea && !sizes.Nearest(width))
        return Atlas::Add(draw(width, height)); // even if the frame is full
    std::optional<AtlasPiece> piece;
    std::weak_ptr<PictureOrder>& placed = orders[std::max(width, height)];
    // Only a weak pointer is kept: an order that its holders have dropped counts as never placed,
    // and a new one follows below.
    if (const std::shared_ptr<PictureOrder> order = placed.lock()) {
        // An unfinished order is taken only where lateness isn't allowed; otherwise the answer is
        // nothing until it is done.
        if (order->IsDone() || !LatePictures::AreAllowed())
            LatePictures::InTime([&] { piece = Atlas::Add(order->Take()); });
    } else {
        // Draws now where lateness isn't allowed, or where a small, simple picture has no kept
        // size to stand in. If the piece is still empty afterwards, an order takes over.
        if (!LatePictures::AreAllowed() || (width * height <= quickArea && !isIntricate && !sizes.Nearest(width)))
            LatePictures::InTime([&] { piece = Atlas::Add(draw(width, height)); });
        // The order has its own copy of draw, so it can be carried out even after this source is
        // gone.
        if (!piece)
            placed = PictureOrder::Place([draw = draw, width, height] { return draw(width, height); });
    }
    // Comes last, because placed refers to the entry that is erased here.
    if (piece)
        orders.erase(std::max(width, height));
    return piece;
}

namespace {

float standardScale = 1;

// What everybody sees where a picture is broken.
PixelImage BrokenPicture() {
    // Four by four fields of 16 pixels, all opaque: the even ones lose only their green and turn
    // magenta, the others are dark grey.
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

}

void Sprite::SetStandardScale(float pixelsPerUnit) {
    // PixelsOfStep divides by this scale and takes a logarithm of the result, so zero and less are
    // ignored.
    if (pixelsPerUnit > 0)
        standardScale = pixelsPerUnit;
}

static std::map<std::string, std::shared_ptr<Sprite>, std::less<>> known;

// Made at the first call, so Register also works from static initialisers that run before those of
// this file.
static auto& DrawnByCode() {
    static std::map<std::string, std::pair<Vec2, Draw>, std::less<>> pictures;
    return pictures;
}
void Sprite::Register(const std::string& resource, Vec2 size, Draw draw) {
    // A later picture replaces an earlier one of the same name, but a sprite that is already in
    // known keeps its old way to draw.
    DrawnByCode().insert_or_assign(resource, std::pair(size, std::move(draw)));
}

void Sprite::ForgetUnused() {
    // A count of 1 means that only the map holds it. The next Load makes such a sprite anew.
    std::erase_if(known, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::shared_ptr<Sprite> Sprite::Load(std::string_view resource) {
    const auto found = known.find(resource);
    if (found != known.end())
        return found->second;

    const auto sprite = std::make_shared<Sprite>();
    sprite->name = std::string(resource);
    sprite->source = std::make_shared<Source>();
    Source& source = *sprite->source;
    const auto drawn = DrawnByCode().find(resource);
    const std::string file = drawn == DrawnByCode().end() ? PictureFile(resource) : std::string();
    if (drawn != DrawnByCode().end()) {
        std::tie(sprite->size, source.draw) = drawn->second;
        // Keeps Paint from drawing it within the frame, however small it is, as long as late
        // pictures are allowed.
        source.isIntricate = true;
    } else if (file.empty()) {
        return nullptr; // asked for again next time: pictures may arrive while the program runs
    } else {
        const std::string bytes = Content::ReadText(file);
        // An SVG file that can't be parsed is tried as a photo, and if that fails too, it shows
        // the broken picture.
        if (const auto drawing = file.ends_with(".svg") ? VectorPicture::Parse(bytes) : nullptr) {
            sprite->size = drawing->Size();
            source.draw = [drawing](int width, int height) { return drawing->Render(width, height); };
            source.isIntricate = bytes.size() > 6000;
            pugi::xml_document document;
            document.load_buffer(bytes.data(), bytes.size());
            ReadField(sprite->border, *TextSource(document.document_element().attribute("data-border").as_string("0")));
            source.isSurface = sprite->border != Vec4(0);
        } else {
            PixelImage photo = DecodePicture(bytes);
            if (photo.IsEmpty())
                Log::Error(file + ": this picture is broken");
            sprite->size = source.TakePhoto(photo.IsEmpty() ? BrokenPicture() : std::move(photo));
        }
    }
    known.emplace(resource, sprite);
    return sprite;
}

std::shared_ptr<Sprite> Sprite::FromImage(PixelImage image) {
    if (image.IsEmpty())
        return nullptr;
    const auto sprite = std::make_shared<Sprite>();
    sprite->source = std::make_shared<Source>();
    sprite->size = sprite->source->TakePhoto(std::move(image));
    return sprite;
}

std::shared_ptr<Sprite> Sprite::FromTexture(std::shared_ptr<Texture> texture, Vec4 border) {
    if (!texture)
        return nullptr;
    const auto sprite = std::make_shared<Sprite>();
    sprite->size = {texture->Width(), texture->Height()};
    sprite->border = border;
    sprite->source = std::make_shared<Source>();
    // Has to come before the next line, which moves the texture away.
    sprite->source->whole = {.texture = texture, .width = texture->Width(), .height = texture->Height()};
    sprite->source->texture = std::move(texture);
    return sprite;
}

float Sprite::AlphaAt(Vec2 place) const {
    constexpr int side = 64;
    if (source->texture)
        return 1;
    PixelImage& outline = source->outline;
    if (outline.IsEmpty())
        outline = source->draw(side, side);
    // Not always 64 by 64: a photo no wider than that comes back in its own size.
    const glm::ivec2 pixels(outline.width, outline.height);
    const glm::ivec2 at = glm::clamp(glm::ivec2(place * Vec2(pixels)), glm::ivec2(0), pixels - 1);
    // The place counts from the bottom, the rows from the top: (0.5, 0) in 64 by 64 is column 32
    // of row 63, pixel 4064. A place of 1 is clamped to the last column or row.
    const auto pixel = static_cast<std::size_t>((pixels.y - 1 - at.y) * pixels.x + at.x);
    return static_cast<float>(outline.pixels[pixel * 4 + 3]) / 255;
}

const AtlasPiece& Sprite::Pixels(float pixelsPerUnit) const {
    return PixelsOfStep(pixelsPerUnit, 0);
}
const AtlasPiece& Sprite::PixelsInMotion(float pixelsPerUnit) const {
    return PixelsOfStep(pixelsPerUnit, 2);
}

const AtlasPiece& Sprite::PixelsOfStep(float pixelsPerUnit, int mayBeLarger) const {
    if (source->texture)
        return source->whole;
    if (std::exchange(source->standard, standardScale) != standardScale)
        source->sizes.ForgetOwnTextures(); // else those of a window's every size would stay

    constexpr float smallest = 12, largest = 2048; // pixels of the longer side
    const float longer = std::max(size.x, size.y);
    // A picture of 100 by 50 units is held between 0.12 and 20.48 pixels a unit, before the
    // rounding to steps.
    const float wanted = std::clamp(pixelsPerUnit, smallest / longer, std::max(largest / longer, smallest / longer));
    // Half doublings of the standard scale, rounded up, so that pixels are shrunk rather than
    // stretched. With a standard of 1, a wish for 1.5 gives ceil(1.17 - 0.05) = 2 and so a scale
    // of 2. The 0.05 lets a wish just above a step stay with it: 1.43 is served by 1.414.
    const int step = static_cast<int>(std::ceil(2 * std::log2(wanted / standardScale) - 0.05f));
    const auto pixelsAt = [&](int halfDoublings) {
        const float scale = standardScale * std::exp2(static_cast<float>(halfDoublings) / 2);
        const glm::ivec2 pixels = glm::max(glm::ivec2(glm::round(size * scale)), 1);
        // A photo is never enlarged: from its natural width on, all steps give the same full size
        // and share one piece.
        return source->isPhoto && pixels.x >= static_cast<int>(size.x) ? glm::ivec2(size) : pixels;
    };
    const glm::ivec2 pixels = pixelsAt(step), most = pixelsAt(step + mayBeLarger);
    const int side = std::max(pixels.x, pixels.y);
    if (const AtlasPiece* found = source->sizes.Find(side, std::max(most.x, most.y)))
        return *found;

    if (const std::optional<AtlasPiece> piece = source->Paint(pixels.x, pixels.y))
        return source->sizes.Keep(side, *piece);
    LatePictures::Miss();
    // Nothing is kept for the wanted side, so the next request asks Paint again and gets the exact
    // piece once the order is done.
    const AtlasPiece* standIn = source->sizes.Nearest(side);
    return standIn ? *standIn : Atlas::Empty();
}

void ReadField(std::shared_ptr<Sprite>& field, const FieldSource& source) {
    const std::string_view resource = source.Text();
    // An empty name clears the field without a word in the log; only a name that isn't found gets
    // the broken picture.
    field = resource.empty() ? nullptr : Sprite::Load(resource);
    if (field || resource.empty())
        return;
    source.LogMissing("there is no picture " + std::string(resource));
    static const auto broken = Sprite::FromImage(BrokenPicture());
    field = broken;
}

}
