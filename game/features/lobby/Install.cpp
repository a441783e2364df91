/*
 * Registers the lobby's services with the project's container and its scenes, and ties two outside
 * events to them. When a room group's entrance is used, the scene's dialog manager builds the
 * dialog and hands it the group. The login answer fills the hot board storage.
 */
#include "engine/core/SceneServices.h"
#include "game/features/lobby/RoomMiniatureLoader.h"
#include "game/features/lobby/UnlockDialogs.h"
#include "game/features/lobby/hot_board/HotBoard.h"
#include "game/net/LoginSteps.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void Lobby(Container& project) {
    ForEveryScene(project, [](Container& scene) { scene.Bind<RoomMiniatureLoader>(); });
    FillSlot(project, "Table", "UI/Lobby/TableForWinsPopout");
    project.Get<Entrances>()->RoomGroup.LeadsTo([](Container& scene, int groupId) {
        scene.Get<DialogManager>()
            ->CreateDialog<RoomGroupUnlockedDialog>("UI/RoomGroupUnlockedDialog")
            ->SetBetRoomGroup(groupId);
    });

    project.Bind<HotBoard>();
    project.Bind<HotBoardRepStorage>();
    project.Bind<HotBoardRewardClaimer>();
    // The storage takes the login's state before an owed reset is tried, because the reset's own
    // answer may replace that state.
    OnLogin<HotBoardRepStorage>(project, 31, [&project](auto& storage, const AuthenticateRes& answer) {
        storage.Set(answer.HotBoardState);
        project.Get<HotBoardRewardClaimer>()->MakeUpForFailedReset();
    });
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<HotBoardMenu>(); });
}

}
