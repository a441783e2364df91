#pragma once
#include "engine/draw/Camera.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/picking/CardBeingHeld.h"

namespace kivo {

class GameHeldCardController;

// Keeps the held card under the finger and lets it sway as a card does that is carried by one edge. Its own object is
// where the held card is, and on the ground without one: things that belong to holding may follow it.
class GameHeldCardPositionController : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    Ray GetCardPickRay(Vec2 screenPos) const;
    void CardPickedUp(const CardBeingHeld& held);
    void UpdateHeldCardPosition(const CardBeingHeld& held);
    void CardLetGo(); // whichever way
    static Vec3 ClampHeldCardScreenPointOffset(Vec3 offset);
    Vec3 GetHeldCardDropPosition() const;

private:
    void Sway(Transform& card, Vec2 pointerMovement);

    float velocityDamping = 0.1f, velocityMult = 0.4f, limitForce = 40, zeroForce = 20;
    Vec2 tileHoldOffsetInCM{0, 0}, tileDropOffsetInCM{0, 0}; // of the card from the finger
    Vec3 _targetEulerRot{0, 0, 0};                           // at rest

    Vec3 angularVelocity{0, 0, 0}, currEulerRot{0, 0, 0}; // degrees
    Vec2 lastMousePos{0, 0};
    double startMoveTime = 0;

    Camera* mainCamera = nullptr;
    GameHeldCardController* heldCards = nullptr;
};

}
