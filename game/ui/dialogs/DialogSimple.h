#pragma once
#include "game/ui/dialogs/FadingDialog.h"

namespace kivo {

// The usual dialog: its panel slides in from above while the background darkens.
class DialogSimple : public FadingDialog {
public:
    static constexpr float FadeInTime = 0.15f, FadeOutTime = 0.15f;

    void Describe(Fields& f) override;
    void Awake() override;

    // Another camera than its own; it stays with whoever owns it.
    virtual void SetCamera(Ref<Camera> cameraUI);

    Ref<RectTransform> MainPanel;
    Ref<CanvasGroup> BackgroundGroup;
    bool PlayFadeSounds = true;

protected:
    void BlockTouches(bool block) override { BackgroundGroup->blocksRaycasts = block; }
    void StopTweens() override { Tween::Complete(tweens); }
    void FadeInAnimate(Callback<> onDone) override;
    void FadeOutAnimate(Callback<> onDone, Callback<> onStart) override;
    void PlayFadeOutSound();
    void FadeBackgroundOut(float seconds, Callback<> onDone, Callback<> onStart);

    Vec2 mainPanelFadeInPos{0, 0}, mainPanelFadeOutPos{0, 0};

private:
    Ref<Camera> CameraUI;
};

// Closes by flying into something on the screen, as a rule the button that opens it.
class DialogFadeTo : public DialogSimple {
public:
    static constexpr float FADE_OUT_DURATION = 0.4f;

    void Describe(Fields& f) override;
    Ref<DialogFadeTo> SetFadeOutTransform(Ref<RectTransform> transform);
    void OverridePunchFactor(float value) { scaleUpFactor = value; }
    float FadeOutDuration() const { return FADE_OUT_DURATION; }

protected:
    void FadeInAnimate(Callback<> onDone) override;
    void FadeOutAnimate(Callback<> onDone, Callback<> onStart) override;

private:
    Ref<RectTransform> fadeOutToTransform;
    bool punchTargetTransform = true;
    float scaleUpFactor = 0.4f; // how far the target grows when the dialog arrives
};

// Fades as a whole without moving.
class DialogSimpleFade : public FadingDialog {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    Ref<CanvasGroup> RootCanvasGroup;
    float FadeInTime = 0.25f, FadeOutTime = 0.25f;
    Ease FadeInEase = Ease::InSine, OutEase = Ease::OutSine;

protected:
    void BlockTouches(bool block) override { RootCanvasGroup->blocksRaycasts = block; }
    void StopTweens() override { Tween::Kill(tweens); }
    void FadeInAnimate(Callback<> onDone) override;
    void FadeOutAnimate(Callback<> onDone, Callback<> onStart) override;
};

}
