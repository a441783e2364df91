/*
 * Turns sprites and textures into corners for drawing, and answers the layout, the pointer and
 * masks from the same sprite. BuildMesh fetches an atlas piece at a fitting resolution and then
 * takes one way by type: sliced, tiled, a whole quad, a quad cut along one axis or a fan.
 * DrawnRect serves drawing, hit testing and masks alike, so that they agree where the aspect is
 * preserved.
 */
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(Image)
KIVO_COMPONENT(RawImage)

void Image::Describe(Fields& f) {
    Graphic::Describe(f);
    f("sprite", sprite)("plain", plain)("type", type)("preserveAspect", preserveAspect)("fillCenter", fillCenter);
    f("pixelsPerUnitMultiplier", pixelsPerUnitMultiplier)("fillMethod", fillMethod)("fillOrigin", fillOrigin);
    f("fillClockwise", fillClockwise)("fillAmount", fillAmount);
    f("alphaHitThreshold", alphaHitThreshold);
}

void Image::SetSprite(std::shared_ptr<Sprite> value) {
    if (value == sprite)
        return;
    sprite = std::move(value);
    MarkDirty();
    // The preferred size comes from the sprite, so the layout has to ask again.
    if (IsActiveAndEnabled())
        Layout::Mark(GetRect());
}

void Image::SetOverrideSprite(std::shared_ptr<Sprite> value) {
    if (value == overrideSprite)
        return;
    overrideSprite = std::move(value);
    MarkDirty();
}

void Image::SetFillAmount(float amount) {
    // Clamped before the comparison: 1.2 on a full image becomes 1 and builds nothing anew.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (std::exchange(fillAmount, amount) != amount)
        MarkDirty();
}

LayoutSize Image::GetLayoutSize(Axis axis) const {
    const auto& shown = GetSprite();
    if (!shown)
        return {};
    const int i = static_cast<int>(axis);
    if (type == ImageType::Simple || type == ImageType::Filled)
        return {0, shown->Size()[i], -1};
    // Prefers just the two borders along the axis, which lie two entries apart: 12 and 8 at a
    // multiplier of 2 give 10.
    return {0, (shown->Border()[i] + shown->Border()[i + 2]) / pixelsPerUnitMultiplier, -1};
}

bool Image::HitTest(Vec2 localPoint) const {
    if (alphaHitThreshold <= 0 || !GetSprite() || type == ImageType::Sliced || type == ImageType::Tiled)
        return true;
    const Rect rect = DrawnRect();
    // Points in the margin left by a preserved aspect miss; others become shares of the drawn
    // area, from 0 to 1.
    return rect.Contains(localPoint) && GetSprite()->AlphaAt((localPoint - rect.min) / rect.size) >= alphaHitThreshold;
}

Rect Image::DrawnRect() const {
    Rect rect = GetRect().GetRect();
    if (!preserveAspect || !GetSprite() || type == ImageType::Sliced || type == ImageType::Tiled)
        return rect;
    const Vec2 natural = GetSprite()->Size();
    if (natural.x <= 0 || natural.y <= 0)
        return rect;
    // The smaller factor lets both sides fit: 200 by 100 in a square of 100 becomes 100 by 50,
    // with 25 free above and below.
    const Vec2 size = natural * std::min(rect.size.x / natural.x, rect.size.y / natural.y);
    return {rect.Center() - size * 0.5f, size};
}

// How many pixels a unit of the sprite takes when it is stretched over the rectangle.
static float PixelsFor(const Sprite& sprite, Vec2 size, float pixelsPerUnit) {
    const Vec2 stretch = size / glm::max(sprite.Size(), Vec2(0.001f));
    // The more stretched axis decides, so neither is short of pixels: 100 by 100 shown at 200 by
    // 300 with 2 pixels a unit asks for 6.
    return pixelsPerUnit * std::max(stretch.x, stretch.y);
}

