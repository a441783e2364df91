/*
 * Keeps objects moving in loops of several kinds. The family under WobblingAnimation chains its
 * cycles: NextCycle gets a tween from the subclass through Out, lets it run out and back, and is
 * called again when that completes. AnimRotateZRepeat chains single turns from being enabled on,
 * while PeriodicallyRotateAndScale starts looping tweens once. The others use no tweens:
 * BurstRotationAnimator counts time, AnimToggleEnabled goes by frames, and AnimationBlink waits in
 * a routine.
 */
#include "game/ui/motion/Wobbles.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(AnimMoveXY)
KIVO_COMPONENT(AnimScaleXY)
KIVO_COMPONENT(AnimRotateZ)
KIVO_COMPONENT(AnimRotateZRepeat)
KIVO_COMPONENT(PeriodicallyRotateAndScale)
KIVO_COMPONENT(BurstRotationAnimator)
KIVO_COMPONENT(AnimToggleEnabled)
KIVO_COMPONENT(AnimationBlink)

void WobblingAnimation::Describe(Fields& f) {
    f("AnimTime", AnimTime)("Easing", Easing)("Reflect", Reflect);
}

void WobblingAnimation::Start() {
    NextCycle(); // moves from the next frame on, also if its object is hidden until later
}

void WobblingAnimation::NextCycle() {
    // right starts as true, so with Reflect the first cycle goes to side -1 and the next to 1.
    // Without it the side stays 1.
    const float side = right && Reflect ? -1 : 1;
    right = !right;
    // Two yoyo loops are one way out and one way back, so an AnimTime of 0.6 makes a cycle of 1.2
    // seconds. It ends where it began, which the relative turn in AnimRotateZ relies on.
    Out(side).Ease(Easing).Loops(2, LoopType::Yoyo).OnComplete(this, &WobblingAnimation::NextCycle);
}

void AnimMoveXY::Describe(Fields& f) {
    WobblingAnimation::Describe(f);
    f("MoveX", MoveX)("MoveY", MoveY);
}
void AnimMoveXY::Start() {
    // Must be taken before the base starts, because NextCycle calls Out at once and Out counts
    // from this place.
    initialPosition = GetTransform().LocalPosition();
    WobblingAnimation::Start();
}
Tween AnimMoveXY::Out(float side) {
    return Tween::LocalMove(GetTransform(), initialPosition + Vec3(MoveX, MoveY, 0) * side, AnimTime);
}

void AnimScaleXY::Describe(Fields& f) {
    WobblingAnimation::Describe(f);
    f("ScaleDeltaX", ScaleDeltaX)("ScaleDeltaY", ScaleDeltaY);
}
void AnimScaleXY::Start() {
    initialScale = GetTransform().LocalScale();
    WobblingAnimation::Start();
}
Tween AnimScaleXY::Out(float side) {
    return Tween::Scale(GetTransform(), initialScale + Vec3(ScaleDeltaX, ScaleDeltaY, 0) * side, AnimTime);
}

void AnimRotateZ::Describe(Fields& f) {
    WobblingAnimation::Describe(f);
    f("Rotation", Rotation);
}
Tween AnimRotateZ::Out(float side) {
    return Tween::RotateBy(GetTransform(), {0, 0, Rotation * side}, AnimTime);
}

void AnimRotateZRepeat::Describe(Fields& f) {
    f("AnimTime", AnimTime)("Easing", Easing)("Rotation", Rotation);
}
void AnimRotateZRepeat::OnEnable() {
    RunNextFrame([this] { NextTurn(); });
}
void AnimRotateZRepeat::OnDisable() {
    StopRoutines();
    Tween::Kill(GetTransform());
}
void AnimRotateZRepeat::NextTurn() {
    Tween::RotateBy(GetTransform(), {0, 0, Rotation}, AnimTime)
        .Ease(Easing)
        .OnComplete(this, &AnimRotateZRepeat::NextTurn);
}

