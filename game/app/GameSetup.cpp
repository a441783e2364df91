#include "game/app/GameSetup.h"

#include "engine/phone/Device.h"
#include "game/app/Features.h"

namespace kivo {

AppSetup GameSetup() {
    AppSetup setup;
    setup.firstScene = "Authentication";
    setup.help = "  --debug            opens the testers' console and tools, with an account of its own\n"
                 "  --editor           with --debug: behaves as while screens and items are authored\n";
    setup.install = [](Container& project) {
        Device::Current().isDebugBuild = project.Get<Arguments>()->Has("debug");
        Device::Current().isEditor = project.Get<Arguments>()->Has("editor");
        if (const std::string platform = project.Get<Arguments>()->Get("platform"); !platform.empty())
            Device::Current().SetPlatform(platform);
        InstallFeatures(project);
    };
    return setup;
}

}
