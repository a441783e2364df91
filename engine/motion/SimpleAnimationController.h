#pragma once
#include "engine/motion/Animator.h"

namespace kivo {

// Plays one state of an animator from its start and tells when it has run through.
class SimpleAnimationController : public Component {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void Update() override;

    void PlayAnimation(Callback<> onDone) { PlayAnimation(targetAnimationClip, std::move(onDone)); }
    void PlayAnimation(std::string_view clip, Callback<> onDone);
    void PlayAnimationInstantly() { PlayAnimationInstantly(targetAnimationClip); } // shows its last pose
    void PlayAnimationInstantly(std::string_view clip) { Show(clip, 0.999f); }
    void RevertToAnimationStart() { RevertToAnimationStart(targetAnimationClip); }
    void RevertToAnimationStart(std::string_view clip) { Show(clip, 0); }

    const Ref<Animator>& GetAnimator() const { return animator; }

private:
    void Show(std::string_view clip, float normalizedTime);

    Ref<Animator> animator;
    std::string targetAnimationClip;
    bool controlAnimationFlow = true; // both components are switched off except while a clip plays
    Callback<> onAnimationDone;
    bool played = false;
};

}
