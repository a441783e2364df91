/*
 * Does the arithmetic for angles, rays and rotations, fits UI rectangles, and writes scene paths
 * as text. No state is kept between calls: the rectangle functions change the element passed in,
 * the others return a value. Both angle methods build on the unsigned Angle, both matrix methods
 * on TurnedBy, which answers zero when no direction is left.
 */
#include "game/foundation/helpers/Geometry.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"

#include <cfloat>
#include <cmath>

namespace kivo {

static float Angle(Vec3 a, Vec3 b) {
    const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    // Rounding can push the quotient just past one, where acos gives NaN, hence the clamp. A zero
    // vector has no direction and counts as 0 degrees.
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
    // Opposite directions have a signed angle of 180, and fmod turns the resulting 360 into 0.
    return std::fmod(AngleSigned(v1, v2, planeNormal) + 180, 360.0f);
}

Vec3 VectorExtensions::ClosestPoint(const Ray& ray, Vec3 point) {
    const float square = glm::dot(ray.direction, ray.direction);
    return square < FLT_MIN ? ray.origin
                            : ray.origin + ray.direction * (glm::dot(point - ray.origin, ray.direction) / square);
}
float VectorExtensions::PointDistanceSq(const Ray& ray, Vec3 point) {
    // The cross product grows with the length of the direction, so this is the squared distance
    // when that length is one.
    const Vec3 apart = glm::cross(ray.direction, point - ray.origin);
    return glm::dot(apart, apart);
}
static Vec3 TurnedBy(const Mat4& matrix, Vec3 direction) {
    // A fourth component of 0 leaves the matrix's translation out.
    const Vec3 turned = Vec3(matrix * Vec4(direction, 0));
    const float length = glm::length(turned);
    return length > 1e-5f ? turned / length : Vec3(0);
}
Ray VectorExtensions::TransformWithMatrix(const Ray& ray, const Mat4& matrix) {
    return {Vec3(matrix * Vec4(ray.origin, 1)), TurnedBy(matrix, ray.direction)};
}
Quat VectorExtensions::TransformToWorld(Quat rotation, const Mat4& matrix) {
    const Vec3 forward(0, 0, 1), turned = TurnedBy(matrix, forward);
    if (turned == Vec3(0))
        return rotation;
    constexpr float opposite = -0.999999f; // any axis across will do
    // Normalizing 1 plus the cosine together with the cross product gives the half angle that a
    // quaternion needs. Near the opposite direction both parts approach zero, so a half turn about
    // y replaces them.
    const Quat shortest =
        turned.z < opposite ? Quat(0, 0, 1, 0) : Quat(1 + glm::dot(forward, turned), glm::cross(forward, turned));
    return rotation * glm::normalize(shortest);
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
    // A shift only goes towards the middle and not beyond it: with room.x 100, half.x 20, x 90 and
    // y 5, dx is -10, so the element moves 10 to the left.
    const Vec2 correction{std::max(std::min(dx, 0.0f), -std::max(x, 0.0f)),
                          std::max(std::min(dy, 0.0f), -std::max(y, 0.0f))};
    // Added to where the element stands now, so the caller has to have placed it at
    // requestedPosition before.
    element.SetAnchoredPosition(element.AnchoredPosition() + correction);
}

std::string TransformExtensions::Path(const Transform& transform) {
    return "/" + transform.Owner().Path();
}

std::string Plane2D::ToString() const {
    return Format("{{Normal:({0:0.00}, {1:0.00}) D:{2}}}", Normal.x, Normal.y, D);
}

std::string TransformPrintingExtensions::GetHierarchyLocation(const Transform& transform) {
    constexpr int mostParents = 9;
    std::string path = transform.Name();
    int added = 0;
    // Names are put in front from the nearest parent outwards, so the limit cuts off the outermost
    // ones.
    for (const Transform* parent = transform.Parent(); parent && added < mostParents;
         parent = parent->Parent(), ++added)
        path = parent->Name() + "/" + path;
    return added == mostParents ? "..." + path : path;
}

}
