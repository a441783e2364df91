#include "game/ui/layout/ScreenEffects.h"
#include "engine/ui/Layout.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(ParallaxPositionEffect)
KIVO_COMPONENT(AttachCameraPoint)
KIVO_COMPONENT(EnableRectMaskOnlyInPlayMode)
KIVO_COMPONENT(ForceLayoutUpdater)

void ParallaxPositionEffect::Update() {
    const Vec2 canvasMiddle = RectTransformUtils::GetScreenSpaceWidthHeight(canvas->GetRect()) * 0.5f;
    const float maxParallaxStr = glm::dot(canvasMiddle, canvasMiddle);
    const Vec2 toMiddle = canvasMiddle - RectTransformUtils::GetRectAnchorScreenPosition(GetTransform());
    const float distance = glm::length(toMiddle);
    const Vec2 direction = distance > 1e-5f ? toMiddle / distance : Vec2(0);
    const float share = maxParallaxStr > 0 ? std::clamp(distance * distance / maxParallaxStr, 0.0f, 1.0f) : 0;
    parallaxImg->SetAnchoredPosition(direction * strength * share);
}

void AttachCameraPoint::Initialize(Ref<Transform> newTarget, Ref<Camera> newCameraUI, Ref<Camera> newCameraCharacter) {
    target = std::move(newTarget);
    cameraUI = std::move(newCameraUI);
    cameraCharacter = std::move(newCameraCharacter);
}

void AttachCameraPoint::LateUpdate() {
    // From the one camera's picture to the other's; both may be of different size.
    const Vec3 seen = cameraUI->WorldToViewport(target->Position());
    const Rect pixels = cameraCharacter->PixelRect();
    GetTransform().SetPosition(cameraCharacter->ScreenToWorld({pixels.min + Vec2(seen) * pixels.size, seen.z}));
}

void ForceLayoutUpdater::Describe(Fields& f) {
    f("mode", mode)("toUpdate", toUpdate);
}

void ForceLayoutUpdater::Start() {
    const auto update = [this] {
        for (const Ref<RectTransform>& rect : toUpdate)
            Layout::RebuildNow(*rect);
    };
    switch (mode) {
    case Mode::OnStart:
        return update();
    case Mode::OneFrameAfterStart:
        RunNextFrame(Callback<>(this, update));
        return;
    case Mode::TwoFramesAfterStart:
        RunAfterFrames(2, Callback<>(this, update));
        return;
    }
    Log::Error("Cant handle mode " + EnumName(mode));
}

}
