/*
 * Plays the pointing hand on a screen's own canvas, with one ring per tap. Both Play methods
 * switch canvas and hand on before they start a cycle of PointingHand; Stop ends the cycle and
 * hides both at once, without a fade.
 */
#include "game/ui/guidance/UiHandController.h"

namespace kivo {

KIVO_COMPONENT(UiHandController)

void UiHandController::Describe(Fields& f) {
    PointingHand::Describe(f);
    f("ringImage", ringImage).Required()("canvasEnable", canvasEnable);
}

void UiHandController::Awake() {
    if (canvasEnable)
        canvasEnable->SetEnabled(false);
    for (const Ref<Image>& image : {ringImage, handImage}) {
        image->SetColor(Color(1, 1, 1, 0));
        image->SetEnabled(false);
    }
}

void UiHandController::Enable(bool on) {
    if (canvasEnable)
        canvasEnable->SetEnabled(on);
    handImage->SetEnabled(on);
}

void UiHandController::PlayClick(Vec3 source, Vec3 target, float delay) {
    Enable(true);
    StartTap(Vec2(source), Vec2(target), delay, {0.8f});
}

void UiHandController::PlayDragDrop(const std::vector<ScreenDrag>& screenPoints) {
    // StartDrag needs at least one drag, so an empty list counts as a stop.
    if (screenPoints.empty())
        return Stop();
    Enable(true);
    // The move ends at 0.5 + 0.4 = 0.9 s, before the hand lifts at 1.1.
    StartDrag(screenPoints, {.down = 0.3f, .move = 0.5f, .up = 1.1f, .leave = 1.3f, .end = 1.8f});
}

void UiHandController::Stop() {
    EndSequence();
    // The cycle is ended even if the image is gone; only the hiding needs it.
    if (!handImage)
        return;
    handImage->SetColor(Color(1, 1, 1, 0));
    Enable(false);
}

}
