#include "game/ui/dialogs/FadingDialog.h"

namespace kivo {

void FadingDialog::Describe(Fields& f) {
    IDialog::Describe(f);
    f("AutoEscapeClose", AutoEscapeClose)("ClickOutsideToClose", ClickOutsideToClose);
    f("UI_Quit", &FadingDialog::UI_Quit)("UI_ClickOutside", &FadingDialog::UI_ClickOutside);
    f("CloseDialog", &FadingDialog::CloseDialog);
}

void FadingDialog::Inject(Container& c) {
    IDialog::Inject(c);
    c.Optional(frameRateControl);
}

void FadingDialog::OnDestroy() {
    IDialog::OnDestroy();
    Tween::Kill(tweens);
}

void FadingDialog::BurstToHighFPS(float seconds) {
    if (frameRateControl)
        frameRateControl->BurstToHighFPS(seconds);
}

void FadingDialog::FadeIn(Callback<> onComplete) {
    BlockTouches(true);
    if (dialogState == DialogState::FADING_IN)
        return onComplete();
    dialogState = DialogState::FADING_IN;
    setActive(true);
    StopTweens();
    fadeInStart.Stop();
    fadeInStart = RunNextFrame(Callback<>(this, [this, onComplete] {
        if (dialogState == DialogState::FADING_IN)
            FadeInAnimate(Callback<>(this, [this, onComplete] { OnFadedIn(onComplete); }));
    }));
}

void FadingDialog::OnFadedIn(const Callback<>& onComplete) {
    quitAllowed = true;
    if (dialogState != DialogState::FADING_IN)
        return;
    dialogState = DialogState::SHOWN;
    onComplete.Run("a dialog has opened");
    OnFadeInComplete.RaiseGuarded("a dialog has opened");
}

void FadingDialog::FadeOut(Callback<> onComplete) {
    if (EDITOR_PreventDialogClosing)
        return;
    if (dialogState == DialogState::FADING_OUT)
        return onComplete();
    quitAllowed = false;
    dialogState = DialogState::FADING_OUT;
    fadeInStart.Stop();
    StopTweens();
    FadeOutAnimate(Callback<>(this, [this, onComplete] { OnFadedOut(onComplete); }),
                   Callback<>(this, [this] { OnFadingOut.RaiseGuarded("a dialog closes"); }));
}

void FadingDialog::OnFadedOut(const Callback<>& onComplete) {
    const Ref<IDialog> hold(this); // whoever is told may destroy it
    onComplete.Run("a dialog has closed");
    OnFadeOutComplete.RaiseGuarded("a dialog has closed");
    if (!hold)
        return;
    BlockTouches(false);
    if (dialogState != DialogState::FADING_OUT)
        return;
    dialogState = DialogState::HIDDEN;
    if (DestroyUponClose)
        Owner().Destroy();
    else
        setActive(false);
}

void FadingDialog::CloseDialog() {
    if (EDITOR_PreventDialogClosing)
        return;
    if (dialogState != DialogState::FADING_OUT)
        OnQuit.RaiseGuarded("a dialog is asked to close");
    FadeOut();
}

void FadingDialog::UI_Quit() {
    if (quitAllowed)
        CloseDialog();
}

void FadingDialog::UI_ClickOutside() {
    if (ClickOutsideToClose)
        UI_Quit();
}

}
