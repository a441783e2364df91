#pragma once
#include "engine/sound/AudioClip.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

// Pops the parts of a fading dialog in one after the other, and shrinks them when it goes:
//   <DialogFlowAnimator><transformFades><part affectedTransform="#gift" startTime="0.2"/> …</transformFades>…
class DialogFlowAnimator : public KivoBehaviour {
public:
    struct TransformTransitionSetup {
        Ref<Transform> affectedTransform;
        float startTime = 0;
        bool playPopSound = true;
        void Describe(Fields& f) {
            f("affectedTransform", affectedTransform)("startTime", startTime)("playPopSound", playPopSound);
        }
    };
    using Setups = std::vector<TransformTransitionSetup>;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.Optional(dialog); } // in a dialog of another kind it rests
    void Start() override;

    void Show(const Setups& setups, bool instant);
    void Hide(const Setups& setups, bool instant);
    void ShowPredefined(bool instant) { Show(transformFades, instant); }
    void HidePredefined(bool instant) { Hide(transformFades, instant); }

private:
    Ref<DialogSimpleFade> dialog;
    float fadeDuration = 0.25f;
    Setups transformFades;
    std::shared_ptr<AudioClip> soundFadePop;
};

}
