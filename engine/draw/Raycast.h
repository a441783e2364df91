#pragma once
#include "engine/draw/Camera.h"

#include <optional>

namespace kivo {

// A box that rays hit.
class Collider : public Component {
public:
    void Describe(Fields& f) override { f("center", center)("size", size); }
    void OnEnable() override;
    void OnDisable() override;

    Vec3 center{0, 0, 0}, size{1, 1, 1};
    std::optional<float> Hit(const Ray& ray) const; // the distance along the ray
};

struct RayHit {
    Ref<Collider> collider;
    float distance = 0;
    Vec3 point{0, 0, 0};
};

// The nearest collider on one of the layers; on any where none is named.
RayHit Raycast(const Ray& ray, float farthest = 1e9f, std::span<const std::string> layers = {});

// Where the ray meets a plane through the point; nothing if it runs along or away from it.
std::optional<Vec3> HitPlane(const Ray& ray, Vec3 point, Vec3 normal);

}
