/*
 * Leaves the tutorial's bindings to the tutorial's own installer.
 */
#include "game/app/Features.h"
#include "game/tutorial/TutorialInstaller.h"

void kivo::features::Tutorial(Container& project) {
    TutorialInstaller::InstallProject(project);
}
