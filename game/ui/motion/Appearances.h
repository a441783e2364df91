#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Pops its object in, for rows that appear one after the other:
//   row->GetOrAddComponent<ScaleInAtEnable>()->Set(0.05f * index);
class ScaleInAtEnable : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Delay", _delay); }
    void OnEnable() override { TryPlayIfDelaySet(); }
    void OnDisable() override { _playedRecently = false; }
    void Set(float delay);
    float Delay() const { return _delay; }

private:
    void TryPlayIfDelaySet();
    float _delay = -1; // none was given yet
    bool _playedRecently = false;
};

// Slides to a place once.
class MoveAtStart : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_offset", _offset)("_ease", _ease)("_delaySeconds", _delaySeconds); }
    void Start() override;

private:
    Vec2 _offset{0, 0}; // the place itself, counted from the anchors
    Ease _ease = Ease::OutSine;
    float _delaySeconds = 0;
};

// Fades in once, a while after it started. The template says how visible it is until then.
class AutoFadeInAfterTime : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_time", _time)("_fadeTime", _fadeTime); }
    void Start() override;

private:
    void FadeIn();
    float _time = 0, _fadeTime = 0.25f;
};

// Shows and hides its object, for signs of waiting.
class ImageFadeOutFadeIn : public KivoBehaviour {
public:
    void Show(float delaySec, float fadeInDuration);
    void Hide(float fadeOutDuration);

private:
    Ref<CanvasGroup> _fade;
    bool _isShowing = false, _isHiding = false;
};

}
