#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogCameraDepthManager;
class DialogManager;
struct IDialogAudioPlayer;

KIVO_ENUM(DialogState, HIDDEN, FADING_IN, FADING_OUT, SHOWN)

// The root of every dialog: what the manager, the back key and whoever opened it know of it. It draws through a camera
// of its own, above all dialogs that were open before it. Only those that stand aside stay above what opens later,
// unless that covers them, too: the player has asked for it and can't do without any part of it.
class IDialog : public KivoBehaviour {
public:
    using IAudioPlayer = IDialogAudioPlayer;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    Event<> OnFadingOut, OnFadingIn, OnFadeOutComplete, OnFadeInComplete;
    Event<> OnQuit; // it was asked to close

    void Start() override; // joins the manager's list
    virtual void FadeIn(Callback<> onComplete) = 0;
    void FadeIn() { FadeIn(Callback<>()); }
    virtual void SetCanvasCamera();
    virtual void DestroyUICamera();
    void OnDestroy() override;
    virtual void setActive(bool active);
    virtual DialogState CurrentState() const = 0;
    virtual bool ShouldEscapeClose() const = 0;
    virtual void CloseDialog() = 0;

    bool DestroyUponClose = true; // else it is only switched off, and can be faded in again
    bool FullscreenDialog() const { return fullscreenDialog; }
    bool StandsAside() const { return standsAside; }
    const Ref<Camera>& DialogCamera() const { return camera; }
    bool EDITOR_PreventDialogClosing = false;

    // What the dialog's parts are injected from; made by the manager and kept as long as the dialog.
    std::shared_ptr<Container> Scope;

protected:
    IAudioPlayer* audioPlayer = nullptr;

private:
    void CreateDialogCamera();
    void ArrangeThoseAside() const;

    Ref<DialogManager> dialogManager;
    DialogCameraDepthManager* dialogCameraDepthManager = nullptr;
    bool fullscreenDialog = false; // covers everything with opaque pictures
    bool standsAside = false;      // at the screen's edge: whatever the player does goes on beside it
    bool coversAside = false;      // a question, a wait, the store
    Ref<Camera> camera;
    float cameraDepth = 0; // as given out; one that stands aside may be drawn higher
};

// On a dialog's root: it is drawn as an overlay, above all cameras.
class ForceRenderDialogAsOverlay : public Component {
public:
    void Describe(Fields& f) override { f("SortOrderToSet", SortOrderToSet); }
    int SortOrderToSet = -1; // above 0: its canvas's order
};

}
