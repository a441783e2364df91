/*
 * Declares the page's handlers and the objects they act on; the short ones set a single property
 * directly.
 */
#pragma once
#include "engine/ui/Image.h"
#include "game/ui/effects/ColorUtils.h"
#include "game/ui/effects/MaterialEffects.h"

namespace kivo {

// What the switches and sliders of the page "--scene Colors" do.
class ColorShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void LateUpdate() override;

    void Tint();
    void Multiply();
    void Revert();
    void MultiplyColours(bool on) { multiplied->SetEnabled(on); }
    void FlipX(bool on) { flip->FlipXAxis = on; }
    void FlipY(bool on) { flip->FlipYAxis = on; }
    void SetScanlines(float intensity);

private:
    Ref<Camera> camera;
    Ref<SceneObject> tinted;
    Ref<ColorMultiplier> multiplied;
    Ref<RawImage> mirrored;
    Ref<Flip> flip;
    // Made in Start, not set by the scene like the fields named in Describe, and shared with flip,
    // which works on it.
    std::shared_ptr<Material> picture;
};

}
