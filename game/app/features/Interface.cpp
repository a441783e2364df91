/*
 * Passes the container to the installers of screens, dialogs and earning animations, in this
 * order.
 */
#include "game/app/Features.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/ScreenInstaller.h"

void kivo::features::Interface(Container& project) {
    ScreenInstaller::InstallProject(project);
    DialogInstaller::InstallProject(project);
    EarningInstaller::InstallProject(project);
}
