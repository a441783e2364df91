#pragma once
#include "engine/motion/Tween.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Things that never stand still: out and back, again and again, from the frame after their start on.
class WobblingAnimation : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;

protected:
    virtual Tween Out(float side) = 0; // to the one side (1) or the other (-1)
    float AnimTime = 0.6f;             // one way
    Ease Easing = Ease::InOutCubic;
    bool Reflect = true; // the sides take turns

private:
    void NextCycle();
    bool right = true;
};

class AnimMoveXY : public WobblingAnimation {
public:
    void Describe(Fields& f) override;
    void Start() override;

protected:
    Tween Out(float side) override;

private:
    float MoveX = 10, MoveY = 0;
    Vec3 initialPosition{0, 0, 0};
};

class AnimScaleXY : public WobblingAnimation {
public:
    AnimScaleXY() { Reflect = false; }
    void Describe(Fields& f) override;
    void Start() override;

protected:
    Tween Out(float side) override;

private:
    float ScaleDeltaX = 0.1f, ScaleDeltaY = 0.1f;
    Vec3 initialScale{1, 1, 1};
};

class AnimRotateZ : public WobblingAnimation {
public:
    void Describe(Fields& f) override;

protected:
    Tween Out(float side) override;

private:
    float Rotation = 20;
};

// Turn after turn while it is enabled.
class AnimRotateZRepeat : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void NextTurn();
    float AnimTime = 0.6f, Rotation = -360;
    Ease Easing = Ease::InOutCubic;
};

class PeriodicallyRotateAndScale : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    bool Rotate = false, Scale = false;
    float RotationLoopTime = 0, ScaleMultiplier = 0, ScaleLoopTime = 0;
};

// Turns in jumps, like a hand of a clock.
class BurstRotationAnimator : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override { playing = playOnStart; }
    void Update() override;
    void Play();
    void Stop() { playing = false; }
    bool Playing() const { return playing; }

    float BurstInterval = 0.15f, RotationPerBurst = 30;

private:
    bool playOnStart = false, playing = false;
    float timeAfterLastBurst = 0;
};

// Shows its children one after the other, every few frames; a single one blinks.
class AnimToggleEnabled : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("everyFrame", everyFrame)("randomizeSpeed", randomizeSpeed); }
    void Start() override;
    void Update() override;

private:
    void ShowNext();
    int everyFrame = 1;
    bool randomizeSpeed = true;
    int currentIndex = 0, speedChangeCounter = 0, speedMin = 1, speedMax = 11;
    Ref<SceneObject> previousObject;
};

// Shows something twice in quick succession, now and then.
class AnimationBlink : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("minTime", minTime)("maxTime", maxTime)("targetObj", targetObj).Required(); }
    void OnEnable() override;
    void OnDisable() override { StopRoutines(); }

private:
    Routine Blink();
    float minTime = 0.8f, maxTime = 2;
    Ref<SceneObject> targetObj;
};

}
