#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Moves a picture a little towards the middle of the screen, the more the farther this object is from there.
class ParallaxPositionEffect : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("canvas", canvas)("parallaxImg", parallaxImg)("strength", strength); }
    void Update() override;

private:
    Ref<Canvas> canvas;
    Ref<RectTransform> parallaxImg;
    float strength = 0; // units in the corners: 0 for no parallax, 200 for the strongest
};

// Holds this object where the figures' camera sees the point at which the screens' camera sees the target.
class AttachCameraPoint : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("target", target)("cameraUI", cameraUI)("cameraCharacter", cameraCharacter); }
    void Initialize(Ref<Transform> newTarget, Ref<Camera> newCameraUI, Ref<Camera> newCameraCharacter);
    void LateUpdate() override;

private:
    Ref<Transform> target;
    Ref<Camera> cameraUI, cameraCharacter;
};

// Clips only while the game runs, so that tools see everything.
class EnableRectMaskOnlyInPlayMode : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("mask2D", mask2D); }
    void Start() override { mask2D->SetEnabled(true); }

private:
    Ref<RectMask> mask2D;
};

// Lays out rectangles once more after the start, for contents whose size is known late.
class ForceLayoutUpdater : public KivoBehaviour {
public:
    enum class Mode { OnStart, OneFrameAfterStart, TwoFramesAfterStart };
    void Describe(Fields& f) override;
    void Start() override;

private:
    Mode mode = Mode::OnStart;
    std::vector<Ref<RectTransform>> toUpdate;
};
KIVO_ENUM_TABLE(ForceLayoutUpdater::Mode, OnStart, OneFrameAfterStart, TwoFramesAfterStart)

}
