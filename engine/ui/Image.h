#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_ENUM(ImageType, Simple, Sliced, Tiled, Filled)
KIVO_ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

// Where filling begins. Radial90 begins in a corner: Bottom is the lower left one, the others follow clockwise.
KIVO_ENUM(FillOrigin, Bottom, Left, Top, Right)

// Shows a sprite. Without one it shows nothing, but still takes hits; `plain` makes it an area of its colour instead.
class Image : public Graphic, public LayoutInput {
public:
    void Describe(Fields& f) override;

    const std::shared_ptr<Sprite>& GetSprite() const { return overrideSprite ? overrideSprite : sprite; }
    void SetSprite(std::shared_ptr<Sprite> value);
    // Shown instead of the own one until it is taken away with nothing.
    void SetOverrideSprite(std::shared_ptr<Sprite> value);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount);

    // Call MarkDirty after a change of these.
    bool plain = false;
    ImageType type = ImageType::Simple;
    bool preserveAspect = false;
    bool fillCenter = true;            // of a sliced image
    float pixelsPerUnitMultiplier = 1; // makes the borders of a sliced image smaller
    float alphaHitThreshold = 0;       // the pointer hits only what is at least so opaque; for simple images
    FillMethod fillMethod = FillMethod::Horizontal;
    FillOrigin fillOrigin = FillOrigin::Left;
    bool fillClockwise = true;

    LayoutSize GetLayoutSize(Axis axis) const override;
    bool HitTest(Vec2 localPoint) const override;

    // For masks: the shape of what it shows.
    Cutout Shape(float pixelsPerUnit) const;

protected:
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;
    std::shared_ptr<Texture> MainTexture() const override { return texture; }
    Rect DrawnRect() const; // smaller than the rectangle where the aspect is preserved

private:
    void AddTiled(MeshData& mesh, const AtlasPiece& piece) const;
    void AddRadial(MeshData& mesh, const AtlasPiece& piece) const;

    std::shared_ptr<Sprite> sprite, overrideSprite;
    std::shared_ptr<Texture> texture; // of a picture too large for the atlas
    float fillAmount = 1;
};

// Shows a texture as it is: photographs, rendered pictures, video.
class RawImage : public Graphic {
public:
    void Describe(Fields& f) override;
    const std::shared_ptr<Texture>& GetTexture() const { return texture; }
    void SetTexture(std::shared_ptr<Texture> value);
    Vec4 uvRect{0, 0, 1, 1}; // x, y, width, height; call MarkDirty after a change

protected:
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;
    std::shared_ptr<Texture> MainTexture() const override { return texture; }

private:
    std::shared_ptr<Texture> texture;
};

}
