/*
 * Brings the player from join data to an open table, with one attempt running at a time.
 * JoinNetworkGame connects to the game server, OnConnected asks for the seat, and OnJoined stores
 * the match and opens the table. Answers may come after an attempt is over, so hasEnded keeps them
 * from opening a table or reporting a failure. Fail and EndAttempt do the cleaning up, and the
 * stored data lets Reconnect start the same path again.
 */
#include "game/features/match/GameLauncher.h"
#include "engine/core/Scenes.h"
#include "game/features/match/AfterTheGame.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/table/board/BoardLoader.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "protocol/clients/JoinService.h"

namespace kivo {

// What one try needs between its callbacks. The launcher holds it weakly through running; the
// timer, and later the join request, keep it alive. Once hasEnded is set, it must not touch the
// game any more.
struct GameLauncher::Attempt {
    Ref<GameServerConnection> connection;
    JoinData joinData;
    User opponent;
    OnFail onFail;
    DebugControls debugControls;
    double startTime = Time::RealSinceStart();
    Run::Handle timer{};
    bool hasEnded = false;
};

void GameLauncher::JoinNetworkGame(const JoinData& gameJoinData, const User& opponentRep, const MatchData& matchData,
                                   OnFail onFail, const DebugControls& debugControls) {
    // A table has two seats, 0 and 1. Bad input is refused before anything is changed, so an
    // attempt already running goes on.
    if (!gameJoinData || !opponentRep || gameJoinData->SeatId < 0 || gameJoinData->SeatId > 1) {
        onFail.Run("failed join", ConnectFailReason::JOIN_RETURNED_FALSE);
        return;
    }
    container->Get<NetworkGameDataProvider>()->Data.MatchData = matchData;
    container->Get<GameSceneSetup>()->SetRoomByResourcePath(
        container->Get<RoomResourceMap>()->GetBoardString(matchData), true);

    // The previous attempt ends silently: its onFail isn't called, since a newer one takes its
    // place.
    EndAttempt();
    const auto attempt =
        std::make_shared<Attempt>(Attempt{container->Get<GameServerConnectionManager>()->CreateConnection(),
                                          gameJoinData, opponentRep, std::move(onFail), debugControls});
    running = attempt;
    // The timer keeps the attempt until the connection has answered.
    attempt->timer =
        Run::After(Constants::GAMESERVER_CONNECT_ATTEMPT_TIMEOUT,
                   {this, [this, attempt] { Fail(attempt, ConnectFailReason::FAILED_TO_CONNECT_TIMEOUT); }});
    // The attempt owns the connection, so this callback holds the attempt only weakly; a strong
    // pointer would make the two keep each other alive.
    attempt->connection->Connect(gameJoinData->GameServerURL,
                                 {this, [this, known = std::weak_ptr(attempt)](bool success) {
                                      if (const AttemptPtr still = known.lock())
                                          OnConnected(still, success);
                                  }});
}

void GameLauncher::LoadBoardAndJoin(const JoinData& gameJoinData, const User& opponentRep, const MatchData& matchData,
                                    OnFail onFail, const Ref<Object>& target, bool useLoadingDialog) {
    // Everything is captured by value, because loading the board may outlast the caller's
    // arguments. Without a current scene there is no loader, and the join starts at once.
    const auto join = [=, this] { JoinNetworkGame(gameJoinData, opponentRep, matchData, onFail); };
    if (Container* scene = Scenes::Current())
        scene->Get<BoardLoader>()->LoadBoard(matchData, BoardLoader::Done(this, join), useLoadingDialog, target);
    else
        join();
}

void GameLauncher::OnConnected(const AttemptPtr& attempt, bool success) {
    // Counted even if the attempt is already over, for instance when the connection comes up just
    // after the timeout.
    if (success)
        Analytics::Event(AnalyticsEvents::GameServerConnectSuccess,
                         {{"ConnectionTime", Time::RealSinceStart() - attempt->startTime},
                          {"GameServerURL", attempt->joinData->GameServerURL}});
    if (attempt->hasEnded)
        return;
    if (!success) {
        Banners::DisplayNotification(LocText::NOTIFICATION_CANTCONNECTGAMESERVER());
        return Fail(attempt, ConnectFailReason::FAILED_TO_CONNECT);
    }
    // From here on the timeout no longer applies. The handle is emptied first, so that EndAttempt
    // won't abort the same timer again if the join fails.
    std::exchange(attempt->timer, nullptr)->AbortAndKill();

    attempt->connection->PauseEventCallbacks(); // until the table stands
    DataGameServer::JoinGameReq request;
    request.GameId = attempt->joinData->GameId;
    request.SeatId = attempt->joinData->SeatId;
    request.ConnectionToken = attempt->joinData->GameConnectToken;
    request.DebugControls = attempt->debugControls;
    request.SenderClientVersion = Device::Current().applicationVersion;
    // With the timer gone, these two handlers are what keeps the attempt alive until the answer.
    attempt->connection->JoinService->JoinGame(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(this, [this, attempt](const DataGameServer::JoinGameRes& answer) { OnJoined(attempt, answer); })
        .OnFailed(this, [this, attempt] {
            Analytics::Event(AnalyticsEvents::GameServer_FailedToJoin);
            Fail(attempt, ConnectFailReason::FAILED_TO_JOIN);
        });
}

void GameLauncher::OnJoined(const AttemptPtr& attempt, const DataGameServer::JoinGameRes& answer) {
    if (attempt->hasEnded)
        return;
    // A success without a game state is a failure too, as the table is set up from that state.
    if (!answer.Success || !answer.GameState)
        return Fail(attempt, ConnectFailReason::JOIN_RETURNED_FALSE);

    // With two seats, 1 - seat is the other one: seat 0 gives 1, seat 1 gives 0.
    const int seat = attempt->joinData->SeatId, otherSeat = 1 - seat;
    auto settings = std::make_shared<GameLaunchSettings>(
        GameType::NETWORK, PlayerConfig{FIRST_CONTROLLER_ID, PlayerType::LOCAL, seat},
        PlayerConfig{SECOND_CONTROLLER_ID, PlayerType::NETWORK, otherSeat});
    settings->NetworkGameState = answer.GameState;
    settings->NetworkGameConfig = answer.GameConfig;
    settings->GamePrivateSeatState = answer.GamePrivateSeatState;

    auto* network = container->Get<NetworkGameDataProvider>();
    network->Data.SetGameJoinData(attempt->joinData);
    network->Data.SeatUserReps() = {{seat, container->Get<UserRepStorage>()->UserRepData()},
                                    {otherSeat, attempt->opponent}};
    network->Data.OpponentUserSeatId = otherSeat;
    // Read back, the records are copies that no screen of the menu shares.
    const auto store = [](auto* provider) {
        provider->SaveRestorationData();
        static_cast<void>(provider->RestoreData());
    };
    // The join data and both players must be set before this, or a later Reconnect would restore
    // an incomplete match.
    store(network);
    store(container->Get<TournamentDataProvider>());
    store(container->Get<ArenaDataProvider>());
    container->Get<MainMenuStartMatchMaking>()->Clear(); // a friend's invitation may have come first
    // The connection is handed over to the table. Emptying the attempt's own reference keeps
    // EndAttempt from removing a connection that is in play.
    OpenTable(settings, std::exchange(attempt->connection, nullptr));
}

// Several failures can hit one attempt, such as a timeout and then a refused connection; only the
// first gets past this check. The attempt is ended before onFail runs, so the caller may start a
// new one from there.
void GameLauncher::Fail(const AttemptPtr& attempt, ConnectFailReason reason) {
    if (attempt->hasEnded)
        return;
    EndAttempt();
    attempt->onFail.Run("failed join", reason);
}

void GameLauncher::EndAttempt() {
    const AttemptPtr attempt = std::exchange(running, {}).lock();
    // Nothing is left to do when the attempt has expired or was ended before. The flag is set
    // before the connection is removed, so a callback caused by the removal finds the attempt
    // over.
    if (!attempt || std::exchange(attempt->hasEnded, true))
        return;
    if (const Run::Handle timer = std::exchange(attempt->timer, nullptr))
        timer->Abort();
    container->Get<GameServerConnectionManager>()->RemoveConnection(std::exchange(attempt->connection, nullptr));
}

// Uses the stored match to join again. Without join data, the caller gets its failure at once.
void GameLauncher::Reconnect(OnFail onFail) {
    const NetworkGameData& game = container->Get<NetworkGameDataProvider>()->Data;
    if (const JoinData joinData = game.GameJoinData()) {
        // A server on this machine has its tables beside it, at another port perhaps than when the game was stored.
        std::string& table = joinData->GameServerURL;
        const std::string& mainServer = container->Get<MainServerConnection>()->CurrentUrl();
        // Only when both addresses are unencrypted is everything before the last slash taken from
        // the main server; the table's own last part stays.
        if (table.starts_with("ws://") && mainServer.starts_with("ws://"))
            table.replace(0, table.rfind('/'), mainServer, 0, mainServer.rfind('/'));
        return JoinNetworkGame(joinData, game.OpponentUserRep(), game.MatchData.value_or(MatchData()),
                               std::move(onFail));
    }
    LogUtil::LogError("Trying to reconnect but there is no connection data.");
    onFail.Run("failed join", ConnectFailReason::FAILED_TO_CONNECT);
}

// The attempt ends first, so that a late join answer can't store the match again after it was
// removed.
void GameLauncher::ForgetGame() {
    EndAttempt();
    container->Get<NetworkGameDataProvider>()->RemoveRestorationData();
    container->Get<TournamentDataProvider>()->RemoveRestorationData();
    container->Get<ArenaDataProvider>()->RemoveRestorationData();
}

// Listeners are told last, when the stored match is already gone.
void GameLauncher::AbandonGame() {
    ForgetGame();
    container->Get<MatchEvents>()->OnGameAbandoned.RaiseGuarded("abandoned game");
}

}
