/*
 * Declares how a match played over the network is driven: private handlers take the server's
 * events for rounds, draws and the win, and the parts of the table they work with are held as
 * pointers. What has happened so far is kept in gameWon, hasRoundStarted and roundsBegun, and the
 * first two can be read from outside. A subclass supplies its reaction to a win through
 * OnNetworkGameWon and can reach the protected members.
 */
#pragma once
#include "game/table/game/GameController.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/table/rounds/RoundSummaryParameters.h"

namespace kivo {

class AutoMoveQueue;
class ControllerUser;
class DiscardPile;
class GameHeldCardController;
class GameServerConnection;
class GameServerDisconnectHandler;
class GameStateTracker;
class GameWonEvtBroadcaster;
class HandCardsController;
class IGameCardFactory;
class KnockGinButton;
class NextRoundTimer;
class OutOfCardsPrompt;
class PassButton;
class StockPile;
class SummaryPointsController;
class TableAnimationsController;
class TimeoutMultiClock;

// Shows what the game server tells of a match: the table as it stands when the player joins, each deal, each summary
// and the winner. While a deal or a summary plays, the server's events wait.
class NetworkGameControllerBase : public GameController, public INetworkGame {
public:
    void Inject(Container& c) override;

    // Gives a reference to the member and not a copy, so a caller that wants to keep one event
    // must copy the Shared, or it sees whatever is stored there later.
    const Shared<DataGameServer::GameWonEvt>& GameWonEvt() const override { return gameWon; }
    // WaitForOpponentDialog asks this in each of its updates and closes once it is true, or once
    // GameStage has left CREATED.
    bool HasRoundStartedEvt() const { return hasRoundStarted; }

    // After a round's summary: the round, whether it has ended the game, the server's word, the deadwoods' difference.
    Event<const RoundSummaryParameters&, bool, const DataGameServer::RoundEndedEvt&, int> OnGameRoundEnded;

protected:
    void OnStart() override;
    // Pure virtual, so this class cannot be created by itself. The winner comes as a seat, which
    // is not to be mixed up with the controller id in WinnerControllerId.
    virtual void OnNetworkGameWon(int winnerSeat) = 0;

    // The pointers start as null, so a subclass must not use them before Inject has run.
    ControllerUser* user = nullptr;
    Ref<GameServerConnection> connection;
    HandCardsController* hand = nullptr;
    PassButton* passButton = nullptr;
    KnockGinButton* knockGinButton = nullptr;
    GameStateTracker* stateTracker = nullptr;

private:
    void RestoreGame(const DataGameServer::GameState& state);
    void RestoreRound(const DataGameServer::GameState& state);
    void BeginTurns(bool isStartTurn, int seat);
    void OnRoundStarted(const DataGameServer::RoundStartedEvt& event);
    void OnRoundEndedByKnock(const DataGameServer::RoundEndedEvt& event);
    void OnRoundEndedInDraw(const DataGameServer::RoundEndedInDrawEvt& event);
    void OnGameWonEvent(const DataGameServer::GameWonEvt& event);

    RoundSummaryParameters Summarise(const DataGameServer::RoundEndedEvt& event) const;
    void TakePoints(const std::vector<Shared<DataGameServer::PointsSnapshot>>& snapshots);
    void StopTurns();
    void ClearTable();
    void CountDown(const Shared<DataGameServer::NextRoundStartInfo>& next, double secondsGone);
    void DeclareWinner(const Shared<DataGameServer::GameWonEvt>& won);
    void HoldEvents();
    void ResumeEvents();

    Shared<DataGameServer::GameWonEvt> gameWon;
    bool hasRoundStarted = false;
    int roundsBegun = 0; // in this scene

    GameServerDisconnectHandler* disconnectHandler = nullptr;
    TimeoutMultiClock* clock = nullptr;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    NextRoundTimer* nextRoundTimer = nullptr;
    OutOfCardsPrompt* outOfCardsPrompt = nullptr;
    AutoMoveQueue* moveQueue = nullptr;
    IGameCardFactory* cardFactory = nullptr;
    GameHeldCardController* heldCards = nullptr;
    TableAnimationsController* animations = nullptr;
    SummaryPointsController* summaryPoints = nullptr;
    GameWonEvtBroadcaster* broadcaster = nullptr;
};

}
