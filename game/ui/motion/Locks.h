/*
 * Both locks write in LateUpdate, after the Update calls of the frame, and so have the later word.
 */
#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Undo whatever moved or turned the object during the frame.

class LockObjectGlobalRotation : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("targetRotation", targetRotation); }
    void LateUpdate() override { GetTransform().SetRotation(FromEuler(targetRotation)); }

private:
    Vec3 targetRotation{0, 0, 0};
};

class FreezeInitialPosition : public KivoBehaviour {
public:
    // A local position, taken once: the object still moves along with its parent.
    void Awake() override { initialPos = GetTransform().LocalPosition(); }
    void LateUpdate() override { GetTransform().SetLocalPosition(initialPos); }

private:
    Vec3 initialPos{0, 0, 0};
};

}
