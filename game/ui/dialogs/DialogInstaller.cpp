/*
 * Fills two containers with what dialogs rely on; the bridge part bound in the scene carries that
 * scene's manager over to the project's bridge.
 */
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/dialogs/DialogCameraDepthManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/layout/TagAllower.h"
#include "game/ui/tooltips/TooltipManager.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"

namespace kivo {

void DialogInstaller::InstallProject(Container& project) {
    project.Bind<DialogCameraDepthManager>().Eager();
    project.Bind<DialogManagerBridgeProject>();
    project.Bind<TagAllower>();
    // Static, because the container is given its address and outlives this call.
    static KivoProjectName thisProject = KivoProjectName::Pelrando;
    project.BindInstance(&thisProject);
}

void DialogInstaller::InstallScene(Container& scene) {
    scene.Bind<KeyInputHandler>().OnNewObject();
    scene.Bind<DialogManager>().OnNewObject().Eager();
    scene.Bind<SequenceRunner>().OnNewObject();
    scene.Bind<TooltipManager>().OnNewObject().Eager();
    scene.Bind<TooltipWithOptionsManager>().OnNewObject().Eager();
    // Bound per scene, so that its Dispose empties the project's bridge when this scene goes.
    scene.Bind<DialogManagerBridgeCommon>();
}

}
