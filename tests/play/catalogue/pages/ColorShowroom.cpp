/*
 * Connects the page's controls to colour, flip and scanline effects. The tint methods work on
 * everything inside one object, while flipping goes through a material made in Start, whose
 * texture LateUpdate hands to the visible image.
 */
#include "tests/play/catalogue/pages/ColorShowroom.h"
#include "engine/core/Templates.h"
#include "engine/draw/Pictures.h"

namespace kivo {

KIVO_COMPONENT(ColorShowroom)

void ColorShowroom::Describe(Fields& f) {
    f("camera", camera)("tinted", tinted)("multiplied", multiplied)("mirrored", mirrored);
    f("Tint", &ColorShowroom::Tint)("Multiply", &ColorShowroom::Multiply)("Revert", &ColorShowroom::Revert);
    f("MultiplyColours", &ColorShowroom::MultiplyColours)("SetScanlines", &ColorShowroom::SetScanlines);
    f("FlipX", &ColorShowroom::FlipX)("FlipY", &ColorShowroom::FlipY);
}

void ColorShowroom::Start() {
    picture = Material::Create("World/Picture");
    picture->SetTexture("_MainTex", Texture::FromFileBytes(Content::ReadText(PictureFile("People/Hostess_Pointing"))));
    // The flip component is added by code, so FlipX and FlipY may only be called after Start.
    flip = Owner().AddComponent<Flip>();
    flip->Set(picture);
}

void ColorShowroom::LateUpdate() {
    // Flip is given the material and not this image, so the image fetches the material's current
    // texture every frame.
    mirrored->SetTexture(picture->GetTexture("_MainTex"));
}

void ColorShowroom::Tint() {
    ColorUtils::ColorAllImagesAndParticlesInside(tinted, Color{0.4f, 0.4f, 0.4f});
}
void ColorShowroom::Multiply() {
    ColorUtils::ColorAllImagesAndParticlesInsideMultiply(tinted, Color{0.5f, 0.7f, 1});
}
void ColorShowroom::Revert() {
    ColorUtils::RevertColorAllImagesAndParticlesInside(tinted);
}

void ColorShowroom::SetScanlines(float intensity) {
    const Ref<ShaderEffect_Scanlines> lines = camera->GetComponent<ShaderEffect_Scanlines>();
    lines->scanlineIntensity = intensity;
    // At 0 the effect is switched off altogether, not just drawn with no strength.
    lines->SetEnabled(intensity > 0);
}

}
