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

// Clips only while the game runs, so that tools see everything.
class EnableRectMaskOnlyInPlayMode : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("mask2D", mask2D); }
    void Start() override { mask2D->SetEnabled(true); }

private:
    Ref<RectMask> mask2D;
};

}
