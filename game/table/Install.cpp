/*
 * Registers what a game at the table needs: services that the whole project shares, and, through
 * TableServices, objects that belong to a single scene. Table makes the shared bindings and also
 * binds TableServices, under its base type SceneServices.
 */
#include "engine/core/Log.h"
#include "engine/core/SceneServices.h"
#include "game/cards/CardSetGrouper.h"
#include "game/table/board/BoardLoader.h"
#include "game/table/interfaces/SingleplayerGameData.h"
#include "game/table/moves/CardAnimations.h"
#include "game/table/picking/CardHandlingOptions.h"
#include "game/table/queues/ShowQueue.h"
#include "game/table/results/MatchHistory.h"
#include "game/table/results/PlayLogsStorage.h"
#include "game/table/results/WinCounters.h"

namespace kivo {

// What each scene has of its own from which a game may start.
class TableServices : public SceneServices {
public:
    void InstallBindings(Container& scene) override {
        scene.Bind<BoardLoader>();
        scene.Bind<ShowQueue_MultipleItems_FitHeight>().WithInterfaces();
    }
};

}

namespace kivo::install {

void Table(Container& project) {
    // The grouper reports errors through a function that it is handed, and this one leads them to
    // the game's log.
    CardSetGrouper::SetErrorLog([](std::string_view line) { Log::Error(std::string(line)); });
    project.Bind<CardHandlingOptions>();
    project.Bind<GameSceneSetup>().Eager();
    project.Bind<RoomResourceMap>();
    project.Bind<TableServices>().As<SceneServices>();
    project.Bind<SingleplayerGameData>();
    project.Bind<UserWinCountTracker>().Eager();
    project.Bind<PlayLogsStorage>();
    project.Bind<MatchHistory>();
    project.Bind<SuspiciousUserBehaviour>();
    // The asset is loaded here, while the bindings are made, and not when it is first asked for.
    project.Bind<GameCardAnimationSet>().From(Asset::Load<GameCardAnimationSet>("GameTemplates/CardMoves"));
}

}
