#pragma once
#include "engine/core/Scenes.h"

namespace kivo {

// What every scene offers to its dialogs: the manager, the back key, the sequence, tooltips.
struct DialogInstaller {
    static void InstallScene(Container& scene);
    static void InstallProject(Container& project); // what outlives scenes
};

}
