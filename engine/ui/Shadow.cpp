#include "engine/ui/Shadow.h"

namespace kivo {

KIVO_COMPONENT(Shadow)

void Shadow::SetColor(Color value) {
    color = value;
    MarkGraphic();
}
void Shadow::SetOffset(Vec2 value) {
    offset = value;
    MarkGraphic();
}

void Shadow::Modify(MeshData& mesh) {
    const std::size_t corners = mesh.vertices.size();
    const auto fullAlpha = static_cast<std::uint32_t>(color.a * 255 + 0.5f);
    const std::uint32_t tone = color.Pack() & 0x00FFFFFFu;
    std::vector<Vertex> behind = mesh.vertices;
    for (Vertex& corner : behind) {
        corner.position += Vec3(offset, 0);
        corner.color = tone | ((corner.color >> 24) * fullAlpha / 255) << 24;
    }
    std::vector<std::uint32_t> indices = mesh.indices;
    for (const std::uint32_t index : mesh.indices)
        indices.push_back(index + static_cast<std::uint32_t>(corners));
    behind.insert(behind.end(), mesh.vertices.begin(), mesh.vertices.end());
    mesh.vertices = std::move(behind);
    mesh.indices = std::move(indices);
}

void Shadow::MarkGraphic() {
    if (const auto graphic = Owner().GetComponent<Graphic>())
        graphic->MarkDirty();
}

}
