/*
 * Registers the interface's objects with the project container: project-wide bindings first, then
 * the scene-level installers, which are passed to ForEveryScene.
 */
#include "engine/core/SceneServices.h"
#include "engine/draw/Window.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/ScreenInstaller.h"
#include "game/ui/layout/TransformProvider.h"
#include "game/ui/phone/PhoneSheet.h"

namespace kivo::install {

void Interface(Container& project) {
    project.Bind<Entrances>();
    // Eager() is asked for only while the window is on a display; elsewhere the sheet is just
    // bound.
    if (auto sheet = project.Bind<PhoneSheet>(); Window::IsOnDisplay())
        sheet.Eager();
    ScreenInstaller::InstallProject(project);
    DialogInstaller::InstallProject(project);
    EarningInstaller::InstallProject(project);
    ForEveryScene(project, DialogInstaller::InstallScene);
    ForEveryScene(project, [](Container& scene) { scene.Bind<TransformProvider>(); });
    ForEveryScene(project, EarningInstaller::InstallScene);
}

}
