#pragma once
#include "engine/core/RectTransform.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Raycast.h"

namespace kivo {

class VectorExtensions {
public:
    static Vec3 ToXZ(Vec2 v, float y) { return {v.x, y, v.y}; }
    static Vec2 XZtoXY(Vec3 v) { return {v.x, v.z}; }
    template <class V> static V SetX(V v, float x) { return v.x = x, v; }
    template <class V> static V SetY(V v, float y) { return v.y = y, v; }
    static Vec3 SetZ(Vec3 v, float z) { return v.z = z, v; }
    template <class V> static V Round(V v) { return glm::roundEven(v); } // halves to the even neighbour
    static Vec2 Rotate(Vec2 v, float degrees);                           // counter-clockwise

    // Degrees from one direction to the other, negative when it goes round the normal the other way.
    static float AngleSigned(Vec3 v1, Vec3 v2, Vec3 planeNormal);
    static float Angle360(Vec3 v1, Vec3 v2, Vec3 planeNormal); // the same plus 180, so that equal directions give 180

    // To the whole line on which the ray lies.
    static Vec3 ClosestPoint(const Ray& ray, Vec3 point);
    static float PointDistance(const Ray& ray, Vec3 point) { return std::sqrt(PointDistanceSq(ray, point)); }
    static float PointDistanceSq(const Ray& ray, Vec3 point);

    static Ray TransformWithMatrix(const Ray& ray, const Mat4& matrix);
    // The rotation after the one that turns the forward axis to where the matrix turns it.
    static Quat TransformToWorld(Quat rotation, const Mat4& matrix);
};

class RaycastHit2DExtensions {
public:
    // In the plane, whatever the depths of the two.
    static float CorrectDistance(const RayHit& hit, Vec2 rayStart) { return glm::distance(Vec2(hit.point), rayStart); }
    static float CorrectDistanceSq(const RayHit& hit, Vec2 rayStart) {
        const Vec2 way = Vec2(hit.point) - rayStart;
        return glm::dot(way, way);
    }
};

class FloatExtensions {
public:
    // From one range to another; nothing is clamped.
    template <class T> static T Remap(T value, T fromMin, T fromMax, T toMin, T toMax) {
        return toMin + (value - fromMin) / (fromMax - fromMin) * (toMax - toMin);
    }
    static float RemapDivBy0Safe(float value, float fromMin, float fromMax, float toMin, float toMax) {
        return fromMax == fromMin ? toMax : Remap(value, fromMin, fromMax, toMin, toMax);
    }
    static float InverseLerpUnclamped(float a, float b, float value) {
        return a == b ? 0 : static_cast<float>((static_cast<double>(value) - a) / (static_cast<double>(b) - a));
    }
};

class RectTransformExtensionsKivo {
public:
    static void SetWidthKeepAspect(RectTransform& rect, float width);
    static void SetHeightKeepAspect(RectTransform& rect, float height);
    static void SetLeft(RectTransform& r, float left) { r.SetOffsetMin({left, r.OffsetMin().y}); }
    static void SetBottom(RectTransform& r, float bottom) { r.SetOffsetMin({r.OffsetMin().x, bottom}); }
    static void SetRight(RectTransform& r, float right) { r.SetOffsetMax({-right, r.OffsetMax().y}); }
    static void SetTop(RectTransform& r, float top) { r.SetOffsetMax({r.OffsetMax().x, -top}); }
    // Pushes an element that stands at a place, counted from the container's middle, back inside its right and top
    // edge.
    static void ChangePositionToEnsureItemFitsInRect(RectTransform& element, Vec2 requestedPosition,
                                                     const RectTransform& container);
};

class TransformExtensions {
public:
    static std::string Path(const Transform& transform); // "/Canvas/Panel/Button"
};

class TransformPrintingExtensions {
public:
    static std::string GetHierarchyLocation(const Transform& transform); // "Canvas/Panel/Button", nine parents at most
};

// The points p with dot(Normal, p) + D = 0.
struct Plane2D {
    Vec2 Normal{0, 0};
    float D = 0;

    Plane2D() = default;
    Plane2D(Vec2 normal, float d)
        : Normal(normal)
        , D(d) {}
    explicit Plane2D(Vec3 v)
        : Plane2D({v.x, v.y}, v.z) {}

    float Dot(Vec2 p) const { return glm::dot(Normal, p) + D; }
    std::string ToString() const; // "{Normal:(0.00, 1.00) D:2}"
    friend bool operator==(const Plane2D& a, const Plane2D& b) {
        const Vec2 apart = a.Normal - b.Normal;
        return a.D == b.D && glm::dot(apart, apart) < 1e-10f;
    }
};

struct IntPos2 {
    static constexpr IntPos2 Zero() { return {}; }
    int X = 0, Y = 0;
    friend bool operator==(const IntPos2&, const IntPos2&) = default;
    std::string ToString() const { return "x" + std::to_string(X) + " y" + std::to_string(Y); }
};

}

template <> struct std::hash<kivo::Plane2D> {
    std::size_t operator()(const kivo::Plane2D& plane) const {
        constexpr std::hash<float> of{};
        return of(plane.Normal.x) ^ (of(plane.Normal.y) << 2) ^ of(plane.D);
    }
};
template <> struct std::hash<kivo::IntPos2> {
    std::size_t operator()(kivo::IntPos2 p) const { return static_cast<std::size_t>(p.X ^ p.Y); }
};
