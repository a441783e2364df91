#pragma once
#include "engine/motion/Tween.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// A dialog that comes and goes in a short movement. Turned round half-way, it never shows both; closed in the frame in
// which it was opened, it never appears.
class FadingDialog : public IDialog {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnDestroy() override;

    using IDialog::FadeIn;
    void FadeIn(Callback<> onComplete) override;
    void CloseDialog() override; // the road of buttons, the back key and code
    DialogState CurrentState() const override { return dialogState; }
    bool ShouldEscapeClose() const override { return AutoEscapeClose; }

    // A callback given during a running fade-out is called at once.
    virtual void FadeOut(Callback<> onComplete);
    void FadeOut() { FadeOut(Callback<>()); }
    virtual void UI_Quit();         // only while it is shown
    virtual void UI_ClickOutside(); // the same, if clicks beside the panel close it

    bool CanClickOutsideToClose() const { return ClickOutsideToClose; }

    bool AutoEscapeClose = true, ClickOutsideToClose = true;

protected:
    virtual void BlockTouches(bool block) = 0;
    virtual void StopTweens() = 0; // before another movement begins
    virtual void FadeInAnimate(Callback<> onDone) = 0;
    virtual void FadeOutAnimate(Callback<> onDone, Callback<> onStart) = 0;
    void BurstToHighFPS(float seconds);

    int tweens = 0; // its address is the tag of all movements

private:
    bool IsCurrent(int movement) const;
    void OnFadedIn(const Callback<>& onComplete);
    void OnFadedOut(const Callback<>& onComplete);

    IFrameRateControl* frameRateControl = nullptr;
    DialogState dialogState = DialogState::HIDDEN;
    bool quitAllowed = false;
    int movements = 0; // begun so far
};

}
