/*
 * Places a flat shadow so that, from the camera, it covers the point where the light casts its
 * target onto the ground plane y = 0, and fades a marker for drop points. A shadow recomputes when
 * target, camera or light has moved, and one distance along the light then drives size, opacity
 * and material. The marker is a small state machine: Show, hover start and stop, and Hide check
 * its flags first, then hand over to one shared fade.
 */
#include "game/table/board/ShadowPlane.h"
#include "engine/core/Container.h"
#include "engine/draw/Raycast.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(ShadowPlane)
KIVO_COMPONENT(CheckerShadowPlane)
KIVO_COMPONENT(DropPointHighlight)

void ShadowPlane::Describe(Fields& f) {
    f("targetTransform", targetTransform)("sizeOverDistance", sizeOverDistance);
    f("blendOverDistance", blendOverDistance)("offsetFromTargetTransform", offsetFromTargetTransform);
    f("shadowRenderer", shadowRenderer).Required();
    f("minDistanceMaterialReplacement", minDistanceMaterialReplacement);
}

void ShadowPlane::Inject(Container& c) {
    c.WithId(mainCamera, "MainCamera").WithId(light, "ShadowPlaneLightDirTransform");
}

void ShadowPlane::Start() {
    // The authored scale is read before the parent goes, because every later size is a multiple of
    // it.
    startScale = GetTransform().LocalScale();
    GetTransform().SetParent(nullptr);
    const std::shared_ptr<Material>& shared = shadowRenderer->SharedMaterial();
    customMaterial = shared ? shared->Clone() : shadowRenderer->OwnMaterial().Clone();
    UpdateShadow();
}

void ShadowPlane::LateUpdate() {
    // The plane left its parent in Start, so it has to remove itself once its target is gone.
    if (!targetTransform)
        return Owner().Destroy();
    const std::array now = {targetTransform->Version(), mainCamera->GetTransform().Version(), light->Version()};
    if (std::exchange(seen, now) != now)
        UpdateShadow();
}

float ShadowPlane::GetBlendValue() const {
    return blendOverDistance.Evaluate(groundToTargetDistance);
}

void ShadowPlane::UpdateShadow() {
    if (!targetTransform)
        return;
    constexpr Vec3 up(0, 1, 0);
    const Vec3 target = targetTransform->Position(), eye = mainCamera->GetTransform().Position();
    Vec3 place = target;
    groundToTargetDistance = 0;
    // With the target at (0, 2, 0) and light along (0.6, -0.8, 0), the ground is hit at (1.5, 0,
    // 0), a distance of 2.5. From an eye at (0, 10, 0) the line to that point crosses height 2 at
    // x = 1.2, and there the plane goes. If the light misses the ground, the distance stays 0 and
    // the plane sits at the target.
    if (const auto ground = HitPlane({target, light->Forward()}, Vec3(0), up)) {
        groundToTargetDistance = glm::distance(target, *ground);
        if (*ground != eye)
            place = HitPlane({eye, glm::normalize(*ground - eye)}, target, up).value_or(target);
    }
    GetTransform().SetPosition(place + offsetFromTargetTransform);
    GetTransform().SetLocalScale(startScale * sizeOverDistance.Evaluate(groundToTargetDistance));

    const float blend = GetBlendValue();
    if (groundToTargetDistance <= 0 && minDistanceMaterialReplacement)
        shadowRenderer->SetSharedMaterial(minDistanceMaterialReplacement);
    else {
        const auto& shown = shadowRenderer->SharedMaterial();
        // Red, green and blue come from the material now shown; the blend replaces just the alpha.
        customMaterial->SetColor(COLOR_PROPERTY,
                                 (shown ? shown : customMaterial)->GetColor(COLOR_PROPERTY).WithAlpha(blend));
        shadowRenderer->SetSharedMaterial(customMaterial);
    }
    shadowRenderer->SetEnabled(blend > 0.001f);
}

float CheckerShadowPlane::GetBlendValue() const {
    // The height of the up axis is 1 when flat, 0.5 when tilted by 60 degrees and 0 on edge; the
    // absolute value treats both faces alike. Needs a target.
    return ShadowPlane::GetBlendValue() * std::abs(Target()->Up().y);
}

// --- the marker

void DropPointHighlight::Describe(Fields& f) {
    f("rendererToFade", rendererToFade).Required()("normalColor", normalColor)("hoveredColor", hoveredColor);
    f("illegalColor", illegalColor)("inEaseDuration", inEaseDuration)("outEaseDuration", outEaseDuration);
}

static constexpr Color dark{0, 0, 0, 1}; // nothing, for a marker that adds its light

Tween DropPointHighlight::FadeTo(Color color, float seconds) {
    Material& material = rendererToFade->OwnMaterial();
    // The tag lets a new fade end the one before it, so two never write the same colour.
    Tween::Kill(material);
    return Tween::To([&material] { return material.GetColor(COLOR_PROPERTY); },
                     [&material](Color c) { material.SetColor(COLOR_PROPERTY, c); }, color, seconds, rendererToFade)
        .Tag(material)
        .Ease(Ease::OutSine);
}

void DropPointHighlight::Show(Vec3 position, DropPointDirection direction, bool illegal) {
    if (!std::exchange(isInitialized, true))
        rendererToFade->OwnMaterial().SetColor(COLOR_PROPERTY, dark);
    // While the marker is shown, another call changes nothing, not even position or legality; Hide
    // must come first.
    if (std::exchange(isShown, true))
        return;
    SetActive(true);
    GetTransform().SetPosition(position);
    GetTransform().SetLocalEuler({0, direction == DropPointDirection::DOWN ? 180.0f : 0.0f, 0});
    // Must precede the fade, since NormalColor chooses by this flag.
    isIllegal = illegal;
    FadeTo(NormalColor(), inEaseDuration);
}

void DropPointHighlight::StartHoverHighlight() {
    if (isShown && !std::exchange(isHighlighted, true))
        FadeTo(HoveredColor(), inEaseDuration);
}

void DropPointHighlight::StopHoverHighlight() {
    if (isShown && std::exchange(isHighlighted, false))
        FadeTo(NormalColor(), inEaseDuration);
}

void DropPointHighlight::Hide() {
    // The flag drops at once, though the object stays active until the fade ends; listeners hear
    // of it after it is switched off.
    if (!std::exchange(isShown, false))
        return;
    isHighlighted = false;
    FadeTo(dark, outEaseDuration).OnComplete(this, [this] {
        SetActive(false);
        OnHidden.RaiseGuarded("marker hidden", *this);
    });
}

}
