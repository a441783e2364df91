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

void FadedLayer::Show() {
    if (std::exchange(isShown, true))
        return;
    if (authoredAlpha < 0) {
        authoredAlpha = group->alpha;
        group->alpha = 0;
    }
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
