#include "engine/app/App.h"
#include "game/app/Features.h"
#include "game/app/FirstScene.h"

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.firstScene = "Game";
    setup.install = kivo::InstallFeatures;
    setup.start = kivo::OpenFirstScene;
    return kivo::RunApp(argc, argv, setup);
}
