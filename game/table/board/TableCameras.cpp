/*
 * Fits the camera and some interface parts to the screen's shape, and plays the camera moves that
 * open a game and the darkening that ends a lost one. The aspect handler records the authored
 * layout in Awake and derives each later layout from those values, so resizing back and forth adds
 * up no error. The opening controllers share one Play call but differ in method: one hangs the
 * camera on an animated container, the other tweens it between two marked places.
 */
#include "game/table/board/TableCameras.h"
#include "engine/core/Container.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/interfaces/GameStages.h"

namespace kivo {

KIVO_COMPONENT(GameAspectRatioHandler)
KIVO_COMPONENT(SameViewAs)
KIVO_COMPONENT(CopyFromARCamera)
KIVO_COMPONENT(OpeningCameraAnimController)
KIVO_COMPONENT(PvPOpeningCameraAnimController)
KIVO_COMPONENT(GameLoseAnimController)

// --- narrow screens

static constexpr double wide = 1.7777778, narrow = 1.3333334, narrowest = 1.25;

static double ScreenShape() {
    return static_cast<double>(Screen::Width()) / Screen::Height();
}

// 0 for a screen of 16:9, 1 for one of 4:3.
static double Narrowness(double shape) {
    // Not clamped: 16:10 gives 0.4, 5:4 gives about 1.19, and anything wider than 16:9 is
    // negative, so callers set their own limits.
    return (shape - wide) / (narrow - wide);
}

void GameAspectRatioHandler::Describe(Fields& f) {
    f("handCardPositions", handCardPositions)("hudDeadwood", hudDeadwood)("uiSortButton", uiSortButton);
}

void GameAspectRatioHandler::Awake() {
    initialFOV = mainCamera->fieldOfView;
    if (handCardPositions)
        initialHand = handCardPositions->LocalPosition();
    if (hudDeadwood)
        initialDeadwood = hudDeadwood->LocalPosition();
    if (uiSortButton)
        initialSortButton = uiSortButton->AnchoredPosition();
    Adapt();
}

void GameAspectRatioHandler::Update() {
    if (screenWidth != Screen::Width() || screenHeight != Screen::Height()) {
        Adapt();
        // Stays set across frames until a round is running, so a resize between rounds is made
        // good later.
        isHandBehind = true;
    }
    // Otherwise its cards are on their way, or lie elsewhere.
    if (isHandBehind && container->Get<IGameStages>()->CurrentRoundStage() == RoundStage::RUNNING) {
        container->Get<HandCardsController>()->FollowPositions();
        isHandBehind = false;
    }
}

void GameAspectRatioHandler::Adapt() {
    RefreshFieldOfView();
    // Positions stop moving at 4:3, whereas the field of view goes on widening down to 5:4.
    const auto share = static_cast<float>(std::clamp(Narrowness(ScreenShape()), 0.0, 1.0));
    if (handCardPositions)
        handCardPositions->SetLocalPosition(glm::mix(initialHand, Vec3(0, -4.369f, -6.095f), share));
    if (hudDeadwood)
        hudDeadwood->SetLocalPosition(glm::mix(initialDeadwood, Vec3(-0.22f, -253, -139), share));
    if (uiSortButton)
        uiSortButton->SetAnchoredPosition(glm::mix(initialSortButton, Vec2(767, -310), share));
}

void GameAspectRatioHandler::RefreshFieldOfView() {
    constexpr double tolerance = 0.03, degreesAtNarrow = 7;
    screenWidth = Screen::Width();
    screenHeight = Screen::Height();
    const double shape = std::max(ScreenShape(), narrowest);
    // At 5:4 this adds about 8.3 degrees. Shapes wider than, or within the tolerance of, 16:9 keep
    // the authored angle.
    const double degrees = initialFOV + (shape < wide - tolerance ? Narrowness(shape) * degreesAtNarrow : 0);
    const double taller = std::max(1.0, narrowest / ScreenShape());
    // Scaling the tangent of the half angle, not the angle itself, keeps the visible width as at
    // 5:4. A square screen gives a factor of 1.25, which turns 48.3 degrees into about 58.6.
    mainCamera->fieldOfView =
        static_cast<float>(glm::degrees(2 * std::atan(taller * std::tan(glm::radians(degrees) / 2))));
}

// --- how a game opens

void OpeningCameraAnimController::Describe(Fields& f) {
    f("animationSceneObject", animationSceneObject).Required()("cameraContainer", cameraContainer).Required();
}

void OpeningCameraAnimController::Play() {
    Transform& camera = mainCamera->GetTransform();
    // Without keeping its world place, and with local position and rotation reset, the camera
    // coincides with the container before the animated object is switched on.
    camera.SetParent(cameraContainer.Get(), false);
    camera.SetLocalPosition(Vec3(0));
    camera.SetLocalRotation(Quat(1, 0, 0, 0));
    animationSceneObject->SetActive(true);
}

void PvPOpeningCameraAnimController::Describe(Fields& f) {
    f("cameraSourcePosition", cameraSourcePosition).Required();
    f("cameraTargetPosition", cameraTargetPosition).Required()("transitionDuration", transitionDuration);
}

void PvPOpeningCameraAnimController::Play() {
    Transform& camera = mainCamera->GetTransform();
    camera.SetPosition(cameraSourcePosition->Position());
    camera.SetRotation(cameraSourcePosition->Rotation());
    Tween::Rotate(camera, cameraTargetPosition->Rotation(), transitionDuration).Ease(Ease::InOutSine);
    // The turn starts at once and the move 0.8 seconds later, so with the default duration the
    // camera has finished turning before it travels, and all ends after 1.3 seconds.
    Tween::Move(camera, cameraTargetPosition->Position(), transitionDuration).Ease(Ease::InOutSine).Delay(0.8f);
}

// --- how it ends

void GameLoseAnimController::Describe(Fields& f) {
    f("mainCamera", mainCamera).Required()("fadeOutImage", fadeOutImage).Required()("loseSound", loseSound);
    f("endFieldOfView", endFieldOfView)("zoomOutDuration", zoomOutDuration);
}

void GameLoseAnimController::PlayAnimation(Callback<> onComplete) {
    fadeOutImage->SetActive(true);
    fadeOutImage->SetColor(fadeOutImage->GetColor().WithAlpha(0));
    // Half dark after two seconds, which is when onComplete runs; the image then clears over four
    // more and is switched off at six.
    Tween::Fade(fadeOutImage, 0.5f, 2).Ease(Ease::InSine);
    Tween::Fade(fadeOutImage, 0, 4).Ease(Ease::OutSine).Delay(2).OnComplete([image = fadeOutImage] {
        image->SetActive(false);
    });
    Tween::To(mainCamera, &Camera::fieldOfView, endFieldOfView, zoomOutDuration).Ease(Ease::OutCubic);
    RunAfter(2, std::move(onComplete));
    if (loseSound)
        loseSound->Play();
}

}
