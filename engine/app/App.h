#pragma once
#include "engine/app/Arguments.h"
#include "engine/core/Container.h"

namespace kivo {

// What a game gives to the program's frame.
struct AppSetup {
    std::string title = "Kivo Rummy";
    std::string firstScene;      // --scene NAME opens another one
    std::function<void()> start; // opens the first scene itself, in place of firstScene
    // Binds the services that live as long as the program. Arguments can be asked for already.
    std::function<void(Container& project)> install;
    std::string help; // what the game's own arguments mean
};

// Makes the program's services and asks for the first scene. The arguments must outlive them.
void StartApp(const AppSetup& setup, Arguments& arguments);

// Opens the window and runs frames until the player leaves. Answers the exit code: 2 for wrong arguments.
int RunApp(int argc, char** argv, const AppSetup& setup);

}
