/*
 * Starts an animator's state afresh at a given share of its length, then watches NormalizedTime
 * and calls back once that has passed 1.
 */
#include "engine/motion/SimpleAnimationController.h"

namespace kivo {

KIVO_COMPONENT(SimpleAnimationController)

void SimpleAnimationController::Describe(Fields& f) {
    f("animator", animator)
        .Required()("targetAnimationClip", targetAnimationClip)("controlAnimationFlow", controlAnimationFlow);
}

void SimpleAnimationController::Awake() {
    if (!controlAnimationFlow || played) // a clip may be asked for before the object is first shown
        return;
    animator->SetEnabled(false);
    SetEnabled(false);
}

void SimpleAnimationController::PlayAnimation(std::string_view clip, Callback<> onDone) {
    onAnimationDone = std::move(onDone);
    Show(clip, 0);
}

void SimpleAnimationController::Show(std::string_view clip, float normalizedTime) {
    // Set first, so that an Awake set off by the enabling below leaves both components on.
    played = true;
    SetEnabled(true);
    animator->SetEnabled(true);
    animator->Rebind();
    animator->Play(clip, 0, normalizedTime);
}

void SimpleAnimationController::Update() {
    if (animator->NormalizedTime() <= 1)
        return;
    if (controlAnimationFlow) {
        animator->SetEnabled(false);
        SetEnabled(false);
    }
    // Taken out before it runs, and run last, so a callback may start another clip without being
    // undone here.
    std::exchange(onAnimationDone, nullptr).Run("animation end");
}

}
