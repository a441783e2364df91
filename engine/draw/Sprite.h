#pragma once
#include "engine/core/Fields.h"
#include "engine/draw/Atlas.h"

namespace kivo {

// A picture of the content folder, "Icons/Coin" (an SVG file) or a photograph. Vector pictures are drawn anew for the
// size in which they appear, so they are crisp on every window.
class Sprite {
public:
    static std::shared_ptr<Sprite> Load(std::string_view resource); // none if missing; one shared object a path
    // Gives a picture that code draws a name, by which Load finds it as it finds those of files. It is drawn on other
    // threads, in each size in which it appears.
    static void Register(const std::string& resource, Vec2 size, std::function<PixelImage(int width, int height)> draw);
    static void ForgetUnused();                                 // those that nobody else holds
    static std::shared_ptr<Sprite> FromImage(PixelImage image); // joins the atlas
    static std::shared_ptr<Sprite> FromTexture(std::shared_ptr<Texture> texture, Vec4 border = Vec4(0));

    const std::string& Name() const { return name; }
    Vec2 Size() const { return size; }     // natural size in canvas units
    Vec4 Border() const { return border; } // left, bottom, right, top: these keep their size when the sprite is sliced

    // How opaque it is at a place across it, from 0 to 1: for pointers that should only hit what is seen.
    float AlphaAt(Vec2 place) const;

    // The pixels for a size of this many screen pixels a canvas unit. Sizes are rounded, so that a picture that grows
    // is drawn a few times and not every frame; the standard scale and its doubles are met exactly.
    const AtlasPiece& Pixels(float pixelsPerUnit) const;
    // The same for what comes nearer and moves away: pixels of up to twice the size serve as well as the exact ones, so
    // that nothing is drawn anew on the way.
    const AtlasPiece& PixelsInMotion(float pixelsPerUnit) const;
    static void SetStandardScale(float pixelsPerUnit); // set by the canvases' scaler

private:
    const AtlasPiece& PixelsOfStep(float pixelsPerUnit, int mayBeLarger) const;
    struct Source;
    std::string name;
    Vec2 size{0, 0};
    Vec4 border{0, 0, 0, 0};
    std::shared_ptr<Source> source;
};

void ReadField(std::shared_ptr<Sprite>& field, const FieldSource& source);

}
