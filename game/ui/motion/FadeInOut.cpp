/*
 * Fades a canvas group by tweens on its alpha and switches the object along with it. Both requests
 * run Initialise first, as they may come before Awake; a set fade marks that as done. isFadingIn
 * keeps the direction last taken, so it stays true while the object is shown.
 */
#include "game/ui/motion/FadeInOut.h"
#include "engine/motion/Tween.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(FadeInOut)

void FadeInOut::Describe(Fields& f) {
    f("disableByDefault", disableByDefault)("allowDisablingSceneObject", allowDisablingSceneObject);
    f("staysUnseen", staysUnseen);
}

bool FadeInOut::Initialise() {
    if (fade)
        return true;
    if (IsAlive())
        fade = GetComponent<CanvasGroup>();
    if (!fade) {
        LogUtil::LogError("The canvas group was not found, most likely because a fade was requested after the object "
                          "had been destroyed.");
        return false;
    }
    isFadingIn = !disableByDefault;
    if (!disableByDefault)
        return true;
    fade->alpha = 0;
    if (allowDisablingSceneObject)
        SetActive(false);
    return true;
}

void FadeInOut::FadeIn(float duration, Callback<> onDone, bool force) {
    if (!Initialise() || (isFadingIn && !force))
        return;
    isFadingIn = true;
    if (allowDisablingSceneObject)
        SetActive(true);
    // A fade-out left running would pull alpha down again and then switch the object off.
    Tween::Kill(fade);
    Tween::Fade(fade, 1, duration).OnComplete(std::move(onDone));
}

void FadeInOut::FadeOut(float duration, Callback<> onDone, bool force) {
    if (!Initialise())
        return;
    if (!isFadingIn && !force)
        return onDone();
    isFadingIn = false;
    Tween::Kill(fade);
    Tween::Fade(fade, 0, duration).OnComplete(this, [this, onDone = std::move(onDone)] {
        // A fade from 0 to 0 serves as a timer. It runs on the same canvas group, so the Kill in
        // FadeIn stops it too.
        if (staysUnseen > 0)
            Tween::Fade(fade, 0, staysUnseen).OnComplete(this, [this] { SetActive(false); });
        else if (allowDisablingSceneObject)
            SetActive(false);
        onDone();
    });
}

}
