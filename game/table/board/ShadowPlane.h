#pragma once
#include "engine/draw/Mesh.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// The shadow of something that moves over the table. It floats at the height of its thing, where the camera sees it
// cover the right place of the table, so nothing needs real shadows.
class ShadowPlane : public KivoBehaviour {
public:
    static constexpr char COLOR_PROPERTY[] = "_TintColor";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void LateUpdate() override;

    const Ref<Transform>& Target() const { return targetTransform; }
    void SetTarget(Ref<Transform> target) {
        targetTransform = std::move(target);
        seen = {};
    }
    virtual float GetBlendValue() const; // 0 shows nothing

private:
    void UpdateShadow();

    Ref<Transform> targetTransform;
    Curve sizeOverDistance, blendOverDistance; // of the thing from the ground, along the light
    Vec3 offsetFromTargetTransform{0, 0, 0};
    Ref<MeshRenderer> shadowRenderer;
    std::shared_ptr<Material> minDistanceMaterialReplacement; // for things that lie on the ground

    Camera* mainCamera = nullptr;
    Transform* light = nullptr; // shines along its forward axis
    std::shared_ptr<Material> customMaterial;
    float groundToTargetDistance = 0;
    Vec3 startScale{1, 1, 1};
    std::array<std::uint32_t, 3> seen{}; // versions of target, camera and light
};

// The shadow of something flat, which has none while it stands on its edge.
class CheckerShadowPlane : public ShadowPlane {
public:
    float GetBlendValue() const override;
};

KIVO_ENUM(DropPointDirection, UP, DOWN)

// Marks a place where something may be dropped.
class DropPointHighlight : public KivoBehaviour {
public:
    static constexpr char COLOR_PROPERTY[] = "_TintColor";

    void Describe(Fields& f) override;
    void Show(Vec3 position, DropPointDirection direction, bool isIllegal);
    void StartHoverHighlight();
    void StopHoverHighlight();
    void Hide();
    Color NormalColor() const { return isIllegal ? illegalColor : normalColor; }
    Color HoveredColor() const { return isIllegal ? illegalColor : hoveredColor; }
    Event<DropPointHighlight&> OnHidden;

private:
    class Tween FadeTo(Color color, float seconds);

    Ref<MeshRenderer> rendererToFade;
    Color normalColor, hoveredColor, illegalColor{1, 0, 0, 1};
    float inEaseDuration = 0.2f, outEaseDuration = 0.2f;
    bool isInitialized = false, isShown = false, isHighlighted = false, isIllegal = false;
};

}
