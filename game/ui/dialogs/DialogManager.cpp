/*
 * Opens dialogs from templates, lists the open ones and tells what covers what. To open one, a
 * sleeping clone gets a container of its own, is injected, activated, entered and faded in.
 * Dialogs sign on and off through AddActiveDialog and RemoveActiveDialog; the queries and the
 * Escape key go by that list, whose last entry came last. The list and the fade events together
 * decide when a full-screen dialog is announced as shown or going.
 */
#include "game/ui/dialogs/DialogManager.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(DialogManager)

void DialogManager::Inject(Container& c) {
    container = &c;
    c(keyInputHandler);
}

void DialogManager::Start() {
    keyInputHandler->AddListener(10, this);
}

void DialogManager::OnDestroy() {
    if (keyInputHandler)
        keyInputHandler->RemoveListener(this);
    activeDialogs.clear(); // they hold the manager, too
}

Ref<IDialog> DialogManager::CreateDialog(std::string_view resource, bool fadeIn) {
    return CreateDialogFromPrecreated(PreCreateDialog(resource), fadeIn);
}

Ref<IDialog> DialogManager::PreCreateDialog(std::string_view resource) {
    return PreCreateDialog(Templates::Load(resource));
}

Ref<IDialog> DialogManager::PreCreateDialog(const Ref<SceneObject>& original) {
    if (!original)
        return {};
    const Ref<SceneObject> copy = original->Clone();
    if (const Ref<IDialog> dialog = copy->GetComponent<IDialog>())
        return Ref<IDialog>::PartOf(copy.Raw(), dialog.Raw()); // nobody else holds the sleeping object
    Log::Error("There is no dialog on the root of " + original->Name());
    return {};
}

Ref<IDialog> DialogManager::CreateDialogFromPrecreated(const Ref<IDialog>& dialog, bool fadeIn) {
    if (!dialog)
        return {};
    const auto scope = std::make_shared<Container>(container, dialog->Name());
    scope->BindInstance<IDialog>(dialog.Get());
    if (auto* simple = dynamic_cast<DialogSimple*>(dialog.Get()))
        scope->BindInstance<DialogSimple>(simple);
    if (auto* fading = dynamic_cast<DialogSimpleFade*>(dialog.Get()))
        scope->BindInstance<DialogSimpleFade>(fading);
    // Installers must have bound their things before InjectAll, since the dialog's parts may ask
    // for them.
    for (const Ref<Installer>& installer : dialog->GetComponentsInChildren<Installer>(true))
        installer->InstallBindings(*scope);
    // The dialog shares ownership of its container, which would otherwise be gone when this method
    // returns.
    dialog->Scope = scope;

    SceneObject& object = dialog->Owner();
    // Injected while still asleep, so that Awake finds its references set.
    object.InjectAll(*scope);
    object.SetActive(true);
    object.Enter(nullptr);
    if (fadeIn)
        dialog->FadeIn();
    return dialog.Raw(); // the scene holds the object now, and whoever keeps this only the dialog
}

// A dialog of another kind is opened all the same, but the answer is none.
Ref<DialogSimple> DialogManager::CreateDialogSimple(const Ref<IDialog>& precreated, bool fadeIn) {
    return dynamic_cast<DialogSimple*>(CreateDialogFromPrecreated(precreated, fadeIn).Get());
}

Ref<IDialog> DialogManager::ForemostDialog() const {
    const auto foremost = std::find_if_not(activeDialogs.rbegin(), activeDialogs.rend(),
                                           [](const Ref<IDialog>& dialog) { return dialog->StandsAside(); });
    return foremost == activeDialogs.rend() ? nullptr : *foremost;
}

// Walks from the foremost dialog down. Reaching the one that holds the part ends the walk with
// false, since a dialog doesn't cover its own content; a staying dialog met before that gives
// true. For a part outside the dialogs, one staying dialog is enough.
bool DialogManager::Covers(const Component& shown) const {
    for (auto dialog = activeDialogs.rbegin(); dialog != activeDialogs.rend(); ++dialog) {
        if (shown.GetTransform().IsBelow((*dialog)->GetTransform()))
            return false;
        if (!(*dialog)->StandsAside() && (*dialog)->CurrentState() != DialogState::FADING_OUT)
            return true;
    }
    return false;
}

bool DialogManager::HasOneJustGone() const {
    constexpr double pressUnderWay = 0.35; // the dialog has taken a while to go
    // With a dialog gone at 10.0 s this holds at 10.3 s and no longer at 10.4 s; the start value
    // of lastWent keeps it false before the first has gone.
    return Time::UnscaledNow() - lastWent <= pressUnderWay;
}

