#pragma once
#include "engine/core/Scenes.h"

namespace kivo {

// What every scene offers to its dialogs: the manager, the back key, the sequence, tooltips.
class DialogInstaller : public Installer {
public:
    static void InstallScene(Container& scene);
    static void InstallProject(Container& project); // what outlives scenes

    void InstallBindings(Container& scene) override;
};

}
