#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {

// The one lamp of a scene, shining along its forward axis.
class DirectionalLight : public Component {
public:
    void Describe(Fields& f) override { f("color", color)("intensity", intensity); }
    void OnEnable() override;
    void OnDisable() override;
    static Ref<DirectionalLight> Current();

    Color color;
    float intensity = 1;
};

// Light from everywhere: above, around and below.
struct Ambient {
    Color sky{0.55f, 0.55f, 0.6f, 1}, equator{0.45f, 0.45f, 0.45f, 1}, ground{0.3f, 0.28f, 0.25f, 1};
    static Ambient& Current();
    friend bool operator==(const Ambient&, const Ambient&) = default;
};

}
