/*
 * Fits the menu's scene to the shape of the window and sways its camera with the device. One
 * component records the authored layout in Awake, then blends from it towards a wide or a narrow
 * shape, at once and whenever the screen size changes. The other keeps the motion sensor on from
 * Start to OnDestroy and turns its own transform each frame.
 */
#include "engine/draw/Screen.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/cameras/TiltParallax.h"

namespace kivo {

// The scene is made for 16:9. This moves the carousel and the room's camera towards what suits a wider or a narrower
// window, and further still for windows beyond 2.16:1 and 4:3.
class MainMenuAspectRatioHandler : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("ScrollViewScale", ScrollViewScale).Required()("ScrollView", ScrollView).Required();
        f("UICamera", UICamera).Required()("wide", wide)("narrow", narrow);
    }

    void Awake() override {
        // Has to be read before the first Fit, which overwrites these same values. Later fits
        // blend from this record too, so repeated resizing doesn't add up.
        reference = {Vec3(ScrollViewScale->AnchoredPosition(), ScrollViewScale->LocalPosition().z),
                     ScrollViewScale->LocalScale().x, ScrollView->SizeDelta().y, UICamera->Position()};
        wide.camera = reference.camera;
        Screen::SizeChanged().Subscribe(this, &MainMenuAspectRatioHandler::Fit);
        Fit();
    }

private:
    struct Shape {
        Vec3 position{0, 0, 0};
        float scale = 1, height = 0;
        Vec3 camera{0, 0, 0};
        void Describe(Fields& f) { f("position", position)("scale", scale)("height", height)("camera", camera); }
    };

    void Fit() {
        constexpr float usual = 16.0f / 9, tolerance = 0.03f;
        // A window of height 0 counts as 1 here, which avoids a division by zero.
        const float ratio = static_cast<float>(Screen::Width()) / static_cast<float>(std::max(Screen::Height(), 1));
        const bool isWide = ratio > usual;
        const Shape& target = isWide ? wide : narrow;
        // Runs from 0 at 16:9 to 1 at the target ratio and isn't clamped: 3:2 gives -0.278 /
        // -0.444 = 0.625 towards narrow, 2.4:1 gives 0.622 / 0.382 = 1.63 towards wide. Within
        // 0.03 of 16:9 the authored layout stays exact.
        const float t =
            std::abs(ratio - usual) < tolerance ? 0 : (ratio - usual) / ((isWide ? 2.16f : 4.0f / 3) - usual);

        const Vec3 position = glm::mix(reference.position, target.position, t);
        ScrollViewScale->SetAnchoredPosition(Vec2(position));
        // Follows the anchored position, since it reads the resulting x and y back and replaces z
        // alone.
        ScrollViewScale->SetLocalPosition(Vec3(Vec2(ScrollViewScale->LocalPosition()), position.z));
        ScrollViewScale->SetLocalScale(Vec3(glm::mix(reference.scale, target.scale, t)));
        ScrollView->SetHeight(glm::mix(reference.height, target.height, t));
        UICamera->SetPosition(glm::mix(reference.camera, target.camera, t));
    }

    Ref<RectTransform> ScrollViewScale, ScrollView;
    Ref<Transform> UICamera;
    Shape reference;
    Shape wide{{-2.41f, -5.62f, 3.55f}, 1, 7.93f};
    Shape narrow{{-3.64f, -4.02f, 1.94f}, 0.75f, 10.65f, {-20.872f, 1.238f, 17.357f}};
};
KIVO_COMPONENT(MainMenuAspectRatioHandler)

// Turns the camera a little with the device, and back once that rests.
class MainMenuCameraGyroscope : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("gyroRotRateMult", gyroRotRateMult)("gyroRotLerpZeroT", gyroRotLerpZeroT); }
    void Start() override { MotionSensor::SetEnabled(true); }
    void OnDestroy() override { MotionSensor::SetEnabled(false); }

    void Update() override {
        // With the default 0.08, 5 degrees fall to 4.6 and then 4.232 at rest. The clamp keeps a
        // badly set factor from driving the angle past zero.
        gyroRot -= gyroRot * std::clamp(gyroRotLerpZeroT, 0.0f, 1.0f);
        gyroRot = glm::clamp(gyroRot + MotionSensor::RotationRate() * gyroRotRateMult * 0.25f, -5.0f, 5.0f);
        GetTransform().SetLocalRotation(FromEuler({-gyroRot.x, 0, 0}) * FromEuler({0, -gyroRot.y, 0}) *
                                        FromEuler({0, 0, gyroRot.z}));
    }

private:
    Vec3 gyroRot{0, 0, 0}; // degrees
    float gyroRotRateMult = 0.1f, gyroRotLerpZeroT = 0.08f;
};
KIVO_COMPONENT(MainMenuCameraGyroscope)

}
