/*
 * Moves and fades three kinds of dialog, while FadingDialog decides when each movement begins.
 * Awake puts a dialog into its hidden pose, so that the first fade-in has something to leave. The
 * end of a canvas group's fade runs onDone, which lets the base class go on to its next state. The
 * address of tweens marks the movements that StopTweens must find.
 */
#include "game/ui/dialogs/DialogSimple.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(DialogSimple)
KIVO_COMPONENT(DialogFadeTo)
KIVO_COMPONENT(DialogSimpleFade)

void DialogSimple::Describe(Fields& f) {
    FadingDialog::Describe(f);
    f("MainPanel", MainPanel).Required()("BackgroundGroup", BackgroundGroup).Required();
    f("PlayFadeSounds", PlayFadeSounds);
}

void DialogSimple::Awake() {
    BackgroundGroup->SetActive(true);
    // Touches pass through until FadeIn calls BlockTouches.
    BackgroundGroup->blocksRaycasts = false;
    BackgroundGroup->alpha = 0;
    // The template's own position is the shown one, so it must be read before the panel is moved
    // away.
    mainPanelFadeInPos = MainPanel->AnchoredPosition();
    // With a reference height of 1000, the panel waits 1300 units above its place.
    mainPanelFadeOutPos = mainPanelFadeInPos + Vec2(0, 1.3f * GetComponent<Canvas>()->referenceSize.y);
    MainPanel->SetAnchoredPosition(mainPanelFadeOutPos);
}

void DialogSimple::SetCamera(Ref<Camera> cameraUI) {
    CameraUI = std::move(cameraUI);
    GetComponent<Canvas>()->camera = CameraUI;
}

void DialogSimple::FadeInAnimate(Callback<> onDone) {
    if (PlayFadeSounds)
        audioPlayer->PlayDialogFadeIn();
    BurstToHighFPS(FadeInTime);
    Tween::AnchoredPosition(MainPanel, mainPanelFadeInPos, FadeInTime).Ease(Ease::OutCubic).Tag(tweens);
    BurstToHighFPS(FadeInTime);
    // The background takes as long as the panel, so its end can stand for the end of both.
    Tween::Fade(BackgroundGroup, 1, FadeInTime).Ease(Ease::Linear).Tag(tweens).OnComplete(std::move(onDone));
}

void DialogSimple::PlayFadeOutSound() {
    if (PlayFadeSounds)
        audioPlayer->PlayDialogFadeOut();
}

void DialogSimple::FadeBackgroundOut(float seconds, Callback<> onDone, Callback<> onStart) {
    BurstToHighFPS(seconds);
    Tween::Fade(BackgroundGroup, 0, seconds)
        .Ease(Ease::Linear)
        .Tag(tweens)
        .OnStart(std::move(onStart))
        .OnComplete(std::move(onDone));
}

void DialogSimple::FadeOutAnimate(Callback<> onDone, Callback<> onStart) {
    PlayFadeOutSound();
    BurstToHighFPS(FadeOutTime);
    Tween::AnchoredPosition(MainPanel, mainPanelFadeOutPos, FadeOutTime).Ease(Ease::OutCubic).Tag(tweens);
    FadeBackgroundOut(FadeOutTime, std::move(onDone), std::move(onStart));
}

void DialogFadeTo::Describe(Fields& f) {
    DialogSimple::Describe(f);
    f("fadeOutToTransform", fadeOutToTransform)("punchTargetTransform", punchTargetTransform);
    f("scaleUpFactor", scaleUpFactor);
}

// Returns the dialog itself, so that calls can be chained.
Ref<DialogFadeTo> DialogFadeTo::SetFadeOutTransform(Ref<RectTransform> transform) {
    fadeOutToTransform = std::move(transform);
    return this;
}

void DialogFadeTo::FadeInAnimate(Callback<> onDone) {
    // The shrinking tween has no tag and StopTweens misses it. It is stopped by its target here,
    // or it could work against the scale set next.
    Tween::Kill(MainPanel);
    MainPanel->SetLocalScale(Vec3(1)); // an earlier flight left it tiny
    DialogSimple::FadeInAnimate(std::move(onDone));
}

void DialogFadeTo::FadeOutAnimate(Callback<> onDone, Callback<> onStart) {
    // Without a target that is switched on there is nowhere to fly, and the panel leaves as it
    // came.
    if (!fadeOutToTransform || !fadeOutToTransform->Owner().IsActive())
        return DialogSimple::FadeOutAnimate(std::move(onDone), std::move(onStart));

    // The target's centre becomes a point in the panel's own space, and that offset is added to
    // where the panel stands. A panel at (50, 0) with an offset of (300, -200) flies to (350,
    // -200). If the conversion gives nothing, the panel shrinks on the spot.
    const Vec2 onScreen = RectTransformUtils::GetRectCenterScreenPosition(*fadeOutToTransform);
    const Vec2 target = MainPanel->AnchoredPosition() +
        ScreenSpace::ToLocal(*MainPanel, onScreen, DialogCamera().Get()).value_or(Vec2(0));
    PlayFadeOutSound();
    BurstToHighFPS(FADE_OUT_DURATION);
    Tween::Scale(MainPanel, 0.05f, FADE_OUT_DURATION).Ease(Ease::OutQuad);
    Tween::AnchoredPosition(MainPanel, target, FADE_OUT_DURATION)
        .Ease(Ease::InOutSine)
        .Tag(tweens)
        .OnComplete(this, [this] {
            // Asked again on arrival, since the target may have gone during the flight.
            if (!punchTargetTransform || !fadeOutToTransform)
                return;
            Tween::Complete(fadeOutToTransform); // a second dialog that arrives finds it at its own size
            Tween::PunchScale(fadeOutToTransform, Vec3(scaleUpFactor), 0.2f);
        });
    // As long as the flight. With the usual 0.15 seconds the base class would destroy or switch
    // off the dialog before the panel arrives after 0.4.
    FadeBackgroundOut(FADE_OUT_DURATION, std::move(onDone), std::move(onStart));
}

void DialogSimpleFade::Describe(Fields& f) {
    FadingDialog::Describe(f);
    f("RootCanvasGroup", RootCanvasGroup).Required();
    // The times come from the template here, while DialogSimple has them fixed.
    f("FadeInTime", FadeInTime)("FadeOutTime", FadeOutTime)("FadeInEase", FadeInEase)("OutEase", OutEase);
}

void DialogSimpleFade::Awake() {
    RootCanvasGroup->SetActive(true);
    RootCanvasGroup->blocksRaycasts = false;
    RootCanvasGroup->alpha = 0;
}

void DialogSimpleFade::FadeInAnimate(Callback<> onDone) {
    // There is no switch for the sounds of this kind.
    audioPlayer->PlayDialogFadeIn();
    BurstToHighFPS(FadeInTime);
    Tween::Fade(RootCanvasGroup, 1, FadeInTime).Ease(FadeInEase).Tag(tweens).OnComplete(std::move(onDone));
}

void DialogSimpleFade::FadeOutAnimate(Callback<> onDone, Callback<> onStart) {
    audioPlayer->PlayDialogFadeOut();
    BurstToHighFPS(FadeOutTime);
    Tween::Fade(RootCanvasGroup, 0, FadeOutTime)
        .Ease(OutEase)
        .Tag(tweens)
        .OnStart(std::move(onStart))
        .OnComplete(std::move(onDone));
}

}
