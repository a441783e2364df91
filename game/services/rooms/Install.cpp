/*
 * Registers the services for rooms, arenas and the tournament with the project, and passes each
 * log-in answer on to them. The marks of new rooms are bound for the scene MainMenu alone.
 */
#include "engine/core/SceneServices.h"
#include "game/net/LoginSteps.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/services/rooms/NewRoomsStorage.h"

namespace kivo::install {

void Rooms(Container& project) {
    project.Bind<RoomInfosRepresentation>();
    project.Bind<TournamentRepresentation>();
    project.Bind<TournamentDataProvider>();
    project.Bind<ArenaDataProvider>();
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<NewRoomsStorage>(); });

    OnLogin<RoomInfosRepresentation>(project, 2,
                                     [](auto& rooms, auto& answer) { rooms.SetRoomInfos(answer.RoomInfos); });
    OnLogin<TournamentRepresentation>(project, 15,
                                      [](auto& week, auto& answer) { week.SetTournamentInfo(answer.TournamentInfo); });
    // Generic in the provider, so that both log-in steps below can share it. The answer has to
    // carry a UserRep.
    const auto noteAccount = [](auto& provider, const AuthenticateRes& answer) {
        provider.OnLoggedIn(answer.UserRep->UserId);
    };
    OnLogin<TournamentDataProvider>(project, 15, noteAccount);
    OnLogin<ArenaDataProvider>(project, 15, noteAccount);
}

}
