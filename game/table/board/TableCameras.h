#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Makes room on narrow screens: the camera sees more, and hand and buttons stand elsewhere. A window may become narrow,
// or wide again, at any moment. On a screen that is narrower than 5:4 the table is seen as there, with more room above
// and below; the interface keeps to the same part of the screen.
class GameAspectRatioHandler : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override {
        container = &c;
        c.WithId(mainCamera, "MainCamera");
    }
    void Awake() override;
    void Update() override;

private:
    void Adapt();
    void RefreshFieldOfView();

    Ref<Transform> handCardPositions, hudDeadwood;
    Ref<RectTransform> uiSortButton;
    Camera* mainCamera = nullptr;
    Container* container = nullptr;
    float initialFOV = 0;
    Vec3 initialHand{0}, initialDeadwood{0};
    Vec2 initialSortButton{0};
    int screenWidth = 0, screenHeight = 0;
    bool isHandBehind = false; // its cards lie where it was
};

// Has the same view as another camera, so that what it draws fits into the other's picture.
class SameViewAs : public Component {
public:
    void Describe(Fields& f) override { f("camera", camera).Required(); }
    void Awake() override { own = GetComponent<Camera>(); }
    void LateUpdate() override { own->fieldOfView = camera->fieldOfView; }

private:
    Ref<Camera> camera, own;
};

// Follows the camera of an augmented-reality set-up, whose units are metres.
class CopyFromARCamera : public Component {
public:
    void Describe(Fields& f) override { f("otherCam", otherCam).Required(); }
    void Update() override {
        GetTransform().SetPosition(otherCam->GetTransform().Position() * 100.0f);
        GetTransform().SetLocalRotation(otherCam->GetTransform().LocalRotation());
    }

private:
    Ref<Camera> otherCam;
};

class IOpeningAnimationController {
public:
    virtual ~IOpeningAnimationController() = default;
    virtual void Play() = 0;
};

class OpeningCameraAnimController : public Component, public IOpeningAnimationController {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.WithId(mainCamera, "MainCamera"); }
    void Play() override;

private:
    Ref<SceneObject> animationSceneObject;
    Ref<Transform> cameraContainer; // moved by the animation
    Camera* mainCamera = nullptr;
};

class PvPOpeningCameraAnimController : public Component, public IOpeningAnimationController {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.WithId(mainCamera, "MainCamera"); }
    void Play() override;

private:
    Ref<Transform> cameraSourcePosition, cameraTargetPosition;
    float transitionDuration = 0.5f;
    Camera* mainCamera = nullptr;
};

// The evening grows dark for a moment: the player has lost.
class GameLoseAnimController : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override { fadeOutImage->SetActive(false); }
    void PlayAnimation(Callback<> onComplete); // the effect goes on after it

private:
    Ref<Camera> mainCamera;
    Ref<Image> fadeOutImage;
    AssetRef<AudioUnit> loseSound;
    float endFieldOfView = 25, zoomOutDuration = 3;
};

}
