/*
 * Fades a canvas group in and out, with turnedOn keeping a repeated request from starting the same
 * fade again.
 */
#include "game/ui/motion/OnOffFadableCanvasGroup.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(OnOffFadableCanvasGroup)

void OnOffFadableCanvasGroup::TurnOn() {
    if (std::exchange(turnedOn, true))
        return;
    canvasGroup->alpha = 0;
    canvasGroup->SetActive(true);
    // Also ends a fade-out, whose completion would switch the group off.
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 1, FADE_TIME).Ease(Ease::OutSine);
}

void OnOffFadableCanvasGroup::TurnOff() {
    if (!std::exchange(turnedOn, false))
        return;
    canvasGroup->SetActive(true);
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 0, FADE_TIME).Ease(Ease::OutSine).OnComplete(this, [this] {
        canvasGroup->SetActive(false);
    });
}

// Doesn't ask turnedOn, so it also hides a group that its template left visible.
void OnOffFadableCanvasGroup::TurnOffInstantly() {
    turnedOn = false;
    Tween::Kill(canvasGroup); // else a running fade would bring it back
    canvasGroup->alpha = 0;
    canvasGroup->SetActive(false);
}

}
