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
    struct Seen {
        Ref<Transform> child; // keeps its address from being given to another one
        bool visible = true;
    };
    std::unordered_map<const Transform*, Seen> lastVisibilityState;
};

}
