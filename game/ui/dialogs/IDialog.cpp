#include "game/ui/dialogs/IDialog.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/dialogs/DialogCameraDepthManager.h"
#include "game/ui/dialogs/DialogManager.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(ForceRenderDialogAsOverlay)

float DialogCameraDepthManager::RequestDepth() {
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
    dialogManager->AddActiveDialog(this);
    SetCanvasCamera();
}

void IDialog::SetCanvasCamera() {
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    if (const auto overlay = GetComponent<ForceRenderDialogAsOverlay>()) {
        canvas->mode = CanvasMode::Overlay;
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
    std::vector<Ref<IDialog>> rising;
    if (!standsAside && !coversAside)
        rising = dialogManager->ActiveDialogs();
    std::erase_if(rising, [](const Ref<IDialog>& other) { return !other->standsAside || !other->camera; });
    for (const Ref<IDialog>& aside : rising) // first, or the depths would grow for as long as it stands there
        dialogCameraDepthManager->ReleaseDepth(aside->cameraDepth);
    cameraDepth = dialogCameraDepthManager->RequestDepth();
    for (const Ref<IDialog>& aside : rising)
        aside->camera->depth = aside->cameraDepth = dialogCameraDepthManager->RequestDepth();

    const Ref<SceneObject> object = SceneObject::Create(Name() + "CameraUI");
    object->GetTransform().SetPosition({1000, 1000, 1000}); // far from everything that other cameras see
    camera = object->AddComponent<Camera>();
    camera->clear = ClearMode::DepthOnly;
    camera->depth = cameraDepth;
    camera->orthographic = true;
    camera->layers = {"UI"};
}

void IDialog::DestroyUICamera() {
    dialogCameraDepthManager->ReleaseDepth(cameraDepth);
    if (camera)
        camera->Owner().Destroy();
}

void IDialog::OnDestroy() {
    if (dialogManager)
        dialogManager->RemoveActiveDialog(this);
    DestroyUICamera();
}

void IDialog::setActive(bool active) {
    if (Owner().IsActiveSelf() != active)
        SetActive(active);
}

}
