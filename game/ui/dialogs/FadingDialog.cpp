/*
 * Leads a dialog through hidden, fading in, shown and fading out, and leaves the movement itself
 * to derived classes. FadeIn and FadeOut set the state, count a new movement and stop the old
 * tweens before they animate. OnFadedIn and OnFadedOut then settle the state and tell those who
 * wait. Callbacks can interfere at many points, so the dialog is held by a Ref and its state or
 * movement number is checked again.
 */
#include "game/ui/dialogs/FadingDialog.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

// Over a dialog that is leaving: a second press must not buy, send or open anything again.
static void CoverDialog(Transform& dialog, bool isCovered) {
    constexpr char name[] = "ClosingCover";
    // Made at the first closing and then switched on and off. A dialog that has never been closed
    // has no cover to remove.
    if (Transform* cover = dialog.FindChild(name))
        return cover->Owner().SetActive(isCovered);
    if (!isCovered)
        return;
    const Ref<SceneObject> cover = SceneObject::CreateRect(name, &dialog);
    cover->SetLayer(dialog.Owner().Layer());
    cover->GetRect().FillParent();
    cover->AddComponent<Image>(); // without a sprite it is only touched
}

void FadingDialog::Describe(Fields& f) {
    IDialog::Describe(f);
    f("AutoEscapeClose", AutoEscapeClose)("ClickOutsideToClose", ClickOutsideToClose);
    f("UI_Quit", &FadingDialog::UI_Quit)("UI_ClickOutside", &FadingDialog::UI_ClickOutside);
    f("CloseDialog", &FadingDialog::CloseDialog);
}

void FadingDialog::Inject(Container& c) {
    IDialog::Inject(c);
    c(frameRateControl);
}

void FadingDialog::OnDestroy() {
    IDialog::OnDestroy();
    Tween::Kill(tweens);
}

void FadingDialog::BurstToHighFPS(float seconds) {
    frameRateControl->BurstToHighFPS(seconds);
}

// Whoever is told of a change may close the dialog, open it again or destroy it. Then another movement has begun, and
// the present one has nothing more to do.
bool FadingDialog::IsCurrent(int movement) const {
    // If FadeIn begins movement 1 and FadeOut begins 2 before the next frame, the waiting step
    // still carries 1 and does nothing.
    return IsAlive() && movement == movements;
}

void FadingDialog::FadeIn(Callback<> onComplete) {
    const Ref<IDialog> hold(this);
    BlockTouches(true);
    CoverDialog(GetTransform(), false);
    // It is already on its way, so the callback runs now and not at the end of the movement.
    if (dialogState == DialogState::FADING_IN)
        return onComplete();
    dialogState = DialogState::FADING_IN;
    const int movement = ++movements;
    setActive(true);
    StopTweens();
    // Stopping tweens may run their callbacks, and one of these may have begun another movement.
    if (!IsCurrent(movement))
        return;
    // Not by this object: it may be switched off until then, and what it waits for would never come.
    Run::NextFrame(Callback<>(this, [this, movement, onComplete] {
        const Ref<IDialog> held(this);
        if (IsCurrent(movement))
            OnFadingIn.RaiseGuarded("a dialog opens");
        if (IsCurrent(movement))
            FadeInAnimate(Callback<>(this, [this, onComplete] { OnFadedIn(onComplete); }));
    }));
}

void FadingDialog::OnFadedIn(const Callback<>& onComplete) {
    const Ref<IDialog> hold(this);
    quitAllowed = true;
    // FadeOut sets its state before it stops the tweens. If that completes a fade-in, the dialog
    // must not count as shown, and onComplete is dropped.
    if (dialogState != DialogState::FADING_IN)
        return;
    dialogState = DialogState::SHOWN;
    onComplete.Run("a dialog has opened");
    if (hold)
        OnFadeInComplete.RaiseGuarded("a dialog has opened");
}

void FadingDialog::FadeOut(Callback<> onComplete) {
    // The callback is not run in this case.
    if (EDITOR_PreventDialogClosing)
        return;
    if (dialogState == DialogState::FADING_OUT)
        return onComplete();
    const Ref<IDialog> hold(this);
    quitAllowed = false;
    CoverDialog(GetTransform(), true);
    dialogState = DialogState::FADING_OUT;
    const int movement = ++movements;
    StopTweens();
    if (IsCurrent(movement))
        FadeOutAnimate(Callback<>(this, [this, onComplete] { OnFadedOut(onComplete); }),
                       Callback<>(this, [this] { OnFadingOut.RaiseGuarded("a dialog closes"); }));
}

void FadingDialog::OnFadedOut(const Callback<>& onComplete) {
    const Ref<IDialog> hold(this);
    onComplete.Run("a dialog has closed");
    OnFadeOutComplete.RaiseGuarded("a dialog has closed");
    // A listener may have faded the dialog in again. Its state is then FADING_IN, and it must be
    // neither hidden nor destroyed.
    if (!hold || dialogState != DialogState::FADING_OUT)
        return;
    BlockTouches(false);
    dialogState = DialogState::HIDDEN;
    if (DestroyUponClose)
        Owner().Destroy();
    else
        setActive(false);
}

void FadingDialog::CloseDialog() {
    if (EDITOR_PreventDialogClosing)
        return;
    const Ref<IDialog> hold(this);
    // OnQuit is not raised again while the dialog leaves. If a listener fades it out itself, the
    // FadeOut below finds that under way and starts nothing new.
    if (dialogState != DialogState::FADING_OUT)
        OnQuit.RaiseGuarded("a dialog is asked to close");
    if (hold)
        FadeOut();
}

void FadingDialog::UI_Quit() {
    // Presses before the first fade-in has ended do nothing. Code that calls CloseDialog directly
    // is not held back by this.
    if (quitAllowed)
        CloseDialog();
}

void FadingDialog::UI_ClickOutside() {
    if (ClickOutsideToClose)
        UI_Quit();
}

}
