#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/helpers/Caches.h"

namespace kivo {

// Smooth paths that begin at the first control point, end at the last, and bend towards those in between.
class BezierCurve {
public:
    static constexpr std::size_t maxPoints = 17;

    static float Binomial(int n, int i);
    static float Bernstein(int n, int i, float t);
    static Vec3 Point3(float t, std::vector<Vec3>& controlPoints); // more than 17 are cut to 16, in the list itself
    static Vec3 Point3(float t, std::vector<Vec2>& controlPoints);
    // From 0 to 1 in steps; a step that doesn't divide 1 ends a little past the last point.
    static std::vector<Vec3> PointList3(std::vector<Vec3>& controlPoints, float interval);
};

// A path through places of a template.
class BezierCurveComponent : public Component {
public:
    using Points = std::shared_ptr<const std::vector<Vec3>>;

    void Describe(Fields& f) override { f("_points", _points); }
    std::vector<Vec3> GetVec3Pts() const; // in the world
    std::vector<Vec3> GetScreenPositionPts() const;
    Points GetVec3PtsBezier(float interval); // kept as long as no point moves
    static int GetListHashCode(const std::vector<Vec3>& list);

private:
    struct FuncData {
        float interval;
        std::vector<Vec3> controlPts;
    };
    std::vector<Ref<Transform>> _points;
    DeterministicFunctionResultCache<FuncData, Points> _getVec3PtsCache{&Sample, &KeyOf, 5};

    static Points Sample(const FuncData& data);
    static std::int64_t KeyOf(const FuncData& data);
};

// Stands at a share of a path; a clip or a tween moves the share.
class MoveOnBezierCurve_Animation : public KivoBehaviour {
public:
    enum class WhenToInit { EveryFrame, OnStart, OnStartAndOneFrameAfterStart };
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;
    float Progress() const { return _progress; }
    void SetProgress(float progress) { _progress = progress; }

private:
    void Init();
    void Place();
    Ref<BezierCurveComponent> _path;
    WhenToInit _whenToInit = WhenToInit::EveryFrame;
    float _progress = 0, _lastFrameProgress = -1;
    BezierCurveComponent::Points _pathPoints;
};
KIVO_ENUM_TABLE(MoveOnBezierCurve_Animation::WhenToInit, EveryFrame, OnStart, OnStartAndOneFrameAfterStart)

}
