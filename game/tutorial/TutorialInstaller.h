#pragma once
#include "engine/core/SceneServices.h"

namespace kivo {

// Binds the tutorials: what lives as long as the program, and what each scene has of its own.
class TutorialInstaller : public SceneServices {
public:
    static void InstallProject(Container& project);
    void InstallBindings(Container& scene) override;
    static void InstallTable(Container& scene); // what lessons at the card table show
};

}
