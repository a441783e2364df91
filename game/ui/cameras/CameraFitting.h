#pragma once
#include "engine/draw/Camera.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// On a camera: frames a map between its markers, from edge to edge and below its top.
class CameraAlignWithMap : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void LateUpdate() override { AlignWithMap(); }
    void AlignWithMap();

private:
    Ref<Camera> cam;
    Ref<Transform> MapSpriteTransform; // with "CameraMarkers/markerLeft", "…/markerRight" and "…/markerTop"
    Ref<Transform> markerLeft, markerRight, markerTop;
    float OrtographicSizePadding = 0; // a part of the fitted size
};

// On a camera: its picture lies where a rectangle of the interface is.
class CameraViewFitUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void LateUpdate() override;

private:
    Ref<RectTransform> Target;
    Ref<Camera> CameraUI;
    bool ClampToLeft = false;
    float ShiftX = 0, ShiftY = 0; // pixels
};

// On a camera: keeps the shape that it was designed for where the window is higher, at the lower edge.
class CameraViewportFit : public KivoBehaviour {
public:
    enum class FitMode { HeightAspectFitSnapBottom };
    void Describe(Fields& f) override { f("Mode", Mode)("TargetWidth", TargetWidth)("TargetHeight", TargetHeight); }
    void LateUpdate() override;

private:
    FitMode Mode = FitMode::HeightAspectFitSnapBottom;
    float TargetWidth = 1080, TargetHeight = 1920;
};
KIVO_ENUM_TABLE(CameraViewportFit::FitMode, HeightAspectFitSnapBottom)

// On a camera with a BoxCollider2D: sees exactly the box's width.
class CameraFitWidth : public KivoBehaviour {
public:
    void Start() override;
};

class CameraSetOpaqueSortMode : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("opaqueSortMode", opaqueSortMode); }
    void OnEnable() override;

private:
    OpaqueSorting opaqueSortMode = OpaqueSorting::Default;
};

// On a camera: keeps it like another one.
class CopyCameraProperties : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void LateUpdate() override { CopyNow(); }
    void CopyNow();

private:
    Ref<Camera> Source, target;
    bool PixelRect = true, OrtographicSize = true, FieldOfView = false, CopyTransform = false, ProjectionMatrix = false,
         CullingMask = false;
};

// --- shakes

class ICameraShaker {
public:
    virtual ~ICameraShaker() = default;
    virtual void ShakeError() = 0;
};

class CameraShakerDummy : public ICameraShaker {
public:
    void ShakeError() override { Log::Info("CameraShakerDummy: ShakeError"); }
};

class CameraShakerMainMenu : public KivoBehaviour, public ICameraShaker {
public:
    void Describe(Fields& f) override;
    void ShakeError() override;

private:
    struct Strength {
        float strength = 1;
        int vibrato = 10;
        float randomness = 90;
        void Describe(Fields& f) { f("strength", strength)("vibrato", vibrato)("randomness", randomness); }
    };
    Ref<Transform> camera3dShake, cameraUiShake;
    Strength shake3D, shakeUI;
};

class CameraShake : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Shake", &CameraShake::ShakeFor); }
    void Shake(float scale, float duration);
    void ShakeFor(Vec2 scaleAndDuration) { Shake(scaleAndDuration.x, scaleAndDuration.y); } // for templates
};

}
