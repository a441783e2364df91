/*
 * Gives a graphic a shadow or an outline by rewriting its mesh: shifted, tinted copies come first
 * and the untouched corners last. Shadow takes one step and Outline eight, through the same
 * helper. Changed settings mark the graphic dirty.
 */
#include "engine/ui/Effects.h"

namespace kivo {

KIVO_COMPONENT(Shadow)
KIVO_COMPONENT(Outline)

void Shadow::Describe(Fields& f) {
    f("color", color)("offset", offset);
}
void Outline::Describe(Fields& f) {
    // The offset is left out, as the outline's steps come from the width alone.
    f("color", color)("width", width);
}

void Shadow::MarkGraphic() const {
    if (const auto graphic = GetComponent<Graphic>())
        graphic->MarkDirty();
}
void Shadow::SetOffset(Vec2 value) {
    offset = value;
    MarkGraphic();
}
void Shadow::SetColor(Color value) {
    color = value;
    MarkGraphic();
}

// Puts moved copies in this colour before the corners, as opaque as these are.
static void AddBehind(MeshData& mesh, const Color& color, std::span<const Vec2> steps) {
    const MeshData front = mesh;
    mesh.Clear();
    const std::uint32_t tone = color.Pack() & 0xFFFFFF;
    for (const Vec2 step : steps) {
        const std::size_t first = mesh.vertices.size();
        mesh.Append(front);
        for (std::size_t i = first; i < mesh.vertices.size(); ++i) {
            Vertex& vertex = mesh.vertices[i];
            // The top byte is the alpha: a corner with 200 under a colour with alpha 0.5 gives
            // 100, so faded graphics cast fainter copies.
            const auto alpha = static_cast<std::uint32_t>(static_cast<float>(vertex.color >> 24) * color.a);
            vertex.position += Vec3(step, 0);
            vertex.color = tone | alpha << 24;
        }
    }
    mesh.Append(front);
}

void Shadow::Modify(MeshData& mesh) {
    AddBehind(mesh, color, {&offset, 1});
}

void Outline::Modify(MeshData& mesh) {
    // About the root of one half, which makes the diagonal steps as long as the straight ones.
    constexpr float slant = 0.7071f;
    Vec2 steps[] = {{1, 0},  {slant, slant},   {0, 1},  {-slant, slant},
                    {-1, 0}, {-slant, -slant}, {0, -1}, {slant, -slant}};
    for (Vec2& step : steps)
        step *= width;
    AddBehind(mesh, color, steps);
}

}
