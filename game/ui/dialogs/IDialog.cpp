/*
 * Gives a dialog its place among the open ones, from Start to OnDestroy. Start enters it in the
 * manager's list and sets up its canvas, either as an overlay or with a new camera at a depth of
 * its own. Whenever a camera is made or a dialog goes, those that stand aside are arranged anew.
 * OnDestroy takes the dialog off the list and gives its depth back.
 */
#include "game/ui/dialogs/IDialog.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/dialogs/DialogCameraDepthManager.h"
#include "game/ui/dialogs/DialogManager.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(ForceRenderDialogAsOverlay)

float DialogCameraDepthManager::RequestDepth() {
    // With 1, 2 and 4 in use the next is 5, as gaps are not filled. The list must not be empty
    // here, since its largest value is read unchecked.
    return depths.emplace_back(*std::max_element(depths.begin(), depths.end()) + 1);
}

void DialogCameraDepthManager::ReleaseDepth(float depth) {
    if (const auto found = std::find(depths.begin(), depths.end(), depth); found != depths.end())
        depths.erase(found);
}

void IDialog::Describe(Fields& f) {
    f("DestroyUponClose", DestroyUponClose)("fullscreenDialog", fullscreenDialog);
    f("standsAside", standsAside)("coversAside", coversAside);
}

void IDialog::Inject(Container& c) {
    c(dialogManager, dialogCameraDepthManager, audioPlayer);
}

void IDialog::Start() {
    // Comes first, because arranging goes through the manager's list and should find this dialog
    // there.
    dialogManager->AddActiveDialog(this);
    SetCanvasCamera();
}

void IDialog::SetCanvasCamera() {
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    if (const auto overlay = GetComponent<ForceRenderDialogAsOverlay>()) {
        canvas->mode = CanvasMode::Overlay;
        // At 0 or below the canvas keeps the order it has.
        if (overlay->SortOrderToSet > 0)
            canvas->sortingOrder = overlay->SortOrderToSet;
        return;
    }
    CreateDialogCamera();
    canvas->camera = camera;
    canvas->planeDistance = 3;
    canvas->mode = CanvasMode::Camera;
}

void IDialog::CreateDialogCamera() {
    cameraDepth = dialogCameraDepthManager->RequestDepth();
    const Ref<SceneObject> object = SceneObject::Create(Name() + "CameraUI");
    object->GetTransform().SetPosition({1000, 1000, 1000}); // far from everything that other cameras see
    camera = object->AddComponent<Camera>();
    // Clears no colour, so what lower cameras drew stays visible round the dialog.
    camera->clear = ClearMode::DepthOnly;
    camera->depth = cameraDepth;
    camera->orthographic = true;
    camera->layers = {"UI"};
    ArrangeThoseAside();
}

// Just above the latest dialog that doesn't cover them.
void IDialog::ArrangeThoseAside() const {
    const std::vector<Ref<IDialog>> dialogs = dialogManager->ActiveDialogs();
    for (const Ref<IDialog>& aside : dialogs) {
        if (!aside->standsAside || !aside->camera)
            continue;
        // Begins at the depth given out, so a lifted dialog sinks back when the others close. With
        // itself at 3, an ordinary dialog at 4 and a covering one at 5, it is drawn at 4.5. Half a
        // step fits between two depths, and cameraDepth stays unchanged for its release.
        float depth = aside->cameraDepth;
        for (const Ref<IDialog>& other : dialogs)
            if (!other->standsAside && !other->coversAside && other->camera)
                depth = std::max(depth, other->cameraDepth + 0.5f);
        aside->camera->depth = depth;
    }
}

void IDialog::DestroyUICamera() {
    dialogCameraDepthManager->ReleaseDepth(cameraDepth);
    if (camera)
        camera->Owner().Destroy();
}

void IDialog::OnDestroy() {
    if (dialogManager) {
        // Must precede the arranging, or the dialog that goes would still lift those aside.
        dialogManager->RemoveActiveDialog(this);
        ArrangeThoseAside();
    }
    DestroyUICamera();
}

void IDialog::setActive(bool active) {
    if (Owner().IsActiveSelf() != active)
        SetActive(active);
}

}
