/*
 * Finds the box a ray meets first, and the point where a ray meets a plane. Boxes keep themselves
 * in one shared list while they are enabled, and Raycast asks those on the wanted layers for their
 * distance. Hit works it out in the box's own space, so a box may be turned or stretched.
 */
#include "engine/draw/Raycast.h"

namespace kivo {

KIVO_COMPONENT(Collider)

static std::vector<Collider*>& EnabledColliders() {
    static std::vector<Collider*> all;
    return all;
}

void Collider::OnEnable() {
    EnabledColliders().push_back(this);
}
void Collider::OnDisable() {
    std::erase(EnabledColliders(), this);
}

std::optional<float> Collider::Hit(const Ray& ray) const {
    // In the box's own space it lies along the axes; distances along the ray stay what they are.
    const Mat4 fromWorld = GetTransform().FromWorld();
    // The fourth part is 1 for a place, which is moved, and 0 for a direction, which is not.
    // Normalizing the direction here would change the distances.
    const Vec3 origin(fromWorld * Vec4(ray.origin, 1)), direction(fromWorld * Vec4(ray.direction, 0));
    const Vec3 low = center - size * 0.5f, high = center + size * 0.5f;
    // Starting at 0 leaves out boxes behind the ray; a ray that begins inside a box hits it at 0.
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        if (std::abs(direction[axis]) < 1e-9f) {
            if (origin[axis] < low[axis] || origin[axis] > high[axis])
                return std::nullopt;
            continue;
        }
        // From z -3 along +z, a box from -0.5 to 0.5 gives 2.5 and 3.5, so the ray enters at 2.5.
        const float first = (low[axis] - origin[axis]) / direction[axis];
        const float second = (high[axis] - origin[axis]) / direction[axis];
        enter = std::max(enter, std::min(first, second));
        leave = std::min(leave, std::max(first, second));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

RayHit Raycast(const Ray& ray, float farthest, std::span<const std::string> layers) {
    RayHit nearest;
    for (Collider* collider : EnabledColliders()) {
        if (!layers.empty() && std::ranges::find(layers, collider->Owner().Layer()) == layers.end())
            continue;
        // Of several as near as each other, the first one counts.
        if (const auto distance = collider->Hit(ray);
            distance && (nearest.collider ? *distance < nearest.distance : *distance <= farthest))
            nearest = {collider, *distance, ray.At(*distance)};
    }
    return nearest;
}

std::optional<Vec3> HitPlane(const Ray& ray, Vec3 point, Vec3 normal) {
    const float slope = glm::dot(ray.direction, normal);
    // Almost parallel: the division below would give a huge or infinite distance.
    if (std::abs(slope) < 1e-7f)
        return std::nullopt;
    const float distance = glm::dot(point - ray.origin, normal) / slope;
    return distance >= 0 ? std::optional(ray.At(distance)) : std::nullopt;
}

}
