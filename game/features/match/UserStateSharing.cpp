/*
 * Reports the player's whereabouts to the main server. The three public setters choose a scene
 * state and pass through SetState, which builds the request; only the in-game one adds the room
 * and the bet.
 */
#include "game/features/match/UserStateSharing.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/UserStateSharingService.h"

namespace kivo {

namespace Whereabouts = DataMainServer::UserStateSharing;

void UserStateSharing::Inject(Container& c) {
    c(connection);
}

void UserStateSharing::SetMenuState() {
    SetState(Whereabouts::UserSceneState::IN_MENUS);
}

void UserStateSharing::SetInGameState(std::int64_t betCoins, const std::string& roomId) {
    Whereabouts::UserGameState game;
    game.RoomId = roomId;
    game.BetCoins = betCoins;
    SetState(Whereabouts::UserSceneState::IN_GAME, game);
}

void UserStateSharing::SetSpectatingState() {
    SetState(Whereabouts::UserSceneState::SPECTATING);
}

void UserStateSharing::SetState(Whereabouts::UserSceneState scene, const Shared<Whereabouts::UserGameState>& game) {
    // A state set without an authenticated connection is dropped, not queued, so a caller has to
    // set it again later.
    if (!connection->IsConnected() || !connection->IsAuthenticated())
        return;
    LogUtil::Log("UserState: {0}", scene);
    Whereabouts::SetUserStateReq request;
    request.State.Edit().State = scene;
    if (game)
        request.State->GameState = game;
    // Nobody waits for the answer, and the empty handler lets a failure pass in silence.
    connection->UserStateSharingService->SetUserState(request).NotSettingTargetOnPurpose().OnFailed([] {});
}

}
