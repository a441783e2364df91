/*
 * Registers the match feature with two containers of different reach. Match binds what the project
 * container holds and hands InstallNetworkGame to GameKinds under GameType::NETWORK; that function
 * puts the services of a single network game into the scene container it is given.
 */
#include "engine/core/SceneServices.h"
#include "game/features/match/AfterTheGame.h"
#include "game/features/match/GameLauncher.h"
#include "game/features/match/UserStateSharing.h"
#include "game/features/match/ending/MatchRewards.h"
#include "game/features/match/ending/NetworkEndDialogs.h"
#include "game/features/match/playing/NetworkGameAnalytics.h"
#include "game/features/match/playing/NetworkGameController.h"
#include "game/features/match/playing/Reconnecting.h"
#include "game/services/purchases/IAPStore.h"
#include "game/table/game/GameKinds.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo {

static void InstallNetworkGame(Container& scene) {
    GameKinds::BindController<NetworkGameController, NetworkGameControllerBase>(scene);
    scene.Bind<GameServerDisconnectHandler>();
    scene.Bind<OpponentRematchTracker>();
    scene.Bind<GameKnownRewardsStorage>();
    scene.Bind<NetworkGameAnalytics>();
}

}

namespace kivo::install {

void Match(Container& project) {
    project.Bind<MatchEvents>();
    project.Bind<GameLauncher>();
    project.Bind<MainMenuStartMatchMaking>();
    project.Bind<UserStateSharing>();
    // The function is passed on, not called, so nothing of a network game is bound in the project
    // container at this point.
    GameKinds::Register(GameType::NETWORK, InstallNetworkGame);
    FillSlot(project, "Table", "UI/InGame/RunPoints");
}

}