void Image::BuildMesh(MeshData& mesh, float pixelsPerUnit) {
    // Reset before the early returns, or MainTexture would go on giving out the texture of an
    // earlier build.
    texture = nullptr;
    const Rect rect = DrawnRect();
    if (rect.size.x <= 0 || rect.size.y <= 0)
        return;
    const auto& shown = GetSprite();
    if (!shown && !plain)
        return;
    const bool bordered = type == ImageType::Sliced || type == ImageType::Tiled;
    const AtlasPiece piece = !shown ? Atlas::White()
                                    : shown->Pixels(bordered ? pixelsPerUnit / pixelsPerUnitMultiplier
                                                             : PixelsFor(*shown, rect.size, pixelsPerUnit));
    texture = piece.texture;

    if (shown && type == ImageType::Sliced)
        return mesh.AddSliced(rect, *shown, piece, 1 / pixelsPerUnitMultiplier, color, fillCenter);
    if (shown && type == ImageType::Tiled)
        return AddTiled(mesh, piece);
    if (type != ImageType::Filled || fillAmount >= 1)
        return mesh.AddQuad(rect, piece.uv, piece.page, color);
    if (fillAmount <= 0)
        return;
    if (fillMethod != FillMethod::Horizontal && fillMethod != FillMethod::Vertical)
        return AddRadial(mesh, piece);
    const int axis = fillMethod == FillMethod::Horizontal ? 0 : 1;
    const bool fromEnd = axis == 0 ? fillOrigin == FillOrigin::Right : fillOrigin == FillOrigin::Top;
    // Cuts place and picture alike, so the picture is uncovered and not squeezed: a quarter from
    // the end of 0 to 100 leaves 75 to 100.
    const auto cut = [&](Rect part) {
        if (fromEnd)
            part.min[axis] += part.size[axis] * (1 - fillAmount);
        part.size[axis] *= fillAmount;
        return part;
    };
    mesh.AddQuad(cut(rect), cut(piece.uv), piece.page, color);
}

void Image::AddTiled(MeshData& mesh, const AtlasPiece& piece) const {
    const Rect rect = GetRect().GetRect();
    constexpr float mostTiles = 64; // along an axis: a wrong size must not fill the memory
    // Tiles smaller than a 64th of the rectangle are enlarged to that, and 0.01 keeps the steps
    // above zero.
    const Vec2 tile =
        glm::max(GetSprite()->Size() / pixelsPerUnitMultiplier, glm::max(rect.size / mostTiles, Vec2(0.01f)));
    for (float y = 0; y < rect.size.y; y += tile.y)
        for (float x = 0; x < rect.size.x; x += tile.x) {
            // The last tile is cut together with its picture: tiles of 40 across 100 give 40, 40
            // and 20, the last with half the uv width.
            const Vec2 size = glm::min(tile, rect.size - Vec2(x, y));
            mesh.AddQuad({rect.min + Vec2(x, y), size}, {piece.uv.min, piece.uv.size * size / tile}, piece.page, color);
        }
}

