/*
 * Changes how graphics, cameras, trails and meshes are drawn, by writing values into materials.
 * The colour shifts make a material when enabled, write their whole set of values into it on each
 * change and take it off the graphic when disabled. A trail's orientation fixer gives the trail
 * its own material and only sets two flags on a Flip, which redraws the picture from them. The
 * others write straight to what they change: the scanlines and the trail heights in every late
 * update, the bend only when its values differ.
 */
#include "game/ui/effects/MaterialEffects.h"
#include "engine/draw/Particles.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(HueSaturationShiftMaterial)
KIVO_COMPONENT(HueSaturationShiftMaterialAnimatable)
KIVO_COMPONENT(GradientMapMaterial)
KIVO_COMPONENT(ShaderEffect_Scanlines)
KIVO_COMPONENT(Flip)
KIVO_COMPONENT(RenderIgnoringDepthBuffer)
KIVO_COMPONENT(TrailRendererOrientationFixer)
KIVO_COMPONENT(TrailRendererYAxisOverride)
KIVO_COMPONENT(BendMesh)

void ColorShiftMaterial::Describe(Fields& f) {
    f("HueShift", HueShift)("SaturationShift", SaturationShift)("LightnessShift", LightnessShift);
    f("KeyColor", KeyColor)("KeyStart", KeyStart)("KeyRange", KeyRange);
}

void ColorShiftMaterial::OnEnable() {
    _graphic = GetComponent<Graphic>();
    if (!_graphic)
        return LogUtil::LogError("No Graphic component was found.");
    // Both checks come before a material is made. After a failure _createdMaterial stays empty,
    // and later setters and the release do nothing.
    if (!Material::HasShader(shader))
        return LogUtil::LogError("Shader '" + std::string(shader) + "' was not found.");
    CreateMaterial();
}

void ColorShiftMaterial::CreateMaterial() {
    _createdMaterial = Material::Create(shader);
    SetMaterialProperties();
    _graphic->SetMaterial(_createdMaterial);
}

void ColorShiftMaterial::SetMaterialProperties() {
    // Setters and clips may call this while the component is disabled. The fields keep the new
    // values, and CreateMaterial writes them at the next enabling.
    if (!_createdMaterial)
        return;
    _createdMaterial->SetFloat("_HueAdjust", HueShift);
    _createdMaterial->SetFloat("_SaturationAdjust", SaturationShift);
    _createdMaterial->SetFloat("_LightnessAdjust", LightnessShift);
    _createdMaterial->SetColor("_KeyColor", KeyColor);
    _createdMaterial->SetFloat("_KeyStart", KeyStart);
    _createdMaterial->SetFloat("_KeyRange", KeyRange);
}

void ColorShiftMaterial::ReleaseMaterial() {
    // The member is emptied in the same step as it is tested, so a second call does nothing, and a
    // graphic that never got a material from here is left alone.
    if (std::exchange(_createdMaterial, nullptr) && _graphic)
        _graphic->SetMaterial(nullptr);
}

void HueSaturationShiftMaterial::Describe(Fields& f) {
    ColorShiftMaterial::Describe(f);
    f("SetHueShift", &HueSaturationShiftMaterial::SetHueShiftPublic);
    f("SetSaturationShift", &HueSaturationShiftMaterial::SetSaturationShiftPublic);
    f("SetLightnessShift", &HueSaturationShiftMaterial::SetLightnessShiftPublic);
}

void HueSaturationShiftMaterialAnimatable::Describe(Fields& f) {
    f("HueShift", HueShift)("SaturationShift", SaturationShift)("LightnessShift", LightnessShift);
}

void HueSaturationShiftMaterialAnimatable::Update() {
    // Each value is compared with the one last passed on, not with the last frame's, so small
    // steps add up: from 0.5, a move to 0.505 waits, and one to 0.515 is passed on.
    const auto differ = [](float a, float b) { return std::abs(a - b) > 0.01f; };
    if (differ(SaturationShift, _hssm->SaturationShiftPublic()))
        _hssm->SetSaturationShiftPublic(SaturationShift);
    if (differ(HueShift, _hssm->HueShiftPublic()))
        _hssm->SetHueShiftPublic(HueShift);
    if (differ(LightnessShift, _hssm->LightnessShiftPublic()))
        _hssm->SetLightnessShiftPublic(LightnessShift);
}

