/*
 * Alternates everything on the page between shown and hidden every two seconds, until Show or Hide
 * ends the routine and sets one state for good.
 */
#include "tests/play/catalogue/pages/MotionShowroom.h"

namespace kivo {

KIVO_COMPONENT(MotionShowroom)

void MotionShowroom::Describe(Fields& f) {
    f("bars", bars)("play", play);
    f("Show", &MotionShowroom::Show)("Hide", &MotionShowroom::Hide)("Play", &MotionShowroom::Play);
}

void MotionShowroom::Start() {
    StartRoutine(Parade());
}

Routine MotionShowroom::Parade() {
    // The loop has no end of its own; StopRoutines is what ends it.
    for (bool shown = true;; shown = !shown) {
        SetAll(shown);
        Play();
        co_await Seconds(2);
    }
}

void MotionShowroom::UseByHand(bool shown) {
    // Stopped first, or the parade would overturn the player's choice at its next turn.
    StopRoutines();
    SetAll(shown);
}

void MotionShowroom::SetAll(bool shown) {
    constexpr float seconds = 0.5f;
    for (const Ref<FadeInOutBase>& part : GetComponentsInChildren<FadeInOutBase>(true))
        if (shown)
            part->FadeIn(seconds);
        else
            part->FadeOut(seconds);
    for (const Ref<KivoFillableImage>& bar : bars)
        bar->Set(shown ? 0.7f : 0.25f, seconds);
}

void MotionShowroom::Play() {
    play->PlayAnimation({});
}

}
