/*
 * Draws a card-like picture on a unit quad, scaled to its size, and derives its drawing order from
 * its place in the world.
 */
#include "game/table/cards/CardSurface.h"

namespace kivo {

KIVO_COMPONENT(CardSurface)

void CardSurface::Describe(Fields& f) {
    MeshRenderer::Describe(f);
    f("size", size)("back", back);
}

void CardSurface::Awake() {
    static const std::shared_ptr<Mesh> plain = Flat(nullptr);
    // A mesh or material set before Awake is kept; the plain mesh is shared by all surfaces
    // without one.
    if (!mesh)
        mesh = plain;
    if (!SharedMaterial())
        SetSharedMaterial(Material::Load("Materials/Card"));
}

std::shared_ptr<Mesh> CardSurface::Flat(std::shared_ptr<Sprite> sprite) {
    const auto corner = [](float x, float z) {
        // Centred on the origin, so the object turns and scales about the middle of the picture.
        return Vertex{{x - 0.5f, 0, z - 0.5f}, 0xFFFFFFFF, {x, z}, -1, Vec4(0, 1, 0, 0)};
    };
    MeshData data;
    data.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    return std::make_shared<Mesh>(std::move(data), std::move(sprite));
}

int CardSurface::SortingOrder() const {
    constexpr float stepsPerUnit = 4000; // ten for each card of a pile
    const Transform& at = GetTransform();
    const Vec3 normal = at.Up();
    // Turning the sign for a downward normal makes a face-down card count like a face-up one: at
    // height 0.0025 both give 10.
    const float height = glm::dot(at.Position(), normal) * (normal.y < 0 ? -1.0f : 1.0f);
    return static_cast<int>(std::lround(height * stepsPerUnit)) + sortingOrder;
}

void CardSurface::Draw(DrawList& list) {
    // Below about one step of an 8-bit alpha there is nothing to see.
    if (!mesh || color.a <= 0.004f)
        return;
    const Transform& at = GetTransform();
    // Negative when the eye is on the underside of the plane.
    const bool fromBelow = back && glm::dot(at.Up(), list.GetView().eye - at.Position()) < 0;
    DrawList::State state;
    state.material = SharedMaterial().get();
    state.tint = color;
    const Mat4 toWorld = glm::scale(at.ToWorld(), Vec3(size.x, 1, size.y));
    list.Draw(*mesh, state, toWorld, fromBelow ? back.get() : sprite.get());
}

}
