#pragma once
#define GLM_ENABLE_EXPERIMENTAL
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <string_view>
#include <vector>

namespace kivo {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static Color White() { return {}; }
    static Color Clear() { return {0, 0, 0, 0}; }
    static Color FromHex(std::string_view text); // "#RRGGBB", "#RRGGBBAA", or a name; throws on anything else
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    std::uint32_t Pack() const; // 8 bits each, red in the lowest byte
    friend bool operator==(const Color&, const Color&) = default;
    friend Color operator*(const Color& x, const Color& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};

inline Color Lerp(const Color& a, const Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Lower left corner and size; y grows upwards everywhere.
struct Rect {
    Vec2 min{0, 0}, size{0, 0};

    Vec2 Max() const { return min + size; }
    Vec2 Center() const { return min + size * 0.5f; }
    float Width() const { return size.x; }
    float Height() const { return size.y; }
    bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y; }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Rotations about the axes in degrees, applied about z, then x, then y.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(const Quat& rotation); // each from 0 up to 360

// A value over time through keys with tangents.
class Curve {
public:
    struct Key {
        float time, value, inTangent = 0, outTangent = 0;
    };
    Curve() = default;
    explicit Curve(std::vector<Key> keys)
        : keys(std::move(keys)) {}
    static Curve Linear(float t0, float v0, float t1, float v1);
    static Curve EaseInOut(float t0, float v0, float t1, float v1);

    float Evaluate(float time) const; // held at the ends; 0 without keys
    const std::vector<Key>& Keys() const { return keys; }
    bool IsEmpty() const { return keys.empty(); }

private:
    std::vector<Key> keys;
};

// Colours and alphas over 0..1, each with keys of its own.
class Gradient {
public:
    struct ColorKey {
        Color color;
        float time;
    };
    struct AlphaKey {
        float alpha, time;
    };
    std::vector<ColorKey> colors;
    std::vector<AlphaKey> alphas;
    Color Evaluate(float time) const; // white where no key says otherwise
};

}
