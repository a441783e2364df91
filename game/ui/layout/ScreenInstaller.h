#pragma once
#include "engine/core/Scenes.h"

namespace kivo {

// What screens need of the program as a whole: the safe area, and input that survives a change of scenes.
class ScreenInstaller : public Installer {
public:
    static void InstallProject(Container& project);
    // For a scene that is looked at without the game around it, in any language: --language de
    void InstallBindings(Container& scene) override;
};

}
