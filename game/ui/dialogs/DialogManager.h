#pragma once
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

// Opens a scene's dialogs and knows which are open, the foremost last.
//
//   dialogManager->CreateDialog<ConfirmationDialog>()->Set(…);
//
// A dialog's parts are injected from a container of its own: it offers the dialog as IDialog (and DialogSimple or
// DialogSimpleFade), what Installers inside the dialog bind, and everything that the scene offers.
class DialogManager : public KivoBehaviour, public IKeyInputHandler {
public:
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    // --- Opening. The dialog is awake when it is answered; its Start runs before the next frame. A part that names its
    // template needs no other name.
    Ref<IDialog> CreateDialog(std::string_view resource, bool fadeIn = true);
    template <class T> Ref<T> CreateDialog(std::string_view resource = T::resource, bool fadeIn = true) {
        return ComponentOf<T>(CreateDialog(resource, fadeIn));
    }
    // A sleeping copy to open later. None, with a line in the log, where the template is missing or no dialog.
    Ref<IDialog> PreCreateDialog(std::string_view resource);
    Ref<IDialog> PreCreateDialog(const Ref<SceneObject>& original);
    Ref<IDialog> CreateDialogFromPrecreated(const Ref<IDialog>& dialog, bool fadeIn = true);
    template <class T> Ref<T> CreateDialogFromPrecreated(const Ref<IDialog>& dialog, bool fadeIn = true) {
        return ComponentOf<T>(CreateDialogFromPrecreated(dialog, fadeIn));
    }
    Ref<DialogSimple> CreateDialogSimple(const Ref<IDialog>& precreated, bool fadeIn = true);

    // --- What is open. One that stands aside waits for the player, but covers nothing: of these, only the list of
    // active dialogs and the number of created ones know it.
    Ref<IDialog> ForemostDialog() const;
    bool Covers(const Component& shown) const;    // whether a dialog lies above it and stays
    bool HasOneJustGone() const;                  // the second half of a double click may still be meant for it
    template <class T> Ref<T> GetDialog() const { // the foremost one with such a component on its root
        for (auto dialog = activeDialogs.rbegin(); dialog != activeDialogs.rend(); ++dialog)
            if (const Ref<T> found = (*dialog)->template GetComponent<T>())
                return found;
        return {};
    }
    std::vector<Ref<IDialog>> ActiveDialogs() const { return activeDialogs; }
    int CreatedDialogCount() const { return static_cast<int>(activeDialogs.size()); }
    int VisibleDialogCount() const { return Count({DialogState::FADING_IN, DialogState::SHOWN}); }
    int ShownDialogCount() const { return Count({DialogState::SHOWN}); }
    int HiddenDialogCount() const { return Count({DialogState::HIDDEN, DialogState::FADING_OUT}); }

    Event<> FullscreenDialogShown, FullscreenDialogHiding;
    Event<Ref<IDialog>> OnDialogAdded, OnDialogRemoved;

    bool EscCloseDialogs = true;
    bool KeyDown(Key keycode) override;

    // --- For dialogs only
    void AddActiveDialog(const Ref<IDialog>& dialog);
    void RemoveActiveDialog(IDialog* dialog);

private:
    template <class T> static Ref<T> ComponentOf(const Ref<IDialog>& dialog) {
        return dialog ? dialog->template GetComponentInChildren<T>(true) : Ref<T>();
    }
    int Count(std::initializer_list<DialogState> states) const;
    void WatchFullscreen(const Ref<IDialog>& dialog);
    void HideFullscreen(const IDialog* going);

    Container* container = nullptr;
    Ref<KeyInputHandler> keyInputHandler;
    std::vector<Ref<IDialog>> activeDialogs; // in the order in which they came
    double lastWent = -1e9;                  // seconds
    bool fullscreenDialogShown = false;
};

// Leads services that outlive scenes to the dialogs of whichever scene is there.
class DialogManagerBridgeProject {
public:
    void InitializeBridge(const Ref<DialogManager>& manager);
    void DisposeBridge() { dialogManager = nullptr; }
    const Ref<kivo::DialogManager>& DialogManager() const { return dialogManager; } // none between two scenes

private:
    Ref<kivo::DialogManager> dialogManager;
};

// Hands each scene's manager over.
class DialogManagerBridgeCommon : public Initializable, public Disposable {
public:
    void Inject(Container& c) { c(bridge, dialogManager); }
    void Initialize() override { bridge->InitializeBridge(dialogManager); }
    void Dispose() override { bridge->DisposeBridge(); }

private:
    DialogManagerBridgeProject* bridge = nullptr;
    Ref<DialogManager> dialogManager;
};

}
