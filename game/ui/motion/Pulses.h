#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Endless loops that draw the eye. They run while their object is shown and begin anew each time it is.
class LoopingPulse : public KivoBehaviour {
public:
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual TweenSequence BuildLoop() = 0;
    void Restart();
    void Stop();

private:
    Tween sequence;
};

// A heartbeat: two beats and a pause.
class PulseScale : public LoopingPulse {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;

    // Elements with one interval and different offsets beat one after the other.
    void Set(float newInterval, float offset, float amplitude, bool doublePulse);
    void StartPulse() { Restart(); }
    void StopPulse() { Stop(); }

protected:
    TweenSequence BuildLoop() override;

private:
    float interval = 1.5f, _offset = 0, _amplitude = 1.2f;
    bool _doublePulse = true, _playOnAwake = true;
};

class PulseColor : public LoopingPulse {
public:
    void Describe(Fields& f) override;

protected:
    TweenSequence BuildLoop() override;

private:
    float duration = 1;
    Color color1, color2{0, 0, 0, 1};
    Ease ease = Ease::Linear;
};

class PulseFade : public LoopingPulse {
public:
    void Describe(Fields& f) override;

protected:
    TweenSequence BuildLoop() override;

private:
    float interval = 0.1f, fadeTime = 0.3f, fadeFrom = 0, fadeTo = 1;
    Ease ease = Ease::OutSine;
};

class MoveBackAndForth : public LoopingPulse {
public:
    void Describe(Fields& f) override;

protected:
    TweenSequence BuildLoop() override;

private:
    Vec2 positionOffset{0, 0};
    float moveDuration = 0.35f, delayAfterMove1 = 0.1f, delayAfterMove2 = 1;
    Ease moveEase = Ease::InOutSine;
};

// An arrow that dips down now and then.
class HighlightingArrowAnimation : public LoopingPulse {
public:
    void Describe(Fields& f) override;

protected:
    TweenSequence BuildLoop() override;

private:
    float goDownPercentage = 0.1f; // of its height
    float goDownTime = 0.1f, goUpTime = 0.1f, interval = 5;
};

// Shows a whole list by itself: to its last item and back.
class ContainerScrollToAndBackLooped : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_scrollTime", _scrollTime); }
    void OnEnable() override;

private:
    float _scrollTime = 10; // one way
};

// Copies of one animated thing don't move in step.
class ShuffleAnimator : public KivoBehaviour {
public:
    void Start() override;
};

}
