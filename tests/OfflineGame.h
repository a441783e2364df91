#pragma once
#include "engine/app/App.h"
#include "engine/app/Arguments.h"
#include "engine/core/Scenes.h"
#include "game/app/GameSetup.h"

namespace kivo {

// The game's services as the program starts them, with no server in reach and no scene open, for whoever shows a part
// of the game by itself.
inline Container& StartOffline() {
    static const char* words[] = {"kivo", "--server", "ws://127.0.0.1:1/websocket"};
    static Arguments offline(3, words);
    AppSetup setup = GameSetup();
    setup.start = [] {};
    StartApp(setup, offline);
    return Scenes::Project();
}

}
