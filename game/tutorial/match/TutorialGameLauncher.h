#pragma once
#include "engine/core/Container.h"

namespace kivo {

class IPlayerPictures;
class UserRepStorage;
struct SingleplayerGameData;

// Opens the card table for the scripted game, against an opponent who is made up.
class TutorialGameLauncher {
public:
    void Inject(Container& c);
    void LaunchTutorial();

private:
    SingleplayerGameData* players = nullptr;
    UserRepStorage* localUser = nullptr;
    IPlayerPictures* pictures = nullptr;
};

}
