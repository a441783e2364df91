/*
 * Starts the program with the scene "Tour", unless --scene names another.
 */
#include "engine/app/App.h"

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.firstScene = "Tour";
    return kivo::RunApp(argc, argv, setup);
}
