/*
 * Darkens the screen around ScreenHole's hole through its own copy of the mask material. Place and
 * size reach the shader in pixels, and closing goes there as a separate value instead of shrinking
 * the size.
 */
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"

namespace kivo {

KIVO_COMPONENT(TutorialBackgroundAreaFade)

void TutorialBackgroundAreaFade::Describe(Fields& f) {
    ScreenHole::Describe(f);
    f("maskImage", maskImage).Required();
}

void TutorialBackgroundAreaFade::Awake() {
    mat = maskImage->GetMaterial()->Clone();
    maskImage->SetMaterial(mat);
    ScreenHole::Awake();
}

void TutorialBackgroundAreaFade::Show(Vec2 screenPos, float radius, float maskAlphaMultiplier) {
    currMaskColor = Color(0, 0, 0, maskAlphaMultiplier);
    // The radius becomes a diameter: 100 on a screen 2160 high gives 2 * 200 = 400 pixels.
    OpenAt(screenPos, 2 * FromHeight1080(radius), duration);
}

void TutorialBackgroundAreaFade::ShowCoverAll(float maskAlphaMultiplier) {
    currMaskColor = Color(0, 0, 0, maskAlphaMultiplier);
    Cover(duration);
}

void TutorialBackgroundAreaFade::Hide() {
    Leave(2 * hole.size, duration);
}

void TutorialBackgroundAreaFade::Write(const Hole& now) {
    mat->SetVector("_FocusScreenPos", Vec4(now.place, 0, 0));
    mat->SetFloat("_FocusScreenTexSize", now.size);
    mat->SetFloat("_HoleEffect", now.effect);
    mat->SetColor("_MaskColor", currMaskColor);
}

}
