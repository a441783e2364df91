#pragma once
#include "engine/draw/Raycast.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// The arc on which the player's cards lie, held by an object in its centre. Each card lies a little higher than the one
// before it.
class HandCardsPositions : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

    Vec3 GetPositionForCard(int count, int index) const;
    Quat GetRotationForCard(int count, int index) const;
    int CalculateBestCardIndexForPosition(int count, Vec3 point) const; // the slot under a point of the world
    std::optional<Vec3> HitPickArea(const Ray& ray) const;

private:
    float CalculateArc(int count, float slot) const; // degrees
    Quat CalculateShiftQuaternion(float arc) const;
    Vec3 GetPositionForArc(float arc) const;

    float _ringRadius = 10, _playableRingArc = 15;
    float _focalModifier = 1; // of the arc that a card itself is turned by
    Ref<Collider> _cardPickAreaCollider;
};

}
