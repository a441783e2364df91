// The engine without a game: build/dev/tests/play/tour/play_tour [--page 1..4]
#include "engine/app/App.h"

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.title = "Tour";
    setup.firstScene = "Tour";
    setup.help = "  --page N           the tour's page to open first, from 1\n";
    return kivo::RunApp(argc, argv, setup);
}
