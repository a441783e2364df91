#include "engine/app/App.h"
#include "engine/app/Arguments.h"
#include "engine/phone/Device.h"
#include "game/app/Features.h"

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.firstScene = "Authentication";
    setup.install = [](kivo::Container& project) {
        kivo::Device::Current().isDebugBuild = project.Get<kivo::Arguments>()->Has("debug");
        kivo::InstallFeatures(project);
    };
    return kivo::RunApp(argc, argv, setup);
}
