/*
 * Keeps the mesh of a graphic and decides when it is built again. Changes only mark it dirty;
 * Build then lets the subclass fill the mesh, passes it through the effects on the same object and
 * measures the bounds. The pose and scale seen last are kept between calls, so a moved graphic
 * settles only in a later Build.
 */
#include "engine/ui/Graphic.h"
#include "engine/draw/KeptPieces.h"
#include "engine/draw/LatePictures.h"
#include "engine/ui/Canvas.h"

namespace kivo {

void Graphic::Describe(Fields& f) {
    f("color", color)("raycastTarget", raycastTarget)("material", material);
}

void Graphic::OnEnable() {
    MarkDirty();
}
void Graphic::OnDisable() {
    culled = false;
}

void Graphic::SetColor(Color value) {
    if (value == color)
        return;
    color = value;
    MarkDirty();
}

void Graphic::SetMaterial(std::shared_ptr<Material> value) {
    // The right side is read after the exchange, so this compares the old material with the new
    // one.
    if (std::exchange(material, std::move(value)) != material)
        MarkDirty();
}

Ref<Canvas> Graphic::GetCanvas() const {
    return GetComponentInParent<Canvas>();
}

void Graphic::SetCulled(bool value) {
    if (std::exchange(culled, value) != value)
        Guard("culling", [&] { OnCullChanged(); });
}

void Graphic::Build(float canvasPixels, float worldPixels) {
    // Pictures and letters are made for the size in which they come to rest, not for every step on the way there.
    const std::uint32_t pose = GetTransform().Version();
    const bool still = std::exchange(seenPose, pose) == pose;
    if (!still || std::exchange(seenWorldPixels, worldPixels) != worldPixels)
        scaleSettled = false;
    if (still && !scaleSettled) {
        scaleSettled = true;
        const Vec3 scale = GetTransform().LossyScale();
        const float largest = std::max(scale.x, scale.y);
        const float wanted = std::clamp(largest * worldPixels, 0.05f, 100.0f);
        const bool isSeen = largest > 0; // what waits without a size will grow, and is made for that
        // Being 3% off is tolerated: built for 2, a wish of 2.05 keeps the mesh and 2.1 builds it
        // anew.
        if (isSeen && std::abs(wanted - builtFor) > 0.03f * wanted) {
            builtFor = wanted;
            dirty = true;
        }
    }
    if (builtFor <= 0)
        builtFor = canvasPixels;

    if (!dirty && builtGeneration == KeptPieces::Round())
        return;
    // Cleared before building, so a MarkDirty made during the build holds for the next call.
    dirty = false;
    builtGeneration = KeptPieces::Round();
    mesh.Clear();
    const int missed = LatePictures::Missed();
    BuildMesh(mesh, builtFor);
    if (LatePictures::Missed() != missed)
        dirty = true;
    if (material)
        mesh.MarkPlaces(GetRect().GetRect());
    for (const Ref<Component>& component : Owner().Components())
        if (auto* effect = dynamic_cast<MeshEffect*>(component.Get()); effect && component->IsActiveAndEnabled())
            effect->Modify(mesh);

    // Measured after the effects, so a shadow that reaches outside the rectangle counts as well.
    Vec2 low(1e9f), high(-1e9f);
    for (const Vertex& vertex : mesh.vertices) {
        low = glm::min(low, Vec2(vertex.position));
        high = glm::max(high, Vec2(vertex.position));
    }
    bounds = {low, high - low};
}

}
