/*
 * Recolours whole branches of the scene and can undo it. Tint saves each part's colour in a
 * ColorUtilsRevertData on the root object before it changes the part, and the revert reads the
 * same record, so both must be given the same root. ColorMultiplier is independent of that: it
 * keeps the tints of all graphics below it from OnEnable to OnDisable and reapplies them,
 * multiplied, when its colour changes.
 */
#include "game/ui/effects/ColorUtils.h"
#include "engine/ui/Text.h"

namespace kivo {

KIVO_COMPONENT(ColorUtilsRevertData)
KIVO_COMPONENT(ColorMultiplier)

bool SameColor(const Color& a, const Color& b) {
    // Compares the squared distance, so colours count as equal up to about 0.00001 apart. One step
    // of an 8-bit channel, 1/255 or about 0.004, is already a difference.
    const Vec4 away(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
    return glm::dot(away, away) < 1e-10f;
}

bool ColorUtilsRevertData::RequiredColoring(Color targetColor) const {
    return !TargetColorUsed || !SameColor(*TargetColorUsed, targetColor);
}

namespace {

using Tone = Color (*)(const Color& own, const Color& target);

// Takes the target's hue but the part's own alpha, so a half transparent image stays half
// transparent.
Color Replace(const Color& own, const Color& target) {
    return target.WithAlpha(own.a);
}
Color Multiply(const Color& own, const Color& target) {
    return own * target.WithAlpha(own.a);
}

// The hue along a gradient changes, its transparency stays.
ParticleColor ColorLeaveAlphas(const ParticleColor& value, const Color& target, Tone tone) {
    // The result has just one colour or one gradient: of two gradients the second is kept, and
    // other modes without a gradient become a plain colour. That is why the whole ParticleColor is
    // saved for the revert.
    const bool gradient = value.mode == ParticleColorMode::Gradient || value.mode == ParticleColorMode::TwoGradients;
    ParticleColor result;
    result.mode = gradient ? ParticleColorMode::Gradient : ParticleColorMode::Color;
    result.color = tone(value.color, target);
    result.gradient = value.mode == ParticleColorMode::TwoGradients ? value.secondGradient : value.gradient;
    for (Gradient::ColorKey& key : result.gradient.colors)
        key.color = tone(key.color, target);
    return result;
}

void ClearIfPrewarmed(ParticleSystem& system) { // else some would keep the old colour for a while
    if (system.prewarm)
        system.Particles().clear();
}

void Tint(ParticleSystem& system, const Color& target, Tone tone) {
    // Starts from a fresh ParticleColor, so no mode or gradient of the old start colour is left
    // beside the target.
    system.startColor = {};
    system.startColor.color = target;
    if (system.colorOverLifetimeOn)
        system.colorOverLifetime = ColorLeaveAlphas(system.colorOverLifetime, target, tone);
    if (system.colorBySpeedOn)
        system.colorBySpeed = ColorLeaveAlphas(system.colorBySpeed, target, tone);
    ClearIfPrewarmed(system);
}

void Tint(const Ref<SceneObject>& instance, const Color& target, Tone tone) {
    if (!instance)
        return;
    ColorUtilsRevertData& data = *instance->GetOrAddComponent<ColorUtilsRevertData>();
    // The same colour twice in a row does nothing. Otherwise Multiply would darken the parts
    // again, and the saved colours would be overwritten with tinted ones.
    if (!data.RequiredColoring(target))
        return;
    data.TargetColorUsed = target;
    data.OriginalColorByComponent.clear();
    data.OriginalColorByPs.clear();
    for (const Ref<Graphic>& graphic : instance->GetComponentsInChildren<Graphic>(true)) {
        // Other kinds of graphic are neither tinted nor saved, so the revert doesn't touch them
        // either.
        if (!dynamic_cast<Image*>(graphic.Get()) && !dynamic_cast<Text*>(graphic.Get()))
            continue;
        // Must come before SetColor, or the tinted colour would be remembered as the original.
        data.OriginalColorByComponent.emplace_back(graphic, graphic->GetColor());
        graphic->SetColor(tone(graphic->GetColor(), target));
    }
    for (const Ref<ParticleSystem>& system : instance->GetComponentsInChildren<ParticleSystem>(true)) {
        data.OriginalColorByPs.push_back(
            {system, {system->startColor, system->colorOverLifetime, system->colorBySpeed}});
        Tint(*system, target, tone);
    }
}

}

void ColorUtils::ColorAllImagesAndParticlesInside(const Ref<SceneObject>& instance, Color targetColor) {
    Tint(instance, targetColor, Replace);
}

void ColorUtils::ColorAllImagesAndParticlesInsideMultiply(const Ref<SceneObject>& instance, Color targetColor) {
    Tint(instance, targetColor, Multiply);
}

void ColorUtils::RevertColorAllImagesAndParticlesInside(const Ref<SceneObject>& instance) {
    const Ref<ColorUtilsRevertData> data = instance ? instance->GetComponent<ColorUtilsRevertData>() : nullptr;
    if (!data || !data->CanRevert())
        return;
    // Makes a second revert do nothing, and lets the next tint through even if it has the same
    // colour as the last.
    data->TargetColorUsed.reset();
    // Parts may have been destroyed since the tint; their references are empty then and are
    // skipped.
    for (const auto& [graphic, color] : data->OriginalColorByComponent)
        if (graphic)
            graphic->SetColor(color);
    for (const auto& [system, colors] : data->OriginalColorByPs) {
        if (!system)
            continue;
        system->startColor = colors.MainColor;
        if (system->colorOverLifetimeOn)
            system->colorOverLifetime = colors.ColorOverLifetime;
        if (system->colorBySpeedOn)
            system->colorBySpeed = colors.ColorBySpeed;
        ClearIfPrewarmed(*system);
    }
}

// --- ColorMultiplier works on the tints, so the elements' own colours stay free for others

void ColorMultiplier::Cache() {
    originalColors.clear();
    for (const Ref<Graphic>& graphic : GetComponentsInChildren<Graphic>(true))
        originalColors.emplace_back(graphic, graphic->GetTint());
    previousMultiplierColor.reset();
}

void ColorMultiplier::Restore() {
    for (const auto& [graphic, tint] : originalColors)
        if (graphic)
            graphic->SetTint(tint);
    previousMultiplierColor.reset();
}

// Always multiplies the cached tint, not the current one: a tint of 0.8 becomes 0.4 under 0.5, and
// 0.2 when the multiplier moves on to 0.25.
void ColorMultiplier::Update() {
    // Restore has to come before Cache. Otherwise the multiplied tints would be cached as
    // originals, and a factor of 0.5 would turn into 0.25. Both clear previousMultiplierColor, so
    // the colour is applied again in this same frame.
    if (std::exchange(_forceRecalcNextFrame, false)) {
        Restore();
        Cache();
    }
    if (previousMultiplierColor && SameColor(*previousMultiplierColor, multiplierColor))
        return;
    previousMultiplierColor = multiplierColor;
    for (const auto& [graphic, tint] : originalColors)
        if (graphic)
            graphic->SetTint(tint * multiplierColor);
}

}
