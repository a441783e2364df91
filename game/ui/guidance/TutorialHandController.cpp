/*
 * Directs the shared tutorial hand and lets a button call for it. PlayClick and PlayDragDrop first
 * run Appear, which makes the canvas group visible and sets up the canvas, then choose the hand's
 * turn and the glow's behaviour, and hand over to the cycles of PointingHand. Those call back into
 * Join, OnMoved and PlayRings to move the glow and rings along. TutorialHandClickAnimator asks for
 * a tap after a delay and stops the hand when its button is clicked or it is disabled.
 */
#include "game/ui/guidance/TutorialHandController.h"
#include "engine/core/Container.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TutorialHandController)
KIVO_COMPONENT(TutorialHandClickAnimator)

void TutorialHandController::Describe(Fields& f) {
    PointingHand::Describe(f);
    f("ringImage1", ringImage1).Required()("ringImage2", ringImage2).Required();
    f("darkGlowImage", darkGlowImage).Required()("canvasGroup", canvasGroup).Required();
}

void TutorialHandController::Awake() {
    for (const Ref<Image>& image : {ringImage1, ringImage2, darkGlowImage, handImage}) {
        // Resting state; Prepare, Appear and PlayRing switch the images on when they are needed.
        image->SetAlpha(0);
        image->SetEnabled(false);
    }
}

void TutorialHandController::SetCanvasCamera(Camera* camera, Canvas& canvas) {
    canvas.mode = camera ? CanvasMode::Camera : CanvasMode::Overlay;
    canvas.camera = camera;
}

// Where there is no room for it below its target, it hangs down from above.
void TutorialHandController::Turn(bool around) {
    for (const Ref<Image>& image : {ringImage1, ringImage2, darkGlowImage, handImage})
        image->GetTransform().SetLocalEuler({0, 0, around ? 180 : 0});
}

void TutorialHandController::Appear(Camera* camera) {
    // A fade-out from Stop may still run and would pull the alpha back to 0.
    Tween::Kill(canvasGroup);
    canvasGroup->alpha = 1;
    const Ref<Canvas> canvas = handImage->GetComponentInParent<Canvas>();
    SetCanvasCamera(camera, *canvas);
    Canvas::UpdateAll(); // the places below are counted in the canvas as it stands from now on
    Tween::Kill(darkGlowImage);
    darkGlowImage->SetColor(Color(0, 0, 0, 0));
    darkGlowImage->SetEnabled(true);
}

void TutorialHandController::PlayClick(Vec2 target, float delay, Camera* camera) {
    Appear(camera);
    // Height of the target above the screen's bottom edge, in the hand's local units. With a hand
    // 300 high, a target 100 above the edge has less than 150 below it, so the hand is turned
    // round. Must follow Appear, which settles the canvas that LocalPoint measures in.
    const float roomBelow = LocalPoint(target).y - LocalPoint(Vec2(0)).y;
    Turn(roomBelow < handTransform->GetRect().size.y / 2);
    // The hand comes in from a fifteenth of the screen height below: 128 pixels on a screen 1920
    // high.
    const Vec2 below = target - Vec2(0, static_cast<float>(Screen::Height()) / 15);
    // Set before StartTap, whose PlaceAt calls OnMoved and would drag the glow from the target to
    // the hand's starting point.
    glowFollows = false;
    darkGlowImage->GetTransform().SetLocalPosition(Vec3(LocalPoint(target), 0));
    StartTap(below, target, delay, {0.4f});
}

void TutorialHandController::PlayDragDrop(const std::vector<ScreenDrag>& screenPoints, Camera* camera) {
    if (screenPoints.empty())
        return Stop();
    Appear(camera);
    Turn(false);
    glowFollows = true;
    StartDrag(screenPoints, {.down = 0.6f, .move = 0.8f, .up = 1.4f, .leave = 1.6f, .end = 2.1f});
}

void TutorialHandController::Join(const TweenSequence& sequence, float at, bool appears) {
    // The times match the hand's own fades in a tap: 0.4 s in, 0.1 s out.
    sequence.Insert(at, Tween::Fade(darkGlowImage, appears ? 0.7f : 0, appears ? 0.4f : 0.1f));
}

void TutorialHandController::OnMoved() {
    // Copies a local position, so glow and hand must share the same parent space.
    if (glowFollows)
        darkGlowImage->GetTransform().SetLocalPosition(handTransform->LocalPosition());
}

void TutorialHandController::PlayRings() {
    PlayRing(ringImage1, 1, 0.4f, 0.1f, 0.1f);
    PlayRing(ringImage2, 2, 0.4f, 0.4f, 0);
}

void TutorialHandController::Stop() {
    // Only the group fades; the images stay as they are, hidden by its alpha until Appear sets it
    // to 1 again.
    EndSequence();
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 0, 0.1f);
}

void TutorialHandController::StopInstant() {
    EndSequence();
    Tween::Kill(canvasGroup);
    canvasGroup->alpha = 0;
}

void TutorialHandClickAnimator::Inject(Container& c) {
    c(tutorialHand);
}

// Gives the camera only if the root canvas is drawn through one. An empty result makes
// SetCanvasCamera choose the overlay mode.
Ref<Camera> TutorialHandClickAnimator::FindCamera() const {
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    return canvas && canvas->Root().mode == CanvasMode::Camera ? canvas->EventCamera() : Ref<Camera>();
}

void TutorialHandClickAnimator::OnEnable() {
    // The exchange subscribes once, however often the object is enabled again.
    if (const Ref<Button> button = GetComponent<Button>(); button && !std::exchange(listening, true))
        button->OnClick(this, &TutorialHandClickAnimator::HideHand);
    RunAfter(initialDelay, Callback<>(this, [this] {
                 // Asked when the delay is over, so a click in the meantime keeps the hand away.
                 // Position and camera are also read only then.
                 if (!_hideHandRequested)
                     tutorialHand->PlayClick(RectTransformUtils::GetRectAnchorScreenPosition(GetTransform()) + offset,
                                             0, FindCamera().Get());
             }));
}

void TutorialHandClickAnimator::OnDisable() {
    if (tutorialHand)
        tutorialHand->Stop();
}

void TutorialHandClickAnimator::HideHand() {
    // Not reset anywhere, so enabling the object again does not bring the hand back.
    _hideHandRequested = true;
    tutorialHand->Stop();
}

}
