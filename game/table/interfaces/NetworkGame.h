#pragma once
#include "engine/core/SceneServices.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "protocol/records/GameService.h"

namespace kivo {

// What the game controller of a match on a game server can do beyond the others:
//   if (auto* match = dynamic_cast<INetworkGame*>(game)) …
class INetworkGame {
public:
    virtual ~INetworkGame() = default;
    virtual const Shared<DataGameServer::GameWonEvt>& GameWonEvt() const = 0; // none until it is won
    virtual void Resign() = 0;                                                // the opponent wins
};

// What the scene has for such a match. A lesson does without it.
inline void ForNetworkGames(Container& project, std::function<void(Container& scene)> install) {
    ForScene(project, "Game", [install = std::move(install)](Container& scene) {
        if (scene.Has<GameLaunchSettings>() && scene.Get<GameLaunchSettings>()->IsMultiplayer())
            install(scene);
    });
}

}