// A fan around the point where filling turns, out to the rectangle's edge. Angles are those of a square.
void Image::AddRadial(MeshData& mesh, const AtlasPiece& piece) const {
    constexpr float pi = 3.14159265f;
    const auto quarter = static_cast<float>(static_cast<int>(fillOrigin)); // clockwise from below
    Vec2 center(0.5f);
    // Points from the starting side into the square: up for Bottom, right for Left, down for Top,
    // left for Right.
    float inwards = pi / 2 - quarter * pi / 2, sweep = 2 * pi;
    if (fillMethod == FillMethod::Radial180) {
        center -= Vec2(std::cos(inwards), std::sin(inwards)) * 0.5f;
        sweep = pi;
    } else if (fillMethod == FillMethod::Radial90) {
        inwards -= pi / 4;
        center -= Vec2(std::cos(inwards) > 0 ? 0.5f : -0.5f, std::sin(inwards) > 0 ? 0.5f : -0.5f);
        sweep = pi / 2;
    } else
        inwards += pi; // a full turn begins at its side
    const float turn = fillClockwise ? -1.0f : 1.0f;
    // A half or quarter turn is centred on the inward direction: clockwise from Bottom, Radial180
    // runs from pi to 0.
    const float begin = fillMethod == FillMethod::Radial360 ? inwards : inwards - turn * sweep / 2;

    // Room for the start, four corners and the end, kept in ascending order.
    float stops[7] = {0};
    int count = 1;
    for (int i = 0; i < 4; ++i) { // corners on the way
        const Vec2 corner = Vec2(i & 1, i >> 1) - center;
        if (glm::dot(corner, corner) < 1e-6f)
            continue;
        // The turn from the beginning to the corner, kept positive by the added 8 pi. Radial360
        // clockwise from Bottom meets the lower left corner at pi/4 and the upper left one at 3
        // pi/4, so half a fill has the stops 0, pi/4, 3 pi/4 and pi.
        const float way = std::fmod((std::atan2(corner.y, corner.x) - begin) * turn + 8 * pi, 2 * pi);
        if (way <= 1e-4f || way >= sweep * fillAmount - 1e-4f)
            continue;
        int at = count++;
        for (; stops[at - 1] > way; --at)
            stops[at] = stops[at - 1];
        stops[at] = way;
    }
    stops[count++] = sweep * fillAmount;

    const Rect rect = DrawnRect();
    const auto add = [&](Vec2 unit) {
        mesh.vertices.push_back({Vec3(rect.min + unit * rect.size, 0), color.Pack(),
                                 piece.uv.min + unit * piece.uv.size, piece.page, Vec4(0)});
    };
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    add(center);
    for (int i = 0; i < count; ++i) {
        const float angle = begin + turn * stops[i];
        const Vec2 way(std::cos(angle), std::sin(angle));
        float length = 2;
        // The nearest edge ahead ends the ray. A component near zero is left out, since rounding
        // could point it across the edge that holds the centre and give length 0.
        for (int axis = 0; axis < 2; ++axis)
            if (std::abs(way[axis]) > 1e-5f)
                length = std::min(length, ((way[axis] > 0 ? 1.0f : 0.0f) - center[axis]) / way[axis]);
        add(glm::clamp(center + way * length, Vec2(0), Vec2(1)));
        if (i > 0) {
            const auto last = first + static_cast<std::uint32_t>(i);
            mesh.indices.insert(mesh.indices.end(), {first, last, last + 1});
        }
    }
}

Cutout Image::Shape(float pixelsPerUnit) const {
    Cutout cut;
    const auto& shown = GetSprite();
    const Rect rect = DrawnRect();
    if (!shown || rect.size.x <= 0 || rect.size.y <= 0)
        return cut;
    const bool sliced = type == ImageType::Sliced;
    const AtlasPiece& piece =
        shown->Pixels(sliced ? pixelsPerUnit / pixelsPerUnitMultiplier : PixelsFor(*shown, rect.size, pixelsPerUnit));
    cut.page.x = piece.page; // a picture too large for the atlas only clips by its rectangle
    cut.uv = Vec4(piece.uv.min, piece.uv.size);
    const Mat4 toLocal = GetTransform().FromWorld();
    const auto row = [&](int axis) {
        // The matrix is stored by columns, so a row is gathered from four of them. Shifted and
        // divided, it takes a world position to 0 at one edge of the rectangle and 1 at the other.
        Vec4 r(toLocal[0][axis], toLocal[1][axis], toLocal[2][axis], toLocal[3][axis] - rect.min[axis]);
        return r / rect.size[axis];
    };
    cut.x = row(0);
    cut.y = row(1);
    if (!sliced)
        return cut;
    const Vec2 natural = glm::max(shown->Size(), Vec2(0.001f));
    for (int side = 0; side < 4; ++side) {
        const int axis = side % 2;
        const float both = (shown->Border()[axis] + shown->Border()[axis + 2]) / pixelsPerUnitMultiplier;
        cut.source[side] = shown->Border()[side] / natural[axis];
        // Borders wider together than the rectangle share it: 20 and 20 in a width of 30 become
        // 0.5 each, in 100 they are 0.2.
        cut.border[side] = shown->Border()[side] / pixelsPerUnitMultiplier / std::max(rect.size[axis], both);
    }
    return cut;
}

void RawImage::Describe(Fields& f) {
    Graphic::Describe(f);
    f("uvRect", uvRect);
}

void RawImage::SetTexture(std::shared_ptr<Texture> value) {
    texture = std::move(value);
    MarkDirty();
}

void RawImage::BuildMesh(MeshData& mesh, float) {
    // Page -1 marks corners without an atlas page, which take their texture from MainTexture.
    if (texture)
        mesh.AddQuad(GetRect().GetRect(), {{uvRect.x, uvRect.y}, {uvRect.z, uvRect.w}}, -1, color);
}

}
