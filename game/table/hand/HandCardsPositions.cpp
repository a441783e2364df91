/*
 * Turns a slot number into a place and a rotation on an arc around this object, and a point of the
 * world back into a slot. CalculateArc gives the angle, and the other calculations build on it, so
 * cards and gaps follow the same curve.
 */
#include "game/table/hand/HandCardsPositions.h"

namespace kivo {

KIVO_COMPONENT(HandCardsPositions)

void HandCardsPositions::Describe(Fields& f) {
    f("ringRadius", _ringRadius)("playableRingArc", _playableRingArc)("focalModifier", _focalModifier);
    f("cardPickAreaCollider", _cardPickAreaCollider).Required();
}

float HandCardsPositions::CalculateArc(int count, float slot) const {
    // With five cards and an arc of 15 degrees, half is 2: slot 0 lies at -7.5, slot 2 at 0 and
    // slot 4 at 7.5. Half slots are allowed and mark the gaps.
    const float half = static_cast<float>(count - 1) * 0.5f;
    return half > 0 ? (slot - half) / half * _playableRingArc * 0.5f : 0; // a single card lies in the middle
}

Quat HandCardsPositions::CalculateShiftQuaternion(float arc) const {
    return GetTransform().Rotation() * glm::angleAxis(glm::radians(arc), Vec3(0, 1, 0));
}

Vec3 HandCardsPositions::GetPositionForArc(float arc) const {
    return GetTransform().Position() + CalculateShiftQuaternion(arc) * Vec3(0, 0, _ringRadius);
}

Vec3 HandCardsPositions::GetPositionForCard(int count, int index) const {
    // Raised along the hand's own up direction, so overlapping cards don't share a plane; index 3
    // lies 0.03 higher than index 0.
    constexpr float lift = 0.01f;
    const auto slot = static_cast<float>(index);
    return GetPositionForArc(CalculateArc(count, slot)) + GetTransform().Rotation() * Vec3(0, lift * slot, 0);
}

Quat HandCardsPositions::GetRotationForCard(int count, int index) const {
    return CalculateShiftQuaternion(_focalModifier * CalculateArc(count, static_cast<float>(index)));
}

// Returns 0 to count, where count means behind the last card. For three cards the gaps lie at
// slots -0.5, 0.5, 1.5 and 2.5. The search stops once the next gap is farther away, which relies
// on the distance first falling and then rising along the arc.
int HandCardsPositions::CalculateBestCardIndexForPosition(int count, Vec3 point) const {
    const auto distanceToGap = [&](int gap) {
        return glm::distance(point, GetPositionForArc(CalculateArc(count, static_cast<float>(gap) - 0.5f)));
    };
    float last = distanceToGap(0);
    for (int i = 0; i < count; ++i) {
        const float next = distanceToGap(i + 1);
        if (last < next)
            return i;
        last = next;
    }
    return count;
}

std::optional<Vec3> HandCardsPositions::HitPickArea(const Ray& ray) const {
    constexpr float reach = 1000;
    const std::optional<float> hit = _cardPickAreaCollider->Hit(ray);
    return hit && *hit <= reach ? std::optional(ray.At(*hit)) : std::nullopt;
}

}
