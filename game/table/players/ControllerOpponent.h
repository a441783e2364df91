#pragma once
#include "game/cards/Card.h"
#include "game/table/interfaces/GameStateTracker.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/players/ControllerBase.h"
#include "protocol/records/GameService.h"

namespace kivo {

class BroadcastText;
class DiscardPile;
class GameServerConnection;
class PassButton;
class StockPile;

// Somebody whose moves are shown one after the other.
class ControllerOpponent : public ControllerBase {
public:
    void Inject(Container& c) override { c(moveQueue, stateTracker); }

protected:
    // Throws a card, and the turn is over.
    void QueueDiscard(const Card& card, const std::optional<Card>& nextStockCard);

    AutoMoveQueue* moveQueue = nullptr;
    GameStateTracker* stateTracker = nullptr;
};

// The player on the other side of a network game, as the game server tells of him. It tells each player only of the
// other one.
class ControllerNetwork : public ControllerOpponent {
public:
    void Inject(Container& c) override;
    void Start() override;

    int SeatId = 0;

private:
    void OnCardDrawn(const DataGameServer::CardDrawnEvt& event);
    void OnTurnEndedDiscardCard(const DataGameServer::TurnEndedDiscardCardEvt& event);
    void OnTurnEndedPass(const DataGameServer::TurnEndedPassEvt& event);

    Ref<GameServerConnection> connection;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    BroadcastText* broadcastText = nullptr;
    PassButton* passButton = nullptr;
};

// The opponent of a scripted game: moves when told to.
class ControllerTutorial : public ControllerOpponent {
public:
    void DrawFromStock() { moveQueue->AppendMovingCardFromStockToOpponent(); }
    void DrawFromDiscard() { moveQueue->AppendMovingCardFromDiscardToOpponent(); }
    void DiscardCard(const Card& card) { QueueDiscard(card, std::nullopt); }
};

}
