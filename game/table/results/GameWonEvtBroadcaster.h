#pragma once
#include "engine/core/Container.h"
#include "protocol/records/GameService.h"

namespace kivo {

class GameServerConnection;

// One event for a game that is won, whether by itself or with its last round. It comes before the round's summary is
// shown: for what must leave the table at once. Whoever counts games wants UserWinCountTracker, which also hears of
// those that ended while the player was away, and of none twice.
class GameWonEvtBroadcaster : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

    Event<const DataGameServer::GameWonEvt&> OnGameWon;

private:
    void GameWon(const DataGameServer::GameWonEvt& event);
    void RoundEnded(const DataGameServer::RoundEndedEvt& event);

    Ref<GameServerConnection> connection;
};

}
