#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Things that stand where a camera sees something else.

// Stands, from its start on, where the screen shows a thing of the 3D world.
class SetPositionToWorldSpaceTransform : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("WorldLocator", WorldLocator).Required(); }
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<Camera> mainCamera, UICamera;
    Ref<Transform> WorldLocator;
};

// Holds a rectangle on its canvas where a camera sees a thing of the 3D world.
class SetScreenSpacePositionToRectTransform : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("cameraTarget", cameraTarget)("ObjectToTrack", ObjectToTrack); }
    void Start() override { Follow(); }
    void LateUpdate() override { Follow(); }

private:
    void Follow();
    Ref<Camera> cameraTarget;
    Ref<Transform> ObjectToTrack;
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

}
