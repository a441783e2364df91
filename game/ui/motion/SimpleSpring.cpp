/*
 * Moves an object with a damped spring towards where it stood when it was enabled, and checks its
 * reach after the update, also while the spring is off.
 */
#include "game/ui/motion/SimpleSpring.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(SimpleSpring)

void SimpleSpring::Describe(Fields& f) {
    f("maxDistance", maxDistance)("springK", springK)("dampingK", dampingK)("active", active);
}

void SimpleSpring::OnDisable() {
    if (IsAlive())
        GetTransform().SetLocalPosition(Vec3(target, 0));
}

void SimpleSpring::Update() {
    if (!active)
        return;
    const Vec2 place(GetTransform().LocalPosition());
    velocity += ((target - place) * springK - velocity * dampingK) * Time::Delta();
    GetTransform().SetLocalPosition(Vec3(place + velocity * Time::Delta(), 0));
}

void SimpleSpring::LateUpdate() {
    const Vec2 away = Vec2(GetTransform().LocalPosition()) - target;
    sqrDistance = glm::dot(away, away);
    // Shortens the way to the reach: 250 away with a maxDistance of 200 gives a factor of 0.8.
    // sqrDistance keeps the value from before.
    if (sqrDistance > maxDistance * maxDistance)
        GetTransform().SetLocalPosition(Vec3(target + away * (maxDistance / std::sqrt(sqrDistance)), 0));
}

}
