/*
 * Passes the hole that ScreenHole moves in pixels to a material cloned for this component, once
 * per frame in Write. The shader gets lengths as shares of the canvas height, so each is divided
 * by that height first.
 */
#include "game/tutorial/effects/CircleHighlight.h"

namespace kivo {

KIVO_COMPONENT(CircleHighlight)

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
    // The hole widens to the canvas width while the sheet fades, so the dark seems to draw back.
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
    // Closing shrinks the circle itself: size 200 at effect 0.5 on a canvas 1080 high is written
    // as 100 / 1080, about 0.09.
    _material->SetFloat("_AreaSize", now.size * now.effect / height);
    _material->SetFloat("_BorderThickness", thickness * now.effect / height);
    _material->SetColor("_ColorOutside", _outsideColor);
}

}
