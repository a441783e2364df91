/*
 * Starts the table scene: it reports the launch, pings the servers while the program can still
 * answer, then loads the scene with its settings bound.
 */
#include "game/table/interfaces/GameLaunchSettings.h"
#include "engine/core/Scenes.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"

namespace kivo {

void OpenTable(const std::shared_ptr<GameLaunchSettings>& settings, const Ref<GameServerConnection>& gameServer) {
    Analytics::Event(AnalyticsEvents::GameLauncher_LoadGameScene, {{"GameType", settings->GameType}});
    Scenes::Project().Get<MainServerConnection>()->SendPingBeforeLongLoad();
    if (gameServer)
        gameServer->SendPingBeforeLongLoad();
    // Capturing settings by value keeps them alive until the scene's container is filled.
    Scenes::Load("Game", [settings, gameServer](Container& scene) {
        scene.Bind<GameLaunchSettings>().From(settings);
        if (gameServer)
            scene.BindInstance(gameServer.Raw());
    });
}

}
