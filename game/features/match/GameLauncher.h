#pragma once
#include "engine/core/Container.h"
#include "game/net/NetworkGameData.h"
#include "protocol/records/JoinService.h"

namespace kivo {

KIVO_ENUM(ConnectFailReason, FAILED_TO_CONNECT, FAILED_TO_CONNECT_TIMEOUT, FAILED_TO_JOIN, JOIN_RETURNED_FALSE)

// Takes the player to a table on a game server. Each attempt ends with the scene "Game", or with one call of onFail;
// one that was overtaken by a newer one, or by ForgetGame, just ends.
class GameLauncher : public Mortal {
public:
    using JoinData = Shared<NetworkGameData::JoinData>;
    using User = Shared<DataMainServer::UserRep>;
    using OnFail = Callback<ConnectFailReason>;
    using DebugControls = Shared<DataGameServer::JoinGameDebugControls>;

    void Inject(Container& c) { container = &c; }

    void JoinNetworkGame(const JoinData& gameJoinData, const User& opponentRep, const MatchData& matchData,
                         OnFail onFail, const DebugControls& debugControls = {});
    // The same once the table's pictures are there. Without the target, if one is given, nothing is joined.
    void LoadBoardAndJoin(const JoinData& gameJoinData, const User& opponentRep, const MatchData& matchData,
                          OnFail onFail, const Ref<Object>& target = {}, bool useLoadingDialog = true);
    void Reconnect(OnFail onFail); // to the game that NetworkGameDataProvider holds
    void ForgetGame();             // nothing returns to it: no attempt under way, no later start of the program
    void AbandonGame();            // the same, and tells that a running game is lost

private:
    struct Attempt;
    using AttemptPtr = std::shared_ptr<Attempt>;
    void OnConnected(const AttemptPtr& attempt, bool success);
    void OnJoined(const AttemptPtr& attempt, const DataGameServer::JoinGameRes& answer);
    void Fail(const AttemptPtr& attempt, ConnectFailReason reason);
    void EndAttempt();

    std::weak_ptr<Attempt> running; // one at a time
    Container* container = nullptr;
};

}
