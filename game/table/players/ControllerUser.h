#pragma once
#include "game/table/cards/ICardView.h"
#include "game/table/interfaces/GameStateTracker.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/players/ControllerBase.h"

namespace kivo {

class DiscardPile;
class HandCardsController;
class JustGinHelper;
class KnockGinButton;
class PassButton;
class StockPile;

// The player at this screen: touches on piles and buttons become moves, and each move is told as an event.
class ControllerUser : public ControllerBase, public ICardMoveProvider {
public:
    void Inject(Container& c) override;
    void Start() override;

    void StartThink() override;
    void FinishTurn() override;
    void EndTurn() { TurnDone(); }
    void ResetTurnFlag() { FinishTurn(); } // the round is over: no other turn follows, and the piles close
    void SetInteractionsActive(bool discardPick, bool discardDrop, bool stockPick);
    void UpdateKnockGinButtonState();

    Event<GameCardRef> CardTakenFromStockPile, CardTakenFromDiscardPile, CardDiscarded;
    Event<> PassRequested, KnockOrGinRequested;

private:
    void OnStockCardRemoved(const GameCardRef& card) { CardTaken(card, CardTakenFromStockPile); }
    void OnDiscardCardRemoved(const GameCardRef& card) { CardTaken(card, CardTakenFromDiscardPile); }
    void CardTaken(const GameCardRef& card, Event<GameCardRef>& told);
    void CardDropped(const GameCardRef& card);
    void Pass();
    void PassToggled(bool shown);
    void KnockOrGin();

    GameHeldCardController* heldCards = nullptr;
    HandCardsController* hand = nullptr;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    PassButton* passButton = nullptr;
    KnockGinButton* knockGinButton = nullptr;
    GameStateTracker* stateTracker = nullptr;
    JustGinHelper* justGin = nullptr;
};

}
