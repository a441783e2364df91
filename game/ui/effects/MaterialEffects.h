#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Gives the graphic beside it a material of its own while it is enabled, and shifts the colours near a key colour.
class ColorShiftMaterial : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnFieldsChanged() override { SetMaterialProperties(); } // clips move them, too
    void OnEnable() override;
    void OnDisable() override { ReleaseMaterial(); }

    void CreateMaterial();
    virtual void SetMaterialProperties();
    void ReleaseMaterial();

protected:
    explicit ColorShiftMaterial(const char* shader)
        : shader(shader) {}

    float HueShift = 0, SaturationShift = 0, LightnessShift = 0; // 0 to 1, -1 to 1, -1 to 1
    Color KeyColor;
    float KeyStart = 1.74f, KeyRange = 1.74f; // how far from it colours are shifted, and how far less and less
    std::shared_ptr<Material> _createdMaterial;

private:
    const char* shader;
    Ref<Graphic> _graphic;
};

class HueSaturationShiftMaterial : public ColorShiftMaterial {
public:
    static constexpr char ShaderToUse[] = "Kivo/UI_HSLRangeShader";
    HueSaturationShiftMaterial()
        : ColorShiftMaterial(ShaderToUse) {}
    void Describe(Fields& f) override;

    float HueShiftPublic() const { return HueShift; }
    float SaturationShiftPublic() const { return SaturationShift; }
    float LightnessShiftPublic() const { return LightnessShift; }
    void SetHueShiftPublic(float value) { Set(HueShift, value); }
    void SetSaturationShiftPublic(float value) { Set(SaturationShift, value); }
    void SetLightnessShiftPublic(float value) { Set(LightnessShift, value); }

private:
    void Set(float& shift, float value) {
        shift = value;
        SetMaterialProperties();
    }
};

// The same shifts as values that a clip moves. Steps too small to be seen are not passed on.
class HueSaturationShiftMaterialAnimatable : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override { _hssm = GetComponent<HueSaturationShiftMaterial>(); }
    void Update() override;

private:
    float HueShift = 0, SaturationShift = 0, LightnessShift = 0;
    Ref<HueSaturationShiftMaterial> _hssm;
};

// Paints a graphic in the colours of a gradient, by its brightness.
class GradientMapMaterial : public ColorShiftMaterial {
public:
    static constexpr char ShaderToUse[] = "Kivo/UI_GradientMap";
    GradientMapMaterial()
        : ColorShiftMaterial(ShaderToUse) {}
    void Describe(Fields& f) override;
    void SetMaterialProperties() override;
    void SetBlend(float value);

    float Blend = 1;
    std::shared_ptr<Texture> GradientTexture; // none: made from the gradient below
    Gradient Colors;                          // the darkest first
    bool HueShiftEnabled = false;
};

// On a camera: its picture looks like an old recording that is wound forward.
class ShaderEffect_Scanlines : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnDisable() override;
    void LateUpdate() override;

    float scanlineIntensity = 1; // 0 to 1
    int scanlineWidth = 1;
    float speed = 0;
    std::string scanlinesShader = "Hidden/Scanlines";

private:
    std::shared_ptr<Material> material_Scanlines;
};

// Mirrors the picture of a material, on the graphics card and only when a flag changes. The source stays as it is.
class Flip : public KivoBehaviour {
public:
    void Set(std::shared_ptr<Material> material, const std::string& shader = "Screen/Flip");
    void Update() override;

    bool FlipXAxis = false, FlipYAxis = false;

private:
    std::shared_ptr<Material> _materialToModify, _mirror;
    std::shared_ptr<Texture> _original, _targetRenderTexture;
    std::optional<std::pair<bool, bool>> before;
};

// Draws a thing of the 3D world after everything else.
class RenderIgnoringDepthBuffer : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_renderer", _renderer).Required(); }
    void Start() override;

private:
    Ref<MeshRenderer> _renderer;
};

// Turns a trail's picture to the side to which it flies.
class TrailRendererOrientationFixer : public KivoBehaviour {
public:
    enum class MoveBehaviour { ToLeft, ToRight, Stationary };
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;

private:
    float _minimalMoveToDoAnything = 0.1f;
    bool _toLeftFlipX = true, _toLeftFlipY = false, _toRightFlipX = false, _toRightFlipY = true;
    Ref<Flip> _flip;
    MoveBehaviour _moveBehaviour = MoveBehaviour::Stationary;
    Vec3 _lastFramePos{0, 0, 0};
};

// Holds a trail's points at fixed heights: highest at its far end.
class TrailRendererYAxisOverride : public KivoBehaviour {
public:
    void LateUpdate() override;
};

// Bends a thing whose material has the shader for it. Its fields may be animated.
class BendMesh : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("amplitude", amplitude)("frequency", frequency)("offsetSin", offsetSin); }
    void LateUpdate() override;

private:
    float amplitude = 0, frequency = 0, offsetSin = 0;
    Vec3 applied{0, 0, 0};
};

}
