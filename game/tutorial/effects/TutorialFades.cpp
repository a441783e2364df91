/*
 * Fades whole layers in and out and plays the white flash. In FadedLayer, isShown turns a repeated
 * Show or Hide into a no-op, and the object is switched off when the fade-out completes.
 */
#include "game/tutorial/effects/TutorialFades.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(TutorialBackgroundFade)
KIVO_COMPONENT(TutorialFastForwardUI)
KIVO_COMPONENT(TutorialScreenFlasher)

void FadedLayer::Awake() {
    if (!isShown)
        SetActive(false);
}

void FadedLayer::Init() {
    // A negative value means not yet read. Without this test a second Init would store the 0 set
    // here as the alpha to fade to.
    if (authoredAlpha < 0)
        authoredAlpha = std::exchange(group->alpha, 0.0f);
}

void FadedLayer::Show() {
    if (std::exchange(isShown, true))
        return;
    Init();
    SetActive(true);
    Tween::Kill(group);
    Tween::Fade(group, authoredAlpha, seconds).Ease(Ease::OutSine);
}

void FadedLayer::Hide() {
    if (!std::exchange(isShown, false))
        return;
    Tween::Kill(group);
    Tween::Fade(group, 0, seconds).Ease(Ease::OutSine).OnComplete(this, [this] { SetActive(false); });
}

void TutorialScreenFlasher::FlashScreen(Callback<> doneFlash) {
    flashImage->SetColor(Color(1, 1, 1, 0));
    flashImage->SetEnabled(true);
    Tween::Sequence()
        .Append(Tween::Fade(flashImage, 1, 0.1f))
        .Call(std::move(doneFlash))
        .Append(Tween::Fade(flashImage, 0, 0.1f))
        .Call(this, [this] { flashImage->SetEnabled(false); });
}

}
