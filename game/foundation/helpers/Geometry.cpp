#include "game/foundation/helpers/Geometry.h"
#include "engine/core/SceneObject.h"

#include <cfloat>
#include <cmath>

namespace kivo {

static float Angle(Vec3 a, Vec3 b) {
    const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

Vec2 VectorExtensions::Rotate(Vec2 v, float degrees) {
    const float sin = std::sin(glm::radians(degrees)), cos = std::cos(glm::radians(degrees));
    return {cos * v.x - sin * v.y, sin * v.x + cos * v.y};
}

float VectorExtensions::AngleSigned(Vec3 v1, Vec3 v2, Vec3 planeNormal) {
    const float angle = Angle(v1, v2);
    return glm::dot(planeNormal, glm::cross(v1, v2)) < 0 ? -angle : angle;
}
float VectorExtensions::Angle360(Vec3 v1, Vec3 v2, Vec3 planeNormal) {
    return std::fmod(AngleSigned(v1, v2, planeNormal) + 180, 360.0f);
}

Vec3 VectorExtensions::ClosestPoint(const Ray& ray, Vec3 point) {
    const float square = glm::dot(ray.direction, ray.direction);
    return square < FLT_MIN ? ray.origin
                            : ray.origin + ray.direction * (glm::dot(point - ray.origin, ray.direction) / square);
}
float VectorExtensions::PointDistance(const Ray& ray, Vec3 point) {
    return glm::length(glm::cross(ray.direction, point - ray.origin));
}
Ray VectorExtensions::TransformWithMatrix(const Ray& ray, const Mat4& matrix) {
    const Vec3 direction = Vec3(matrix * Vec4(ray.direction, 0));
    const float length = glm::length(direction);
    return {Vec3(matrix * Vec4(ray.origin, 1)), length > 1e-5f ? direction / length : Vec3(0)};
}

void RectTransformExtensionsKivo::SetWidthKeepAspect(RectTransform& rect, float width) {
    const Vec2 size = rect.GetRect().size;
    rect.SetSize({width, size.y / size.x * width});
}
void RectTransformExtensionsKivo::SetHeightKeepAspect(RectTransform& rect, float height) {
    const Vec2 size = rect.GetRect().size;
    rect.SetSize({size.x / size.y * height, height});
}

void RectTransformExtensionsKivo::ChangePositionToEnsureItemFitsInRect(RectTransform& element, Vec2 requestedPosition,
                                                                       const RectTransform& container) {
    const Vec2 half = element.GetRect().size * 0.5f, room = container.GetRect().size * 0.5f;
    const float x = requestedPosition.x, y = requestedPosition.y;
    // How much is free on the side to which the position points; on an axis through the middle nothing is in the way.
    const float dx = x > 0 && y != 0 ? room.x - (x + half.x) : x - half.x + room.x;
    const float dy = y > 0 && x != 0 ? room.y - (y + half.y) : y - half.y + room.y;
    const Vec2 correction{std::max(std::min(dx, 0.0f), -std::max(x, 0.0f)),
                          std::max(std::min(dy, 0.0f), -std::max(y, 0.0f))};
    element.SetAnchoredPosition(element.AnchoredPosition() + correction);
}

std::string TransformPrintingExtensions::GetHierarchyLocation(const Transform& transform) {
    constexpr int mostParents = 9;
    std::string path = transform.Name();
    int added = 0;
    for (const Transform* parent = transform.Parent(); parent && added < mostParents;
         parent = parent->Parent(), ++added)
        path = parent->Name() + "/" + path;
    return added == mostParents ? "..." + path : path;
}

}
