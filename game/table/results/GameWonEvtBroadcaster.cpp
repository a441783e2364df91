#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/net/GameServerConnection.h"
#include "protocol/clients/GameService.h"

namespace kivo {

void GameWonEvtBroadcaster::Inject(Container& c) {
    c(connection);
}

void GameWonEvtBroadcaster::Initialize() {
    connection->GameService->OnGameWon.Subscribe(this, &GameWonEvtBroadcaster::GameWon);
    connection->GameService->OnRoundEnded.Subscribe(this, &GameWonEvtBroadcaster::RoundEnded);
}

void GameWonEvtBroadcaster::GameWon(const DataGameServer::GameWonEvt& event) {
    OnGameWon.RaiseGuarded("won game", event);
}

void GameWonEvtBroadcaster::RoundEnded(const DataGameServer::RoundEndedEvt& event) {
    if (event.GameWon)
        GameWon(*event.GameWon);
}

}
