/*
 * Places the held card under the pointer and tilts it as it moves. A pick records the starting
 * rotation and pointer; each later update casts a screen ray onto the move plane, puts the card
 * there and feeds the pointer's movement into a damped spring. CardPickedUp has to run before the
 * first update of a hold, since updates work from the pointer and rotation it stored. Sizes given
 * in centimetres are turned into pixels through the screen's DPI.
 */
#include "game/table/picking/GameHeldCardPositionController.h"
#include "engine/draw/Screen.h"
#include "game/foundation/device/KivoInput.h"
#include "game/table/picking/GameHeldCardController.h"

namespace kivo {

KIVO_COMPONENT(GameHeldCardPositionController)

static constexpr float inchesPerCentimeter = 0.393701f;

void GameHeldCardPositionController::Describe(Fields& f) {
    f("velocityDamping", velocityDamping)("velocityMult", velocityMult)("limitForce", limitForce);
    f("zeroForce", zeroForce)("tileHoldOffsetInCM", tileHoldOffsetInCM)("tileDropOffsetInCM", tileDropOffsetInCM);
    f("targetEulerRot", _targetEulerRot);
}

void GameHeldCardPositionController::Inject(Container& c) {
    c(heldCards).WithId(mainCamera, "MainCamera");
}

void GameHeldCardPositionController::Awake() {
    Log::Info("Screen DPI: " + std::to_string(std::lround(Screen::Dpi())));
}

Ray GameHeldCardPositionController::GetCardPickRay(Vec2 screenPos) const {
    const Ray ray = mainCamera->ScreenToRay(screenPos);
    const std::optional<Vec3> hit = heldCards->MovePlane().Hit(ray);
    // A hit at the origin itself would give a direction of no length, which can't be normalized,
    // so the plain screen ray is used then too.
    if (hit && *hit != ray.origin)
        return {ray.origin, glm::normalize(*hit - ray.origin)};
    Log::Warning("Tile pick ray doesn't intersect with tile pick plane. Should never happen, except for AR.");
    return ray;
}

void GameHeldCardPositionController::CardPickedUp(const CardBeingHeld& held) {
    constexpr float deadZoneSeconds = 0.075f;
    currEulerRot = held.Card->transform->LocalEuler();
    // Angles above 180 are brought to their negative form, so 350 becomes -10. Otherwise a
    // slightly tilted card would seem almost a full turn away from rest and spin.
    for (int axis = 0; axis < 3; ++axis)
        if (currEulerRot[axis] > 180)
            currEulerRot[axis] -= 360;
    lastMousePos = KivoInput::mousePosition();
    angularVelocity = Vec3(0);
    startMoveTime = Time::Now() + deadZoneSeconds;
}

Vec3 GameHeldCardPositionController::ClampHeldCardScreenPointOffset(Vec3 offset) {
    const float highest = 0.12f * static_cast<float>(Screen::Height());
    // The offset only ever lifts the card, by at most 12 percent of the screen's height: 240
    // pixels on a screen 2000 pixels high.
    return {offset.x, std::clamp(offset.y, 0.0f, highest), offset.z};
}

Vec3 GameHeldCardPositionController::GetHeldCardDropPosition() const {
    // One centimetre at 254 DPI comes to about 100 pixels.
    const Vec2 offset = tileDropOffsetInCM * inchesPerCentimeter * Screen::Dpi();
    const Ray ray = mainCamera->ScreenToRay(Vec2(KivoInput::mousePosition()) + offset);
    return heldCards->MovePlane().Hit(ray).value_or(ray.origin);
}

void GameHeldCardPositionController::UpdateHeldCardPosition(const CardBeingHeld& held) {
    const CardHandlingOptions& options = heldCards->Options();
    const Vec2 pointer = KivoInput::mousePosition();
    const float deadZone = 0.1f * inchesPerCentimeter * Screen::Dpi();
    // The card waits only while both the time and the distance are small. The last pointer
    // position isn't updated here, so slow movement adds up from the pick until it leaves the
    // zone.
    if (!options.GrabCardsInstantly && Time::Now() < startMoveTime && glm::distance(pointer, lastMousePos) < deadZone)
        return;

    Transform& card = *held.Card->transform;
    const Vec2 offset =
        ClampHeldCardScreenPointOffset(Vec3(tileHoldOffsetInCM * inchesPerCentimeter * Screen::Dpi(), 0));
    // If the ray misses the plane the card keeps its place but still sways.
    if (const std::optional<Vec3> place = heldCards->MovePlane().Hit(mainCamera->ScreenToRay(pointer + offset))) {
        // With smoothing, a frame of 1/60 second covers a third of the way, and frames of 0.05
        // seconds or longer cover all of it.
        const float share = options.MoveCardsWithNoLerp ? 1 : std::clamp(20 * Time::Delta(), 0.0f, 1.0f);
        card.SetPosition(glm::mix(card.Position(), *place, share));
    }
    Sway(card, pointer - lastMousePos);
    lastMousePos = pointer;
    // This object's own transform follows the card; CardLetGo later leaves it where the card was,
    // but at height 0.
    GetTransform().SetPosition(card.Position());
}

void GameHeldCardPositionController::CardLetGo() {
    const Vec3 last = GetTransform().Position();
    GetTransform().SetPosition({last.x, 0, last.z});
}

void GameHeldCardPositionController::Sway(Transform& card, Vec2 moved) {
    constexpr float widest = 20; // degrees from rest before it is pushed back
    const float delta = Time::Delta();
    // Dividing by the screen's width makes the same swipe tilt alike at any resolution: 10 pixels
    // of 1000 give 20 times velocityMult.
    const Vec2 push = velocityMult * moved / static_cast<float>(Screen::Width()) * 2000.0f;
    angularVelocity.x += push.y;
    angularVelocity.z -= push.x;
    // The power of the frame time keeps damping independent of the frame rate: a value of 0.5
    // halves the speed once per second.
    angularVelocity *= std::pow(velocityDamping, delta);
    currEulerRot += angularVelocity * delta;
    for (const int axis : {0, 2}) {
        // At 25 degrees the push back is 5 times limitForce, at -25 it is 45 times.
        const float away = currEulerRot[axis] - _targetEulerRot[axis];
        if (away > widest)
            angularVelocity[axis] -= (away - widest) * limitForce * delta;
        else if (away < -widest) // it comes back from there much faster
            angularVelocity[axis] += (widest - away) * limitForce * delta;
    }
    card.SetLocalEuler(currEulerRot);
    // The pull towards rest changes only the speed, so it shows from the next frame on.
    angularVelocity -= (currEulerRot - _targetEulerRot) * zeroForce * delta;
}

}
