#pragma once
#include "engine/core/Scenes.h"

namespace kivo {

// What screens need of the program as a whole: the safe area, input that survives a change of scenes, a font for what
// players from everywhere write, and the language that the command line wants: --language de
struct ScreenInstaller {
    static void InstallProject(Container& project);
};

}
