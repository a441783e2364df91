/*
 * Builds the endless loops behind the pulsing, fading and moving elements. LoopingPulse owns the
 * sequence: enabling calls Restart, which stops the old loop, asks the subclass for one round
 * through BuildLoop and repeats it without end. A round has to end where it began, or the loop
 * would jump. The scrolling list and the shuffled animator stand apart and act once when enabled
 * or started.
 */
#include "game/ui/motion/Pulses.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "game/ui/widgets/ScrollRectPosition.h"

namespace kivo {

KIVO_COMPONENT(PulseScale)
KIVO_COMPONENT(PulseColor)
KIVO_COMPONENT(PulseFade)
KIVO_COMPONENT(MoveBackAndForth)
KIVO_COMPONENT(HighlightingArrowAnimation)
KIVO_COMPONENT(ContainerScrollToAndBackLooped)
KIVO_COMPONENT(ShuffleAnimator)

void LoopingPulse::OnEnable() {
    Restart();
}
void LoopingPulse::OnDisable() {
    Stop();
}

// The old loop must be rewound before BuildLoop runs, because subclasses read the resting place
// from the element itself; read in mid-move, it would shift with each restart.
void LoopingPulse::Restart() {
    Stop();
    sequence = BuildLoop().LinkTo(*this).Loops(-1);
}

void LoopingPulse::Stop() {
    if (IsAlive())
        sequence.Rewind(); // as it was before
    sequence.Kill();
}

void PulseScale::Describe(Fields& f) {
    f("interval", interval)("_offset", _offset)("_amplitude", _amplitude)("_doublePulse", _doublePulse);
    f("_playOnAwake", _playOnAwake)("StartPulse", &PulseScale::StartPulse)("StopPulse", &PulseScale::StopPulse);
}

// Without _playOnAwake it waits for StartPulse or Set; both start it whatever the flag says.
void PulseScale::OnEnable() {
    if (_playOnAwake)
        Restart();
}

void PulseScale::Set(float newInterval, float offset, float amplitude, bool doublePulse) {
    interval = newInterval;
    _offset = offset;
    _amplitude = amplitude;
    _doublePulse = doublePulse;
    Restart();
}

TweenSequence PulseScale::BuildLoop() {
    if (interval <= 0)
        interval = 1;
    // Brings the offset into 0 to interval by whole intervals: at 1.5, an offset of -0.5 becomes
    // 1, and so does 4, while 3 becomes 1.5.
    if (_offset < 0)
        _offset -= std::floor(_offset / interval) * interval;
    else if (_offset > interval) // a whole interval stays one: it beats at once
        _offset -= (std::ceil(_offset / interval) - 1) * interval;
    const auto beat = [this](float size, float seconds) {
        return Tween::Scale(GetTransform(), size, seconds).Ease(Ease::OutSine);
    };
    const TweenSequence loop = Tween::Sequence();
    // The offset only shifts the beats within the round, as the two waits add up to interval. A
    // double pulse at 1.5 takes 1.5 + 0.3 + 0.425 = 2.225 s at any offset, so elements with equal
    // settings keep their distance.
    loop.Interval(interval - _offset).Append(beat(_amplitude, 0.125f)).Append(beat(1, 0.175f));
    if (_doublePulse)
        loop.Append(beat(_amplitude * 0.95f, 0.125f)).Append(beat(1, 0.3f));
    return loop.Interval(_offset);
}

void PulseColor::Describe(Fields& f) {
    f("duration", duration)("color1", color1)("color2", color2)("ease", ease);
}

TweenSequence PulseColor::BuildLoop() {
    const Ref<Image> image = GetComponent<Image>();
    // The first tween starts from the colour the image has, so that must already be color1, where
    // the round ends.
    image->SetColor(color1);
    return Tween::Sequence()
        .Append(Tween::Color(image, color2, duration).Ease(ease))
        .Append(Tween::Color(image, color1, duration).Ease(ease));
}

void PulseFade::Describe(Fields& f) {
    f("interval", interval)("fadeTime", fadeTime)("fadeFrom", fadeFrom)("fadeTo", fadeTo)("ease", ease);
}

TweenSequence PulseFade::BuildLoop() {
    const Ref<CanvasGroup> group = GetComponent<CanvasGroup>();
    return Tween::Sequence()
        .Interval(interval)
        .Append(Tween::Fade(group, fadeFrom, fadeTime).Ease(ease))
        .Interval(interval)
        .Append(Tween::Fade(group, fadeTo, fadeTime).Ease(ease));
}

void MoveBackAndForth::Describe(Fields& f) {
    f("positionOffset", positionOffset)("moveDuration", moveDuration)("moveEase", moveEase);
    f("delayAfterMove1", delayAfterMove1)("delayAfterMove2", delayAfterMove2);
}

TweenSequence MoveBackAndForth::BuildLoop() {
    RectTransform& rect = GetRect();
    const Vec2 home = rect.AnchoredPosition();
    // The pause after the way back comes first, so the element rests before its first move. With
    // the defaults a round takes 1 + 0.35 + 0.1 + 0.35 = 1.8 s.
    return Tween::Sequence()
        .Interval(delayAfterMove2)
        .Append(Tween::AnchoredPosition(rect, home + positionOffset, moveDuration).Ease(moveEase))
        .Interval(delayAfterMove1)
        .Append(Tween::AnchoredPosition(rect, home, moveDuration).Ease(moveEase));
}

void HighlightingArrowAnimation::Describe(Fields& f) {
    f("goDownPercentage", goDownPercentage)("goDownTime", goDownTime)("goUpTime", goUpTime)("interval", interval);
}

TweenSequence HighlightingArrowAnimation::BuildLoop() {
    RectTransform& rect = GetRect();
    // An arrow 80 high dips by 8 at 0.1.
    const Vec2 home = rect.AnchoredPosition(), dip(0, goDownPercentage * rect.GetRect().Height());
    return Tween::Sequence()
        .Interval(interval + goUpTime + goDownTime)
        .Append(Tween::AnchoredPosition(rect, home - dip, goDownTime).Ease(Ease::OutSine))
        .Append(Tween::AnchoredPosition(rect, home, goUpTime).Ease(Ease::OutSine));
}

void ContainerScrollToAndBackLooped::OnEnable() {
    // The children are counted a frame later, so items added in this frame are included; an empty
    // list isn't scrolled.
    RunNextFrame([this] {
        const Ref<RectTransform> content = GetComponent<ScrollView>()->Content();
        if (const int count = content->ChildCount(); count > 0)
            GetComponent<ScrollRectPosition>()->ScrollToAndBackLooped(
                dynamic_cast<RectTransform*>(&content->Child(count - 1)), _scrollTime);
    });
}

void ShuffleAnimator::Start() {
    const Ref<Animator> animator = GetComponent<Animator>();
    animator->Play(std::string(animator->CurrentState()), 0, Random::Shared().Value());
}

}
