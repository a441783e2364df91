#include "engine/ui/Shadow.h"

namespace kivo {

KIVO_COMPONENT(Shadow)
KIVO_COMPONENT(Outline)

void Shadow::SetColor(Color value) {
    color = value;
    MarkGraphic();
}
void Shadow::SetOffset(Vec2 value) {
    offset = value;
    MarkGraphic();
}
void Shadow::MarkGraphic() {
    if (const auto graphic = Owner().GetComponent<Graphic>())
        graphic->MarkDirty();
}

// Puts moved copies in this colour behind the corners, as opaque as these are.
static void AddBehind(MeshData& mesh, const Color& color, std::span<const Vec2> steps) {
    static MeshData front; // keeps its room: a countdown comes here every second
    front = mesh;
    mesh.Clear();
    const std::uint32_t tone = color.Pack() & 0xFFFFFF, opacity = color.Pack() >> 24;
    for (const Vec2 step : steps) {
        const std::size_t first = mesh.vertices.size();
        mesh.Append(front);
        for (std::size_t i = first; i < mesh.vertices.size(); ++i) {
            Vertex& corner = mesh.vertices[i];
            corner.position += Vec3(step, 0);
            corner.color = tone | ((corner.color >> 24) * opacity / 255) << 24;
        }
    }
    mesh.Append(front);
}

void Shadow::Modify(MeshData& mesh) {
    AddBehind(mesh, color, {&offset, 1});
}

void Outline::Modify(MeshData& mesh) {
    std::array<Vec2, 16> steps; // with fewer of them, wide outlines have notched corners
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const float angle = glm::radians(360.0f * static_cast<float>(i) / static_cast<float>(steps.size()));
        steps[i] = Vec2(std::cos(angle), std::sin(angle)) * width;
    }
    AddBehind(mesh, color, steps);
}

}
