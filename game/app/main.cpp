#include "game/app/GameSetup.h"

int main(int argc, char** argv) {
    return kivo::RunApp(argc, argv, kivo::GameSetup());
}
