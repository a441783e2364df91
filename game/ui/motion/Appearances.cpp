/*
 * Small entrances and exits built on tweens of scale, position and the alpha of a CanvasGroup.
 * Each component starts from its own lifecycle calls or from a caller, and flags keep a repeated
 * call from restarting what is already running.
 */
#include "game/ui/motion/Appearances.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

KIVO_COMPONENT(ScaleInAtEnable)
KIVO_COMPONENT(MoveAtStart)
KIVO_COMPONENT(AutoFadeInAfterTime)
KIVO_COMPONENT(ImageFadeOutFadeIn)

void ScaleInAtEnable::Set(float delay) {
    _delay = delay;
    TryPlayIfDelaySet();
}

void ScaleInAtEnable::TryPlayIfDelaySet() {
    // Both OnEnable and Set come here, and whichever comes second plays. A freshly added component
    // has a delay of -1 and does nothing until Set gives one. After that, Set only stores the
    // delay until the object was disabled.
    if (_delay < 0 || _playedRecently)
        return;
    _playedRecently = true;
    const Ref<Transform> place(&GetTransform());
    Tween::Kill(place); // one that is still popping in gets its full size by this
    const Vec3 size = place->LocalScale();
    place->SetLocalScale(Vec3(0));
    const Ref<CanvasGroup> group = Owner().GetOrAddComponent<CanvasGroup>();
    Tween::Kill(group);
    group->alpha = 0;
    Tween::Fade(group, 1, 0.15f).Delay(_delay).Ease(Ease::Linear).OnKill([group] { group->alpha = 1; });
    Tween::Scale(place, size, 0.25f).Delay(_delay).Ease(Ease::OutBack).OnKill([place, size] {
        place->SetLocalScale(size);
    });
}

void MoveAtStart::Start() {
    if (auto* rect = dynamic_cast<RectTransform*>(&GetTransform()))
        Tween::AnchoredPosition(rect, _offset, 0.3f).Whole().Delay(_delaySeconds).Ease(_ease);
}

void AutoFadeInAfterTime::Start() {
    Run::After(_time, Callback<>(this, &AutoFadeInAfterTime::FadeIn)); // also while the object is switched off
}

void AutoFadeInAfterTime::FadeIn() {
    const Ref<CanvasGroup> group = GetComponent<CanvasGroup>();
    // Another fade on the same group would go on changing the alpha.
    Tween::Kill(group);
    if (_fadeTime <= 0)
        group->alpha = 1;
    else
        Tween::Fade(group, 1, _fadeTime);
}

void ImageFadeOutFadeIn::Show(float delaySec, float fadeInDuration) {
    if (!_fade) {
        _fade = GetComponent<CanvasGroup>();
        // Only the first time; later calls go on from the alpha reached. A Show in the middle of a
        // Hide at 0.4 rises from 0.4.
        _fade->alpha = 0;
    }
    _isHiding = false;
    // A second call during the fade in changes neither its delay nor its duration.
    if (std::exchange(_isShowing, true))
        return;
    Tween::Kill(_fade);
    SetActive(true);
    Tween::Fade(_fade, 1, fadeInDuration).Delay(delaySec).Ease(Ease::OutSine).OnComplete(this, [this] {
        _isShowing = false;
    });
}

void ImageFadeOutFadeIn::Hide(float fadeOutDuration) {
    if (!_fade)
        _fade = GetComponent<CanvasGroup>();
    // Lets a later Show start its own fade again. Without it, one that follows an interrupted fade
    // in would return early.
    _isShowing = false;
    if (fadeOutDuration <= 0) {
        Tween::Kill(_fade); // else a running fade would bring it back
        SetActive(false);
        _fade->alpha = 0;
        _isHiding = false;
        return;
    }
    // A fade out already under way keeps its duration, but a Hide with zero time, handled above,
    // still cuts it short.
    if (std::exchange(_isHiding, true))
        return;
    Tween::Kill(_fade);
    Tween::Fade(_fade, 0, fadeOutDuration).Ease(Ease::OutSine).OnComplete(this, [this] {
        _isHiding = false;
        SetActive(false);
    });
}

}
