/*
 * Shifts a picture towards the middle of the canvas on each update, by a length that grows with
 * the square of this object's distance from there.
 */
#include "game/ui/layout/ScreenEffects.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(ParallaxPositionEffect)
KIVO_COMPONENT(EnableRectMaskOnlyInPlayMode)

void ParallaxPositionEffect::Update() {
    const Vec2 canvasMiddle = RectTransformUtils::GetScreenSpaceWidthHeight(canvas->GetRect()) * 0.5f;
    const float maxParallaxStr = glm::dot(canvasMiddle, canvasMiddle);
    const Vec2 toMiddle = canvasMiddle - RectTransformUtils::GetRectAnchorScreenPosition(GetTransform());
    const float distance = glm::length(toMiddle);
    const Vec2 direction = distance > 1e-5f ? toMiddle / distance : Vec2(0);
    // Halfway to a corner the share is 0.25, so a strength of 200 shifts by 50 units; beyond the
    // corners it stays at 1.
    const float share = maxParallaxStr > 0 ? std::clamp(distance * distance / maxParallaxStr, 0.0f, 1.0f) : 0;
    parallaxImg->SetAnchoredPosition(direction * strength * share);
}

}