void GradientMapMaterial::Describe(Fields& f) {
    ColorShiftMaterial::Describe(f);
    f("Blend", Blend)("Colors", Colors)("HueShiftEnabled", HueShiftEnabled)("SetBlend", &GradientMapMaterial::SetBlend);
}

void GradientMapMaterial::SetBlend(float value) {
    Blend = value;
    SetMaterialProperties();
}

static std::shared_ptr<Texture> Strip(const Gradient& gradient) {
    constexpr int width = 256;
    PixelImage image{width, 1, std::vector<std::uint8_t>(width * 4)};
    // Dividing by 255 rather than 256 makes the first pixel exactly 0 and the last exactly 1, so
    // both ends of the gradient are in the strip. Alpha is forced to 1, whatever the gradient
    // holds.
    for (int x = 0; x < width; ++x) {
        const std::uint32_t color = gradient.Evaluate(static_cast<float>(x) / (width - 1)).WithAlpha(1).Pack();
        std::memcpy(&image.pixels[static_cast<std::size_t>(x) * 4], &color, 4);
    }
    return Texture::FromImage(image);
}

// CreateMaterial and OnFieldsChanged in the base class reach this override through the virtual
// call, so the gradient values go along with every write of the shifts.
void GradientMapMaterial::SetMaterialProperties() {
    if (!_createdMaterial)
        return;
    // An assigned texture wins over Colors. The strip is kept once made, as a clip may cause
    // writes often and each strip takes 256 evaluations.
    if (!GradientTexture && !Colors.colors.empty())
        GradientTexture = Strip(Colors);
    _createdMaterial->SetFloat("_Blend", Blend);
    _createdMaterial->SetTexture("_GradientMapTexture", GradientTexture);
    _createdMaterial->SetKeyword("ENABLE_HUE_SHIFT", HueShiftEnabled);
    ColorShiftMaterial::SetMaterialProperties();
}

// --- cameras and meshes

void ShaderEffect_Scanlines::Describe(Fields& f) {
    f("scanlineIntensity", scanlineIntensity)("scanlineWidth", scanlineWidth)("speed", speed);
    f("scanlinesShader", scanlinesShader);
}

void ShaderEffect_Scanlines::OnDisable() {
    // The camera's effect is cleared only if it is still this one; another component may have put
    // its own there since.
    if (const Ref<Camera> camera = Owner().GetComponent<Camera>(); camera && camera->effect == material_Scanlines)
        camera->effect = nullptr;
    material_Scanlines = nullptr;
}

// The material is made at the first late update after each enabling, because OnDisable drops it.
// The values are written every frame, so changed fields need no call.
void ShaderEffect_Scanlines::LateUpdate() {
    if (!material_Scanlines)
        GetComponent<Camera>()->effect = material_Scanlines = Material::Create(scanlinesShader);
    material_Scanlines->SetFloat("_Intensity", scanlineIntensity);
    material_Scanlines->SetFloat("_ValueX", static_cast<float>(scanlineWidth));
    material_Scanlines->SetFloat("_Speed", speed);
}

void Flip::Set(std::shared_ptr<Material> material, const std::string& shader) {
    _materialToModify = std::move(material);
    // The source is read here, before Update puts the target into the same slot. Without a
    // material or a picture it stays empty, and Update returns at once.
    _original = _materialToModify ? _materialToModify->GetTexture("_MainTex") : nullptr;
    _targetRenderTexture = _original ? Texture::CreateTarget(_original->Width(), _original->Height()) : nullptr;
    _mirror = Material::Create(shader);
    before.reset();
}

void Flip::Update() {
    const std::pair wanted(FlipXAxis, FlipYAxis);
    // An empty before equals no pair, so the first update after Set draws even when both flags are
    // false.
    if (!_original || before == wanted)
        return;
    _mirror->SetVector("_Mirror", Vec4(FlipXAxis, FlipYAxis, 0, 0));
    // Drawn from the untouched source each time, so flips don't pile up: switching X on and off
    // again gives the first picture back.
    _original->CopyTo(*_targetRenderTexture, _mirror.get());
    _materialToModify->SetTexture("_MainTex", _targetRenderTexture);
    before = wanted;
}

