#include "game/tutorial/TutorialInstaller.h"

namespace kivo::install {

void Tutorial(Container& project) {
    TutorialInstaller::InstallProject(project);
}

}
