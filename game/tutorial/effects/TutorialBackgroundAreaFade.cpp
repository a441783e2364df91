#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"

namespace kivo {

KIVO_COMPONENT(TutorialBackgroundAreaFade)
KIVO_COMPONENT(CircleHighlight)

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

void CircleHighlight::Describe(Fields& f) {
    ScreenHole::Describe(f);
    f("referenceCanvas", referenceCanvas).Required();
}

void CircleHighlight::Awake() {
    _image = GetComponent<Image>();
    _material = Material::Load("Materials/CircleHighlight")->Clone();
    _image->SetMaterial(_material);
    ScreenHole::Awake();
}

void CircleHighlight::Show(Vec2 screenPos, float diameter, float borderRadius) {
    SetBorderThickness(borderRadius);
    OpenAt(screenPos, FromHeight1080(diameter), 0.5f);
}

void CircleHighlight::Hide() {
    Leave(referenceCanvas->PixelRect().Width(), 0.3f);
}

void CircleHighlight::SetProperties(Color colorInside, Color colorBorder, float borderThickness) {
    _material->SetColor("_ColorInside", colorInside);
    _material->SetColor("_ColorBorder", colorBorder);
    SetBorderThickness(borderThickness);
}

// A closed hole has neither an inside nor a border; the dark around it stays as dark as it is.
void CircleHighlight::Write(const Hole& now) {
    const Rect canvas = referenceCanvas->PixelRect();
    const float height = canvas.Height();
    _material->SetFloat("_AspectRatio", canvas.Width() / height);
    _material->SetFloat("_FocusPointX", now.place.x / height);
    _material->SetFloat("_FocusPointY", now.place.y / height);
    _material->SetFloat("_AreaSize", now.size * now.effect / height);
    _material->SetFloat("_BorderThickness", thickness * now.effect / height);
    _material->SetColor("_ColorOutside", _outsideColor);
}

}
