#pragma once
#include "engine/core/Container.h"
#include "protocol/records/GameService.h"

namespace kivo {

class GameServerConnection;
class NetworkGameDataProvider;

// One event for a game that is won, whether by itself, with its last round (then before the round's summary is shown)
// or while the player was away. It comes once for each game, however often the player returns to its end.
class GameWonEvtBroadcaster : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

    Event<const DataGameServer::GameWonEvt&> OnGameWon;
    void GameWon(const DataGameServer::GameWonEvt& event);

private:
    void RoundEnded(const DataGameServer::RoundEndedEvt& event);

    Ref<GameServerConnection> connection;
    NetworkGameDataProvider* network = nullptr;
};

}
