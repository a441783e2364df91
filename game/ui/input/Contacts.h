#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A box in the plane, for things that notice each other and for cameras that frame it.
class BoxCollider2D : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("offset", offset)("size", size); }
    void OnEnable() override { all.push_back(this); }
    void OnDisable() override { std::erase(all, this); }
    Rect WorldBounds() const;
    static const std::vector<BoxCollider2D*>& All() { return all; } // enabled ones
    Vec2 offset{0, 0}, size{1, 1};

private:
    static inline std::vector<BoxCollider2D*> all;
};

// Tells which other boxes come into its own one and leave it.
class EnterTrigger2D : public KivoBehaviour {
public:
    void LateUpdate() override;
    Event<Ref<SceneObject>, Ref<SceneObject>> OnEnterTrigger2D, OnExitTrigger2D; // the own object, the other one

private:
    std::vector<Ref<SceneObject>> inside;
};

}
