#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Hides the children of a scrolled area, particles and meshes included, while they lie outside of a rectangle.
class ClipChildrenUIElements : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("clipTransform", clipTransform).Required()("boundsZExpand", boundsZExpand); }
    void Start() override { Clip(); }
    void Update() override;

private:
    void Clip();
    Ref<RectTransform> clipTransform;
    float boundsZExpand = 100;
    std::unordered_map<const Transform*, bool> lastVisibilityState;
};

}
