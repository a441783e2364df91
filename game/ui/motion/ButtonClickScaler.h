/*
 * Holds the two sizes of a button and the tweens that lead to them. The tweens aim at
 * originalScale or at its product with targetScale, not at the scale of the moment, so presses
 * that interrupt each other don't add up.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Events.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// What a finger feels of a button: it shrinks while it is held, and pops after a quick tap.
//
//   <Button click="…"/> <ButtonClickScaler/>
class ButtonClickScaler : public KivoBehaviour,
                          public PointerDownHandler,
                          public PointerUpHandler,
                          public PointerClickHandler,
                          public PointerEnterHandler,
                          public PointerExitHandler {
public:
    void Describe(Fields& f) override { f("_target", _target)("targetScale", targetScale); }
    void Awake() override { WARN_RecalculateOriginalScale(); }
    void OnDisable() override;

    Ref<Transform> Target() const { return _target ? _target : Ref<Transform>(&GetTransform()); }
    // Leaves originalScale as it was; if the new target rests at another size,
    // WARN_RecalculateOriginalScale has to follow.
    void OverrideTarget(Ref<Transform> target) { _target = std::move(target); }
    Vec3 OriginalScale() const { return originalScale; }
    // Call it while the target is at rest: in the middle of a press at 0.9 it would store 0.9, and
    // the next press would shrink to 0.81.
    void WARN_RecalculateOriginalScale() { originalScale = Target()->LocalScale(); } // others have scaled it meanwhile
    void KillTweens() { seq.Kill(); }
    void KillTweensComplete() { seq.Complete(); }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

private:
    Tween ToRest() const { return Tween::Scale(Target(), originalScale, stepTime); }
    Tween ToPressed() const { return Tween::Scale(Target(), originalScale * targetScale, stepTime); }
    TweenSequence Begin();

    static constexpr float stepTime = 0.1f;
    Ref<Transform> _target;
    Vec3 originalScale{1, 1, 1};
    float targetScale = 0.9f;
    bool playPopAnim = true, buttonDown = false, slidOff = false;
    Tween seq;
};

}
