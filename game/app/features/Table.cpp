/*
 * Binds what the card table needs, from scene setup and board loading to match history and win
 * counts.
 */
#include "game/app/Features.h"
#include "game/app/FirstScene.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/moves/CardAnimations.h"
#include "game/table/results/MatchHistory.h"
#include "game/table/results/WinCounters.h"

void kivo::features::Table(Container& project) {
    project.Bind<GameSceneSetup>();
    project.Bind<RoomResourceMap>();
    project.Bind<BoardLoader>().PerRequest();
    project.Bind<SingleplayerGameData>();
    // Bound as the interface, so that code which returns to the menu need not know this class.
    project.Bind<MenuOpener>().As<ISafeMainMenuSceneOpener>();
    project.Bind<UserWinCountTracker>();
    project.Bind<MatchHistory>();
    project.Bind<SuspiciousUserBehaviour>();
    project.Bind<GameCardAnimationSet>().From(Asset::Load<GameCardAnimationSet>("GameTemplates/CardMoves"));
}
