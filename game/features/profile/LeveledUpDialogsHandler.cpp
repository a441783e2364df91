/*
 * Shows a "+25" style overlay for earned experience and reports back once its animation raises an
 * event.
 */
#include "game/features/profile/LeveledUpDialogsHandler.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "game/ui/motion/AnimationEvents.h"

namespace kivo {

void LeveledUpDialogsHandler::PlayXPEarnedAnimation(int earningsXP, Callback<> onDone) {
    if (earningsXP < 1)
        return onDone();
    const Ref<SceneObject> overlay = instantiator->Instantiate("UI/Profile/EarnedExperience");
    overlay->GetComponentInChildren<Text>()->SetText(Format("+{0}", earningsXP));
    // The overlay is destroyed before onDone runs, so whatever follows does not start with the old
    // one still in use.
    overlay->GetComponentInChildren<AnimationEventListener>()->OnAnimationEvent.Subscribe(
        overlay.Get(), [shown = overlay.Get(), onDone] {
            shown->Destroy();
            onDone();
        });
}

}
