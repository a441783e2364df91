#pragma once
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

// Opens the main menu, and as long as there is none, another first game.
class MenuOpener : public ISafeMainMenuSceneOpener {
public:
    void OpenMainMenuOrAuthSceneIfNotAuthenticated() override;
};

// Sits the player down at the card table, where the hostess teaches the game.
void OpenFirstScene();

}
