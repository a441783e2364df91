/*
 * Lets position, rotation and scale drift, each in a channel of its own. A channel goes from one
 * goal to the next around start; once the element is near its goal, Update notes where it stands
 * and the time, and draws a new goal. ShareOf turns the time since then into the share of the way.
 * Initialise runs in the first Update, and a set rect marks it as done.
 */
#include "game/ui/motion/RandomMovementAnim.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(RandomMovementAnimTarget)
KIVO_COMPONENT(RandomMovementAnim)

void RandomMovementAnim::Describe(Fields& f) {
    f("maxPositionOffset", maxPositionOffset)("positionMoveSeconds", positionMoveSeconds);
    f("_positionMotionCurve", _positionMotionCurve)("maxRotationOffset", maxRotationOffset);
    f("rotationMoveSeconds", rotationMoveSeconds)("_rotationMotionCurve", _rotationMotionCurve);
    f("maxScaleOffset", maxScaleOffset)("uniformScaleOnlyX", uniformScaleOnlyX)("scaleMoveSeconds", scaleMoveSeconds);
    f("_scaleMotionCurve", _scaleMotionCurve)("Target", Target);
}

void RandomMovementAnim::Initialise() {
    if (!Target) {
        Target = Owner().GetOrAddComponent<RandomMovementAnimTarget>();
        // Taken only when no Target was given; a given one keeps the values it already holds.
        Target->InitialAnchoredPosition = Vec3(GetRect().AnchoredPosition(), 0);
        Target->InitialScale = GetRect().LocalScale();
    }
    rect = &Target->GetRect();
    position.start = Vec2(Target->InitialAnchoredPosition);
    position.goal = rect->AnchoredPosition();
    // Rotation wanders around no turn at all, whatever the template has. An element that starts
    // turned is set straight in the first Update, because the old value of since puts the share at
    // the curve's end.
    rotation.start = rotation.from = rotation.goal = Quat(1, 0, 0, 0);
    scale.start = scale.goal = Target->InitialScale;
}

// Half of 0.3 s gives a time of 0.5, which the curve then shapes. The lower bound of 0.05 s keeps
// the division from zero. A curve should end at 1: arrival is judged by distance, so one that
// stops short of the goal may never get a new one.
float RandomMovementAnim::ShareOf(double since, float seconds, const Curve& curve) {
    const float time = static_cast<float>(Time::RealSinceStart() - since) / std::max(seconds, 0.05f);
    return glm::clamp(curve.Evaluate(glm::clamp(time, 0.0f, 1.0f)), 0.0f, 1.0f);
}

static Vec3 Within(Vec3 most) {
    Random& random = Random::Shared();
    return {random.Range(-most.x, most.x), random.Range(-most.y, most.y), random.Range(-most.z, most.z)};
}

void RandomMovementAnim::Update() {
    constexpr float least = 0.1f; // what moves less stays; what is so near has arrived
    if (!rect)
        Initialise();

    if (glm::length(maxPositionOffset) > least) {
        if (glm::distance(rect->AnchoredPosition(), position.goal) <= least)
            position = {position.start, rect->AnchoredPosition(), position.start + Vec2(Within({maxPositionOffset, 0})),
                        Time::RealSinceStart()};
        const float share = ShareOf(position.since, positionMoveSeconds, _positionMotionCurve);
        rect->SetAnchoredPosition(glm::mix(position.from, position.goal, share));
    }
    if (glm::length(maxRotationOffset) > least) {
        // A quaternion and its negative are the same rotation, hence the absolute value; rounding
        // can lift it above 1, where acos has no result.
        const float same = std::min(std::abs(glm::dot(rect->LocalRotation(), rotation.goal)), 1.0f);
        if (glm::degrees(2 * std::acos(same)) <= least)
            rotation = {rotation.start, rect->LocalRotation(), rotation.start * FromEuler(Within(maxRotationOffset)),
                        Time::RealSinceStart()};
        const float share = ShareOf(rotation.since, rotationMoveSeconds, _rotationMotionCurve);
        rect->SetLocalRotation(glm::slerp(rotation.from, rotation.goal, share));
    }
    if (glm::length(maxScaleOffset) > least) {
        if (glm::distance(rect->LocalScale(), scale.goal) <= least) {
            const Vec3 change = Within(maxScaleOffset);
            // With uniformScaleOnlyX the x values count for all axes: a start of (2, 1, 1) and a
            // change of 0.1 give 2.1 on each.
            scale = {scale.start, rect->LocalScale(),
                     uniformScaleOnlyX ? Vec3(scale.start.x + change.x) : scale.start + change, Time::RealSinceStart()};
        }
        const float share = ShareOf(scale.since, scaleMoveSeconds, _scaleMotionCurve);
        rect->SetLocalScale(glm::mix(scale.from, scale.goal, share));
    }
}

// Doesn't end the drift; the next Update moves the element on from the same channels.
void RandomMovementAnim::BringToDefaultValues() {
    if (!rect)
        return;
    rect->SetRotation(rotation.start);
    rect->SetLocalScale(scale.start);
    rect->SetAnchoredPosition(position.start);
}

}
