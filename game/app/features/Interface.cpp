#include "game/app/Features.h"
#include "game/ui/dialogs/DialogInstaller.h"

void kivo::features::Interface(Container& project) {
    DialogInstaller::InstallProject(project);
}
