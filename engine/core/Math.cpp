/*
 * Converts colours and rotations between their forms and reads curves and gradients at a given
 * time. Both expect their keys sorted by time, which nothing here checks, and both hold the end
 * keys' values outside the range. The functions share no state.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>
#include <string>
#include <utility>

namespace kivo {

Color Color::FromHex(std::string_view text) {
    static constexpr std::array<std::pair<std::string_view, std::string_view>, 14> names{{{"white", "FFFFFF"},
                                                                                          {"black", "000000"},
                                                                                          {"red", "FF0000"},
                                                                                          {"green", "008000"},
                                                                                          {"blue", "0000FF"},
                                                                                          {"yellow", "FFFF00"},
                                                                                          {"orange", "FFA500"},
                                                                                          {"grey", "808080"},
                                                                                          {"gray", "808080"},
                                                                                          {"cyan", "00FFFF"},
                                                                                          {"lime", "00FF00"},
                                                                                          {"purple", "800080"},
                                                                                          {"clear", "00000000"},
                                                                                          {"silver", "C0C0C0"}}};
    std::string_view digits = text;
    for (const auto& [name, value] : names)
        if (text == name)
            digits = value;
    if (digits.starts_with('#'))
        digits.remove_prefix(1);
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    // All of the text must be hex digits: "12G456" stops at the G and is refused like a wrong
    // length.
    if (error != std::errc() || end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        throw std::invalid_argument("not a colour: " + std::string(text));
    // Six digits get an opaque alpha, so that the parts sit at the same places in both forms:
    // FF8000 becomes FF8000FF.
    if (digits.size() == 6)
        number = (number << 8) | 0xFF;
    const auto part = [number](int shift) { return static_cast<float>((number >> shift) & 0xFF) / 255.0f; };
    return {part(24), part(16), part(8), part(0)};
}

// Clamps to 0..1 and rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128.
std::uint32_t Color::Pack() const {
    const auto part = [](float v) { return static_cast<std::uint32_t>(std::clamp(v, 0.0f, 1.0f) * 255.0f + 0.5f); };
    return part(r) | part(g) << 8 | part(b) << 16 | part(a) << 24;
}

Quat FromEuler(Vec3 degrees) {
    const Vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) * glm::angleAxis(r.z, Vec3(0, 0, 1));
}

// Reads the angles out of the matrix that FromEuler's order y * x * z produces, so the two must
// change together. The angles may differ from those put in though the rotation is the same: an x
// of 120 comes back as about 60, with y and z at 180.
Vec3 ToEuler(const Quat& q) {
    const glm::mat3 m = glm::mat3_cast(q); // m[column][row]
    // Rounding can push the entry slightly beyond 1, where asin gives NaN.
    const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 r;
    r.x = std::asin(sinX);
    // Near 90 degrees the cosine of x vanishes, and with it the entries that tell y from z; only
    // their difference or sum is left.
    if (std::abs(sinX) < 0.99999f) {
        r.y = std::atan2(m[2][0], m[2][2]);
        r.z = std::atan2(m[0][1], m[1][1]);
    } else { // looking straight up or down: all turning counts as y
        r.y = std::atan2(-m[0][2], m[0][0]);
        r.z = 0;
    }
    r = glm::degrees(r);
    for (int axis = 0; axis < 3; ++axis) {
        if (r[axis] < 0)
            r[axis] += 360.0f;
        // A tiny negative angle plus 360 can round to exactly 360, which must become 0.
        if (r[axis] >= 360.0f)
            r[axis] -= 360.0f;
    }
    return r;
}

Curve Curve::Linear(float t0, float v0, float t1, float v1) {
    const float slope = t1 == t0 ? 0 : (v1 - v0) / (t1 - t0);
    return Curve({{t0, v0, slope, slope}, {t1, v1, slope, slope}});
}

// The tangents default to 0, so the curve starts and ends flat: from 0 to 1, a quarter of the time
// gives 0.15625.
Curve Curve::EaseInOut(float t0, float v0, float t1, float v1) {
    return Curve({{t0, v0}, {t1, v1}});
}

float Curve::Evaluate(float time) const {
    if (keys.empty())
        return 0;
    if (time <= keys.front().time)
        return keys.front().value;
    if (time >= keys.back().time)
        return keys.back().value;
    // The time now lies strictly between the first and last key, so `next` has a key before it and
    // `length` is above zero.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    const Key &a = *(next - 1), &b = *next;
    const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    // A cubic Hermite blend. Tangents are slopes per unit of time, so they are scaled by the
    // length of the span.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent + (3 * t2 - 2 * t3) * b.value +
        (t3 - t2) * length * b.inTangent;
}

// Mixes the first key at or after `time` with the one before it. Two keys at one time make a hard
// edge: that time itself still gives the earlier key's value.
template <class Key, class Value>
static Value Between(const std::vector<Key>& keys, float time, Value Key::*value, Value fallback, auto mix) {
    if (keys.empty())
        return fallback;
    if (time <= keys.front().time)
        return keys.front().*value;
    for (std::size_t i = 1; i < keys.size(); ++i)
        if (time <= keys[i].time) {
            const float span = keys[i].time - keys[i - 1].time;
            return mix(keys[i - 1].*value, keys[i].*value, span > 0 ? (time - keys[i - 1].time) / span : 1.0f);
        }
    return keys.back().*value;
}

Color Gradient::Evaluate(float time) const {
    const Color color = Between(colors, time, &ColorKey::color, Color::White(),
                                [](const Color& a, const Color& b, float t) { return Lerp(a, b, t); });
    // Replaces whatever alpha the colour keys carry, even without alpha keys; then it is 1.
    const float alpha =
        Between(alphas, time, &AlphaKey::alpha, 1.0f, [](float a, float b, float t) { return a + (b - a) * t; });
    return color.WithAlpha(alpha);
}

}