void PeriodicallyRotateAndScale::Describe(Fields& f) {
    f("Rotate", Rotate)("RotationLoopTime", RotationLoopTime)("Scale", Scale)("ScaleMultiplier", ScaleMultiplier);
    f("ScaleLoopTime", ScaleLoopTime);
}

void PeriodicallyRotateAndScale::Start() {
    if (Rotate) // a whole turn, however it stands: each one joins the next
        Tween::RotateBy(GetTransform(), {0, 0, 360}, RotationLoopTime).Ease(Ease::Linear).Loops(-1);
    if (!Scale)
        return;
    const Vec3 size = GetTransform().LocalScale();
    Tween::Scale(GetTransform(), size * ScaleMultiplier, ScaleLoopTime).Ease(Ease::InOutSine).Loops(-1, LoopType::Yoyo);
}

void BurstRotationAnimator::Describe(Fields& f) {
    f("burstInterval", BurstInterval)("rotationPerBurst", RotationPerBurst)("playOnStart", playOnStart);
    f("Play", &BurstRotationAnimator::Play)("Stop", &BurstRotationAnimator::Stop);
}

void BurstRotationAnimator::Play() {
    // A call while it already plays leaves the count alone; after a Stop the first jump comes a
    // full interval later.
    if (!std::exchange(playing, true))
        timeAfterLastBurst = 0;
}

void BurstRotationAnimator::Update() {
    if (!playing || BurstInterval <= 0)
        return;
    timeAfterLastBurst += Time::Delta();
    // A long frame makes up for missed jumps: 0.4 seconds at an interval of 0.15 give 2 bursts, 60
    // degrees at 30 each, and 0.1 seconds are kept for the next one.
    const float bursts = std::floor(timeAfterLastBurst / BurstInterval);
    if (bursts < 1)
        return;
    timeAfterLastBurst -= bursts * BurstInterval;
    Transform& place = GetTransform();
    place.SetLocalRotation(place.LocalRotation() * FromEuler({0, 0, bursts * RotationPerBurst}));
}

void AnimToggleEnabled::Start() {
    everyFrame = std::max(everyFrame, 1);
    // The range for the random speed, with 1 as its floor because Update divides by everyFrame: 25
    // gives 15 to 35, 4 gives 1 to 14.
    speedMin = std::max(everyFrame - 10, 1);
    speedMax = everyFrame + 10;
}

void AnimToggleEnabled::Update() {
    // Goes by the engine's frame number, not by the frames since the last switch: a change from 5
    // to 7 in frame 15 brings the next switch in frame 21.
    if (Time::Frame() % everyFrame != 0)
        return;
    ShowNext();
    if (randomizeSpeed && ++speedChangeCounter % 15 == 0)
        everyFrame = Random::Shared().Range(speedMin, speedMax);
}

void AnimToggleEnabled::ShowNext() {
    const Transform& parent = GetTransform();
    if (parent.ChildCount() == 0)
        return;
    if (parent.ChildCount() == 1) {
        SceneObject& only = parent.Child(0).Owner();
        return only.SetActive(!only.IsActive());
    }
    if (previousObject)
        previousObject->SetActive(false);
    if (currentIndex >= parent.ChildCount())
        currentIndex = 0;
    previousObject = &parent.Child(currentIndex++).Owner();
    previousObject->SetActive(true);
}

void AnimationBlink::OnEnable() {
    // Disabling may stop the routine in the middle of a blink, with the target still visible; this
    // hides it again.
    targetObj->SetActive(false);
    StartRoutine(Blink());
}

Routine AnimationBlink::Blink() {
    constexpr float shown = 0.15f;
    Random& random = Random::Shared();
    for (;;) {
        co_await Seconds(random.Range(minTime, maxTime));
        targetObj->SetActive(true);
        co_await Seconds(shown);
        targetObj->SetActive(false);
        co_await Seconds(random.Range(0.1f, 0.2f));
        targetObj->SetActive(true);
        co_await Seconds(shown);
        targetObj->SetActive(false);
    }
}

}
