/*
 * Builds the setup with which the program starts: the first scene, the help text and an install
 * callback. The callback runs later, when it is given a container; main wraps it to add the
 * handling of links.
 */
#include "game/app/GameSetup.h"

#include "engine/phone/Device.h"
#include "game/app/Features.h"

namespace kivo {

AppSetup GameSetup() {
    AppSetup setup;
    setup.firstScene = "Authentication";
    setup.help = "  --player NAME      with ./run: somebody else on this machine, with a device of their own\n"
                 "  --catalogue        with ./run, in place of the game: pages that show the engine and the toolkit\n"
                 "  --debug            opens the testers' console and tools, with an account of its own\n"
                 "  --editor           with --debug: behaves as while screens and items are authored\n";
    setup.install = [](Container& project) {
        // The device is set before InstallFeatures, so that services made during installation
        // already see these values.
        Device::Current().isDebugBuild = project.Get<Arguments>()->Has("debug");
        Device::Current().isEditor = project.Get<Arguments>()->Has("editor");
        // An empty platform argument leaves the device as it was.
        if (const std::string platform = project.Get<Arguments>()->Get("platform"); !platform.empty())
            Device::Current().SetPlatform(platform);
        InstallFeatures(project);
    };
    return setup;
}

}
