#pragma once
#include "engine/draw/Particles.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Tints a whole branch, inactive parts included, and gives every part its own colour back.
//
//   ColorUtils::ColorAllImagesAndParticlesInside(item, Color{0.4f, 0.4f, 0.4f}); // dark; transparency stays
//   ColorUtils::RevertColorAllImagesAndParticlesInside(item);
class ColorUtils {
public:
    static void ColorAllImagesAndParticlesInside(const Ref<SceneObject>& instance, Color targetColor);
    static void ColorAllImagesAndParticlesInsideMultiply(const Ref<SceneObject>& instance, Color targetColor);
    // To the colours before the last tint: after two different ones, those of the first.
    static void RevertColorAllImagesAndParticlesInside(const Ref<SceneObject>& instance);
};

// Stays on a tinted object and remembers its colours.
class ColorUtilsRevertData : public Component {
public:
    struct PsColorData {
        ParticleColor MainColor, ColorOverLifetime, ColorBySpeed;
    };

    bool CanRevert() const { return TargetColorUsed.has_value(); }
    bool RequiredColoring(Color targetColor) const;

    std::optional<Color> TargetColorUsed;
    std::vector<std::pair<Ref<Graphic>, Color>> OriginalColorByComponent;
    std::vector<std::pair<Ref<ParticleSystem>, PsColorData>> OriginalColorByPs;
};

// Multiplies the colours of everything below while it is enabled. The colour may be moved by code or by a clip.
class ColorMultiplier : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("multiplierColor", multiplierColor); }
    void OnEnable() override { Cache(); }
    void OnDisable() override { Restore(); }
    void Update() override;
    void ForceRecalculate() { _forceRecalcNextFrame = true; } // something came or was coloured anew

    Color multiplierColor;

private:
    void Cache();
    void Restore();
    std::vector<std::pair<Ref<Graphic>, Color>> originalColors;
    std::optional<Color> previousMultiplierColor; // none: it must be applied again
    bool _forceRecalcNextFrame = false;
};

// Equal as far as the eye goes.
bool SameColor(const Color& a, const Color& b);

}
