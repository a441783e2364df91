#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Pulls its object back to where it belongs, as a damped spring, and never lets it go farther than its reach.
class SimpleSpring : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { target = Vec2(GetTransform().LocalPosition()); }
    void OnDisable() override;
    void Update() override;
    void LateUpdate() override;

    bool SpringActive() const { return active; } // off while a finger holds it
    void SetSpringActive(bool value) { active = value; }
    float getSqrDistance() const { return sqrDistance; }

    float maxDistance = 200, springK = 4, dampingK = 0.5f;

private:
    Vec2 velocity{0, 0}, target{0, 0};
    float sqrDistance = 0;
    bool active = true;
};

}