int DialogManager::Count(std::initializer_list<DialogState> states) const {
    return static_cast<int>(std::count_if(activeDialogs.begin(), activeDialogs.end(), [&](const Ref<IDialog>& dialog) {
        return !dialog->StandsAside() &&
            std::find(states.begin(), states.end(), dialog->CurrentState()) != states.end();
    }));
}

// Listed and watched before the event is raised, so that listeners who ask the manager already
// find the new dialog. A second call for a listed dialog changes nothing and raises no event.
void DialogManager::AddActiveDialog(const Ref<IDialog>& dialog) {
    if (std::find(activeDialogs.begin(), activeDialogs.end(), dialog) != activeDialogs.end())
        return Log::Info("Trying to add already registered dialog to DialogManager.");
    activeDialogs.push_back(dialog);
    if (dialog->FullscreenDialog())
        WatchFullscreen(dialog);
    OnDialogAdded.RaiseGuarded("a dialog was added", dialog);
}

void DialogManager::RemoveActiveDialog(IDialog* dialog) {
    const auto found = std::find_if(activeDialogs.begin(), activeDialogs.end(),
                                    [dialog](const Ref<IDialog>& listed) { return listed.Raw() == dialog; });
    if (found == activeDialogs.end())
        return Log::Warning("Trying to remove already removed dialog from DialogManager.");
    const Ref<IDialog> removed = *found;
    activeDialogs.erase(found);
    // One that stood aside covered nothing, so its going doesn't start the time of HasOneJustGone.
    if (!dialog->StandsAside())
        lastWent = Time::UnscaledNow();
    // One that was destroyed without fading out hasn't said yet that it goes.
    if (dialog->FullscreenDialog() && fullscreenDialogShown)
        HideFullscreen(dialog);
    OnDialogRemoved.RaiseGuarded("a dialog was removed", removed);
    if (IsAlive())
        RunAfterFrames(2, Callback<>([] { Sprite::ForgetUnused(); }));
}

// The menu switches itself off below a dialog that covers everything. Each dialog announces itself once; that it goes
// is told as often as something is covered.
void DialogManager::WatchFullscreen(const Ref<IDialog>& dialog) {
    // The captured pointer is merely compared with the list and never followed, so it may outlive
    // the dialog.
    dialog->OnFadeInComplete.Subscribe(this, [this, shown = dialog.Raw(), told = std::make_shared<bool>(false)] {
        if (std::exchange(*told, true))
            return;
        // Somebody who was told before may have destroyed it.
        const bool isOpen = std::any_of(activeDialogs.begin(), activeDialogs.end(),
                                        [shown](const Ref<IDialog>& listed) { return listed.Raw() == shown; });
        // A second full-screen dialog over the first finds the flag set and raises nothing.
        if (isOpen && !std::exchange(fullscreenDialogShown, true))
            FullscreenDialogShown.RaiseGuarded("a full-screen dialog is shown");
    });
    dialog->OnFadingOut.Subscribe(this, [this, going = dialog.Get(), told = false]() mutable {
        // The first fade-out is told even when the dialog never came to be fully shown, so
        // FullscreenDialogHiding can come without a FullscreenDialogShown before it.
        if (!std::exchange(told, true) || fullscreenDialogShown)
            HideFullscreen(going);
    });
}

void DialogManager::HideFullscreen(const IDialog* going) {
    // With full-screen A shown below B, B's going ends here: A still covers the scene, and the
    // flag stays set.
    for (const Ref<IDialog>& other : activeDialogs)
        if (other.Raw() != going && other->FullscreenDialog() && other->CurrentState() == DialogState::SHOWN)
            return;
    fullscreenDialogShown = false;
    FullscreenDialogHiding.RaiseGuarded("a full-screen dialog goes");
}

// Escape concerns the foremost dialog alone: if that one refuses to close, the answer is false and
// those below it stay open too.
bool DialogManager::KeyDown(Key keycode) {
    if (keycode != Key::Escape || !EscCloseDialogs)
        return false;
    // One that waits, switched off, to be shown again has nothing to close and hides no other.
    const auto foremost = std::find_if(activeDialogs.rbegin(), activeDialogs.rend(), [](const Ref<IDialog>& dialog) {
        return dialog->Owner().IsActiveSelf() && !dialog->StandsAside();
    });
    if (foremost == activeDialogs.rend() || !(*foremost)->ShouldEscapeClose())
        return false;
    const Ref<IDialog> closing = *foremost; // closing may change the list
    closing->CloseDialog();
    return true;
}

void DialogManagerBridgeProject::InitializeBridge(const Ref<kivo::DialogManager>& manager) {
    // A manager left over from an earlier scene is logged and then replaced all the same.
    if (dialogManager)
        Log::Error("DialogManagerBridgeProject was not disposed by DialogManagerBridgeCommon."
                   "Make sure it's done one time per scene and cleaned when it's destroyed.");
    dialogManager = manager;
}

}
