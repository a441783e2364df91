/*
 * Scales the listed parts of a dialog up when it starts and down when it fades out. Start shows
 * them and ties the hiding to the dialog's event, so nothing else has to call this component.
 */
#include "game/ui/dialogs/DialogFlowAnimator.h"
#include "game/foundation/audio/SoundManager2D.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(DialogFlowAnimator)

void DialogFlowAnimator::Describe(Fields& f) {
    f("fadeDuration", fadeDuration)("transformFades", transformFades)("soundFadePop", soundFadePop);
    f("ShowPredefined", &DialogFlowAnimator::ShowPredefined)("HidePredefined", &DialogFlowAnimator::HidePredefined);
}

void DialogFlowAnimator::Start() {
    if (!dialog)
        return;
    dialog->OnFadingOut.Subscribe(this, [this] { HidePredefined(false); });
    ShowPredefined(false);
}

void DialogFlowAnimator::Show(const Setups& setups, bool instant) {
    std::vector<float> pops; // parts that start together share one sound
    for (const TransformTransitionSetup& setup : setups) {
        const Ref<Transform>& part = setup.affectedTransform;
        if (!instant && part->Owner().IsActive()) {
            // Shrunk at once, so that the part stays unseen until its delay is over: with
            // startTime 0.2 and a fade of 0.25 it has its full size after 0.45 s.
            part->SetLocalScale(Vec3(0));
            Tween::Scale(part, 1, fadeDuration).Ease(Ease::OutBack).Delay(setup.startTime);
        } else
            part->SetLocalScale(Vec3(1));
        // Parts at 0.2, 0.2 and 0.4 s give two sounds.
        if (setup.playPopSound && std::find(pops.begin(), pops.end(), setup.startTime) == pops.end())
            pops.push_back(setup.startTime);
    }
    if (soundFadePop)
        for (const float time : pops)
            RunAfter(time, Callback<>(this, [this] { SoundManager2D::playOneShotSound(soundFadePop, 1); }));
}

void DialogFlowAnimator::Hide(const Setups& setups, bool instant) {
    // Start times don't count here: the parts shrink together.
    for (const TransformTransitionSetup& setup : setups) {
        const Ref<Transform>& part = setup.affectedTransform;
        if (!instant && part->Owner().IsActive())
            Tween::Scale(part, 0, fadeDuration).Ease(Ease::InBack);
        else
            part->SetLocalScale(Vec3(0));
    }
}

}
