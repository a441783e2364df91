/*
 * Plays the celebration of a won die as one tween sequence. Awake hides the effects and notes the
 * die's scale. A caller picks the picture with SetDiceSprite and starts AnimateEarnedDice, which
 * calls back at its end.
 */
#include "game/features/collections/unlocked/DiceEarnedAnimation.h"
#include "engine/motion/Tween.h"
#include "game/features/collections/tiles/DiceImage.h"

namespace kivo {

KIVO_COMPONENT(DiceEarnedAnimation)

void DiceEarnedAnimation::Describe(Fields& f) {
    f("_diceEarnedFireworks", _diceEarnedFireworks).Required()("_diceMovable", _diceMovable).Required();
    f("_diceEarnedTarget", _diceEarnedTarget).Required()("_diceGlowFade", _diceGlowFade).Required();
    f("_diceUnlockedFade", _diceUnlockedFade).Required()("_allScreenFade", _allScreenFade).Required();
    f("_diceImge", _diceImge).Required();
}

void DiceEarnedAnimation::Awake() {
    // Read before this class scales the die, so repeated calls with a multiplier of 2 give twice
    // the original size, not four times.
    _startScale = _diceMovable->LocalScale();
    _diceEarnedFireworks->SetActive(false);
    for (const auto& fade : {_diceGlowFade, _diceUnlockedFade, _allScreenFade})
        fade->SetActive(false);
}

void DiceEarnedAnimation::SetDiceSprite(int diceId) {
    _diceImge->Set(diceId);
}

void DiceEarnedAnimation::AnimateEarnedDice(float scaleMultiplier, Callback<> onDone) {
    const auto appear = [](const Ref<CanvasGroup>& fade, float seconds) {
        fade->SetActive(true);
        Tween::Fade(fade, 1, seconds).From(0.f).Ease(Ease::OutSine);
    };
    appear(_allScreenFade, 0.35f);
    _diceMovable->SetActive(true);
    // Counted from the call, the die sets off at 0.4 s and arrives at 0.7, where the effects
    // appear; the fade-out starts at 2.7 and onDone follows at about 3.05.
    Tween::Sequence()
        .Interval(0.4f)
        .Append(Tween::Move(_diceMovable, _diceEarnedTarget->Position(), 0.3f).Ease(Ease::OutSine))
        .Join(Tween::Scale(_diceMovable, _startScale * scaleMultiplier, 0.3f).Ease(Ease::OutSine))
        .Call(this,
              [this, appear] {
                  _diceEarnedFireworks->SetActive(true);
                  appear(_diceUnlockedFade, 0.2f);
                  appear(_diceGlowFade, 0.35f);
                  // From makes 0 the starting value, so the object grows to its present scale.
                  Tween::Scale(&_diceUnlockedFade->Owner(), 0, 0.3f).From().Ease(Ease::OutBack);
              })
        .Interval(2)
        .Append(Tween::Fade(_diceUnlockedFade, 0, 0.35f).Ease(Ease::OutSine))
        .Join(Tween::Fade(_allScreenFade, 0, 0.35f).Ease(Ease::OutSine))
        .LinkTo(*this)
        .OnComplete(this, [this, onDone] {
            _allScreenFade->SetActive(false);
            onDone();
        });
}

}
