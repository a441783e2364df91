/*
 * Computes Bezier curves from control points as weighted sums and moves objects along them. A path
 * component reads the places of its points and samples them into a shared list, which the
 * animation keeps and interpolates between according to its progress. Changing the progress alone
 * therefore needs no new sampling.
 */
#include "game/ui/motion/BezierCurve.h"
#include "engine/ui/Canvas.h"
#include "game/ui/layout/RectTransformUtils.h"

#include <bit>

namespace kivo {

KIVO_COMPONENT(BezierCurveComponent)
KIVO_COMPONENT(MoveOnBezierCurve_Animation)

static float Factorial(int n) {
    // Built on first use. The product is carried in double, so each entry is rounded to float just
    // once. A number outside the table makes at() throw.
    static const auto table = [] {
        std::array<float, BezierCurve::maxPoints> values{1};
        double product = 1;
        for (std::size_t i = 1; i < values.size(); ++i)
            values[i] = static_cast<float>(product *= static_cast<double>(i));
        return values;
    }();
    return table.at(static_cast<std::size_t>(n));
}

float BezierCurve::Binomial(int n, int i) {
    // For n = 3 and i = 1 this is 6 / (1 * 2) = 3.
    return Factorial(n) / (Factorial(i) * Factorial(n - i));
}

float BezierCurve::Bernstein(int n, int i, float t) {
    // The weight of point i on a curve of degree n: the middle one of three points at t = 0.5 gets
    // 0.5 * 0.5 * 2 = 0.5.
    return std::pow(1 - t, static_cast<float>(n - i)) * std::pow(t, static_cast<float>(i)) * Binomial(n, i);
}

template <class V> static void CutToLimit(std::vector<V>& points) {
    if (points.size() <= BezierCurve::maxPoints)
        return;
    Log::Error("You have used more than 16 control points. The maximum control points allowed is 16.");
    // This shortens the caller's own list, so whoever needs all points must pass a copy.
    points.resize(16);
}

template <class V> static V Sum(float t, const std::vector<V>& points) {
    V sum(0);
    for (std::size_t i = 0; i < points.size(); ++i)
        sum += points[i] * BezierCurve::Bernstein(static_cast<int>(points.size()) - 1, static_cast<int>(i), t);
    return sum;
}

template <class V> static V PointAt(float t, std::vector<V>& points) {
    CutToLimit(points);
    if (points.empty())
        return V(0);
    // The ends are returned as they are, without rounding from the sum.
    return t <= 0 ? points.front() : t >= 1 ? points.back() : Sum(t, points);
}

Vec3 BezierCurve::Point3(float t, std::vector<Vec3>& controlPoints) {
    return PointAt(t, controlPoints);
}
Vec3 BezierCurve::Point3(float t, std::vector<Vec2>& controlPoints) {
    return Vec3(PointAt(t, controlPoints), 0);
}

std::vector<Vec3> BezierCurve::PointList3(std::vector<Vec3>& controlPoints, float interval) {
    // Written this way round so that NaN is refused too.
    if (!(interval > 0))
        throw std::invalid_argument("a path is sampled in steps forward");
    CutToLimit(controlPoints);
    std::vector<Vec3> path;
    // The bound lies almost a step past 1, so rounding in t can't lose the end. Steps of 0.5 give
    // 0, 0.5 and 1; steps of 0.3 go on from 0.9 to 1.2, and Sum follows the curve beyond its last
    // point there.
    for (float t = 0; t <= 1 + interval - 0.0001f; t += interval)
        path.push_back(Sum(t, controlPoints));
    return path;
}

// --- paths of templates

std::vector<Vec3> BezierCurveComponent::GetVec3Pts() const {
    std::vector<Vec3> places;
    for (const Ref<Transform>& point : _points)
        places.push_back(point->Position());
    return places;
}

std::vector<Vec3> BezierCurveComponent::GetScreenPositionPts() const {
    std::vector<Vec3> places;
    for (const Ref<Transform>& point : _points)
        places.emplace_back(RectTransformUtils::GetRectAnchorScreenPosition(*point), 0);
    return places;
}

BezierCurveComponent::Points BezierCurveComponent::GetVec3PtsBezier(float interval) {
    // The points are read anew on each call and are part of what is looked up, so a moved point
    // leads to another path.
    return _getVec3PtsCache.Get({interval, GetVec3Pts()});
}

BezierCurveComponent::Points BezierCurveComponent::Sample(const FuncData& data) {
    // Copied because PointList3 takes a list it may shorten.
    std::vector<Vec3> points = data.controlPts;
    return std::make_shared<const std::vector<Vec3>>(BezierCurve::PointList3(points, data.interval));
}

int BezierCurveComponent::GetListHashCode(const std::vector<Vec3>& list) {
    const auto hash = [](float v) { return std::bit_cast<std::uint32_t>(v == 0 ? 0.0f : v); }; // -0 is 0
    // Unsigned, so overflow simply wraps. Multiplying by 31 at each step makes the order of the
    // points count, and an empty list gives 17.
    std::uint32_t sum = 17;
    for (const Vec3& p : list)
        sum = sum * 31 +
            (hash(p.x) ^ hash(p.y) << 2 ^ static_cast<std::uint32_t>(static_cast<std::int32_t>(hash(p.z)) >> 2));
    return static_cast<int>(sum);
}

std::int64_t BezierCurveComponent::KeyOf(const FuncData& data) {
    // Interval bits above, hash below. The hash passes through an unsigned type, or a negative one
    // would fill the upper half with its sign.
    return static_cast<std::int64_t>(std::bit_cast<std::uint32_t>(data.interval)) << 32 |
        static_cast<std::uint32_t>(GetListHashCode(data.controlPts));
}

void MoveOnBezierCurve_Animation::Describe(Fields& f) {
    f("_path", _path).Required()("_whenToInit", _whenToInit)("_progress", _progress);
}

void MoveOnBezierCurve_Animation::Start() {
    // For EveryFrame, Update fetches the path itself before it places anything.
    if (_whenToInit != WhenToInit::EveryFrame)
        Init();
    if (_whenToInit == WhenToInit::OnStartAndOneFrameAfterStart)
        RunNextFrame([this] { Init(); });
}

void MoveOnBezierCurve_Animation::Init() {
    // Steps of 0.02 make 51 samples. The -1 below makes the next Update place the object again
    // even if the progress stands still.
    _pathPoints = _path->GetVec3PtsBezier(0.02f);
    _lastFrameProgress = -1;
}

void MoveOnBezierCurve_Animation::Update() {
    if (_whenToInit == WhenToInit::EveryFrame)
        Init();
    if (_progress != _lastFrameProgress)
        Place();
}

void MoveOnBezierCurve_Animation::Place() {
    _lastFrameProgress = _progress;
    const std::vector<Vec3>& path = *_pathPoints;
    // With fewer than two samples the subtraction below would wrap round or leave no pair to mix.
    if (path.size() < 2 || !std::isfinite(_progress))
        return;
    // Of 51 samples, progress 0.5 gives 25.5: halfway between samples 25 and 26. At 1 the index is
    // held at 49 and the share at 1, which is exactly the last sample.
    const float place = glm::clamp(_progress, 0.0f, 1.0f) * static_cast<float>(path.size());
    const std::size_t i = std::min(static_cast<std::size_t>(place), path.size() - 2);
    const float share = glm::clamp(place - static_cast<float>(i), 0.0f, 1.0f);
    GetTransform().SetPosition(glm::mix(path[i], path[i + 1], share));
}

}
