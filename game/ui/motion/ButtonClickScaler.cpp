/*
 * Turns pointer events into scale tweens that share one sequence. The pointer handlers start
 * theirs through Begin, which kills the running sequence first, so two of them never pull at the
 * scale together. buttonDown tells whether a press is held, and slidOff whether the finger has
 * left it since.
 */
#include "game/ui/motion/ButtonClickScaler.h"

namespace kivo {

KIVO_COMPONENT(ButtonClickScaler)

TweenSequence ButtonClickScaler::Begin() {
    seq.Kill();
    const TweenSequence next = Tween::Sequence().LinkTo(*this);
    seq = next;
    return next;
}

void ButtonClickScaler::OnPointerDown(PointerEvent&) {
    playPopAnim = buttonDown = true;
    slidOff = false;
    // Held for 0.12 s, the press clears the flag; a release after 0.08 s kills this sequence
    // before the call, so the click still pops.
    Begin().Insert(0.05f, ToPressed()).InsertCall(0.12f, this, [this] { playPopAnim = false; });
}

void ButtonClickScaler::OnPointerUp(PointerEvent&) {
    if (std::exchange(buttonDown, false))
        Begin().Append(ToRest());
}

void ButtonClickScaler::OnPointerClick(PointerEvent&) {
    if (playPopAnim)
        Begin().Append(ToPressed()).Append(ToRest());
}

void ButtonClickScaler::OnPointerExit(PointerEvent&) {
    if (!buttonDown)
        return;
    slidOff = true;
    Begin().Interval(0.1f).Append(ToRest());
}

void ButtonClickScaler::OnPointerEnter(PointerEvent&) {
    if (buttonDown && std::exchange(slidOff, false)) // a finger arrives and presses at once: that is no return
        Begin().Interval(0.1f).Append(ToPressed());
}

void ButtonClickScaler::OnDisable() {
    if (!buttonDown && !seq.IsActive())
        return;
    seq.Kill();
    buttonDown = false;
    if (const Ref<Transform> target = _target ? _target : Ref<Transform>(Owner().GetComponent<Transform>()))
        target->SetLocalScale(originalScale);
}

}