void RenderIgnoringDepthBuffer::Start() {
    Material& material = _renderer->OwnMaterial();
    // The late queue alone would not do: with the depth test on, nearer things drawn earlier would
    // still cover it.
    material.queue = 5000;
    material.depthTest = false;
}

// --- trails

void TrailRendererOrientationFixer::Describe(Fields& f) {
    f("_minimalMoveToDoAnything", _minimalMoveToDoAnything)("_toLeftFlipX", _toLeftFlipX)("_toLeftFlipY", _toLeftFlipY);
    f("_toRightFlipX", _toRightFlipX)("_toRightFlipY", _toRightFlipY);
}

void TrailRendererOrientationFixer::Start() {
    const Ref<TrailRenderer> trail = GetComponent<TrailRenderer>();
    if (trail->material) // others may draw with it, too
        trail->material = trail->material->Clone();
    _flip = Owner().AddComponent<Flip>();
    _flip->Set(trail->material);
    _lastFramePos = GetTransform().Position();
}

void TrailRendererOrientationFixer::Update() {
    const Vec3 place = GetTransform().Position();
    const float moved = place.x - _lastFramePos.x;
    // Despite its name, _lastFramePos is the place of the last move that counted. Steps of 0.04
    // against a limit of 0.1 therefore add up, and the third one, at 0.12, sets the direction.
    if (std::abs(moved) >= _minimalMoveToDoAnything) {
        _moveBehaviour = moved > 0 ? MoveBehaviour::ToRight
            : moved < 0            ? MoveBehaviour::ToLeft
                                   : MoveBehaviour::Stationary;
        _lastFramePos = place;
    }
    // Stationary shares the flags for the right, so a trail that has not moved yet looks as if it
    // flew there.
    const bool toLeft = _moveBehaviour == MoveBehaviour::ToLeft;
    _flip->FlipXAxis = toLeft ? _toLeftFlipX : _toRightFlipX;
    _flip->FlipYAxis = toLeft ? _toLeftFlipY : _toRightFlipY;
}

void TrailRendererYAxisOverride::LateUpdate() {
    constexpr float lowest = 0.1f, highest = 0.3f;
    const Ref<TrailRenderer> trail = GetComponent<TrailRenderer>();
    auto& points = trail->Points(); // oldest first
    const std::size_t count = points.size();
    for (std::size_t i = 0; i < count; ++i) {
        // Counted from the newest point, which has 1 left. Five points, oldest first, get heights
        // of 0.3, 0.26, 0.22, 0.05 and 0 above the object's present y, so the whole trail rises
        // and sinks with it.
        const std::size_t left = count - i; // the newest is where the object is
        const float height = left == 1 ? 0
            : left == 2                ? lowest / 2
                        : lowest + (highest - lowest) * static_cast<float>(left) / static_cast<float>(count);
        points[i].position.y = GetTransform().Position().y + height;
    }
}

void BendMesh::LateUpdate() {
    const Vec3 wanted(amplitude, frequency, offsetSin);
    if (wanted == applied)
        return;
    // Noted before the shader is checked, so a wrong material logs one error for each change of
    // the values and not one every frame. While all three fields are still 0 they equal applied,
    // and the renderer isn't touched.
    applied = wanted;
    const Ref<MeshRenderer> renderer = GetComponent<MeshRenderer>();
    if (!renderer->SharedMaterial() || renderer->SharedMaterial()->Shader() != "Custom/BendMesh")
        return Log::Error("BendMesh component is attached to MeshRenderer with material not using BendMesh shader - "
                          "change the used material or shader used in this material.");
    Material& own = renderer->OwnMaterial(); // things that share the material bend by themselves
    own.SetFloat("_Amplitude", amplitude);
    own.SetFloat("_Frequency", frequency);
    own.SetFloat("_OffsetSin", offsetSin);
}

}
