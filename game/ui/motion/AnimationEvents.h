#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// What a clip can call at one of its moments.

// Tells others.
class AnimationEventListener : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("RegisterEvent", &AnimationEventListener::RegisterEvent); }
    void RegisterEvent() { OnAnimationEvent.Raise(); }
    Event<> OnAnimationEvent;
};

// Switches its object off.
class DisableParentFromTrigger : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("DisableParent", &DisableParentFromTrigger::DisableParent); }
    void DisableParent() { SetActive(false); }
};

// Marks the animation that shows earned experience.
class XPEarnedAnimation : public KivoBehaviour {};

}
