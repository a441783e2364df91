#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Remembers where a drifting element belongs.
class RandomMovementAnimTarget : public Component {
public:
    void Describe(Fields& f) override {
        f("InitialAnchoredPosition", InitialAnchoredPosition)("InitialScale", InitialScale);
    }
    Vec3 InitialAnchoredPosition{0, 0, 0}, InitialScale{1, 1, 1};
};

// Lets an element drift: place, rotation and size each wander between random goals around where they began.
class RandomMovementAnim : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Update() override;
    void BringToDefaultValues();

    Ref<RandomMovementAnimTarget> Target; // none: the own object

private:
    // One of the three: on its way from one goal to the next.
    template <class V> struct Channel {
        V start{}, from{}, goal{};
        double since = -1e9;
    };
    void Initialise();
    static float ShareOf(double since, float seconds, const Curve& curve);

    Vec2 maxPositionOffset{0, 0};
    Vec3 maxRotationOffset{0, 0, 0}, maxScaleOffset{0, 0, 0};
    float positionMoveSeconds = 0.3f, rotationMoveSeconds = 0.3f, scaleMoveSeconds = 0.3f;
    Curve _positionMotionCurve = Curve::EaseInOut(0, 0, 1, 1), _rotationMotionCurve = _positionMotionCurve,
          _scaleMotionCurve = _positionMotionCurve;
    bool uniformScaleOnlyX = false;

    Ref<RectTransform> rect;
    Channel<Vec2> position;
    Channel<Quat> rotation;
    Channel<Vec3> scale;
};

}
