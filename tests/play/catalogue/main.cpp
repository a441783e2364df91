// What the engine and the toolkit can do, page by page: ./run --catalogue [--scene Parts]
#include "engine/app/App.h"
#include "game/app/Features.h"

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.title = "Catalogue";
    setup.firstScene = "Tour";
    setup.install = kivo::InstallFeatures;
    setup.help = "  --page N           the tour's page to open first, from 1\n";
    return kivo::RunApp(argc, argv, setup);
}
