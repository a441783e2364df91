/*
 * Both server events end in GameWon, which compares the game's id with EndToldOf and raises
 * OnGameWon only for a game that is not yet marked.
 */
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/net/GameServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "protocol/clients/GameService.h"

namespace kivo {

void GameWonEvtBroadcaster::Inject(Container& c) {
    c(connection, network);
}

void GameWonEvtBroadcaster::Initialize() {
    connection->GameService->OnGameWon.Subscribe(this, &GameWonEvtBroadcaster::GameWon);
    connection->GameService->OnRoundEnded.Subscribe(this, &GameWonEvtBroadcaster::RoundEnded);
}

void GameWonEvtBroadcaster::GameWon(const DataGameServer::GameWonEvt& event) {
    NetworkGameData& game = network->Data;
    const std::string id = game.GameJoinData()->GameId;
    if (game.EndToldOf == id)
        return;
    // The mark is set before the event goes out, so a repeat that arrives while listeners run
    // stops at the check above.
    game.EndToldOf = id;
    if (network->HasRestorationData()) // not so for a game that was given up
        network->SaveRestorationData();
    OnGameWon.RaiseGuarded("won game", event);
}

void GameWonEvtBroadcaster::RoundEnded(const DataGameServer::RoundEndedEvt& event) {
    if (event.GameWon)
        GameWon(*event.GameWon);
}

}
