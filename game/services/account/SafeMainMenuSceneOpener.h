#pragma once
#include "engine/core/Scenes.h"
#include "game/services/account/AuthenticationManager.h"

namespace kivo {

// The way back from a table: the menu can't be shown to somebody who isn't logged in.
class SafeMainMenuSceneOpener {
public:
    void Inject(Container& c) { c(authenticationManager); }
    void OpenMainMenuOrAuthSceneIfNotAuthenticated() const {
        Scenes::Load(authenticationManager->IsAuthenticated() ? "MainMenu" : "Authentication");
    }

private:
    AuthenticationManager* authenticationManager = nullptr;
};

}
