/*
 * Turns the opponent's moves into entries of the move queue, so that they are shown in order and
 * the turn ends only after them. The network controller subscribes to the game server's events and
 * queues a draw, a discard or a pass for each. What the next player may do is set in a queued
 * callback just before TurnDone, not when the event arrives.
 */
#include "game/table/players/ControllerOpponent.h"
#include "game/cards/ServerCardExtensions.h"
#include "game/localization/LocText.h"
#include "game/net/GameServerConnection.h"
#include "game/table/controls/PassButton.h"
#include "game/table/hud/BroadcastText.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "protocol/clients/GameService.h"

namespace kivo {

KIVO_COMPONENT(ControllerNetwork)
KIVO_COMPONENT(ControllerTutorial)

static constexpr float pauseAfterDraw = 1, pauseAfterPass = 1; // seconds

void ControllerOpponent::QueueDiscard(const Card& card, const std::optional<Card>& nextStockCard) {
    moveQueue->AppendOpponentDiscardingCard(card, nextStockCard);
    moveQueue->AppendCallback(Callback<>(this, [this] {
        // After a discard the next player may take the card, so this has to be set before TurnDone
        // lets the turn loop go on.
        stateTracker->CanPickCardFromDiscardPile = true;
        TurnDone();
    }));
}

void ControllerNetwork::Inject(Container& c) {
    ControllerOpponent::Inject(c);
    c(connection, discardPile, stockPile, broadcastText, passButton);
}

void ControllerNetwork::Start() {
    auto& game = *connection->GameService;
    // Subscribing with this object as the owner ties the handlers to it.
    game.OnCardDrawn.Subscribe(this, &ControllerNetwork::OnCardDrawn);
    game.OnTurnEndedDiscardCard.Subscribe(this, &ControllerNetwork::OnTurnEndedDiscardCard);
    game.OnTurnEndedPass.Subscribe(this, &ControllerNetwork::OnTurnEndedPass);
}

void ControllerNetwork::OnCardDrawn(const DataGameServer::CardDrawnEvt& event) {
    if (event.Source == DataGameServer::CardPile::STOCK)
        moveQueue->AppendMovingCardFromStockToOpponent();
    else if (event.Source == DataGameServer::CardPile::DISCARD && discardPile->Count() > 0)
        moveQueue->AppendMovingCardFromDiscardToOpponent();
    // The pause is queued even if the discard pile was empty and no card moves.
    moveQueue->AppendDelay(pauseAfterDraw);
}

void ControllerNetwork::OnTurnEndedDiscardCard(const DataGameServer::TurnEndedDiscardCardEvt& event) {
    QueueDiscard(ToClientCard(*event.DiscardedCard), CardOrNone(event.NextStockPileCard));
}

void ControllerNetwork::OnTurnEndedPass(const DataGameServer::TurnEndedPassEvt& event) {
    // The next card is copied into the callback, which may run long after the event is gone.
    moveQueue->AppendCallback(Callback<>(this, [this, next = CardOrNone(event.NextStockPileCard)] {
        stockPile->SetNextCard(next);
        broadcastText->Broadcast(LocText::IN_GAME_MIDDLE_OF_SCREEN_PLAYER_PASSED());
    }));
    moveQueue->AppendDelay(pauseAfterPass);
    // Queued as a second callback so that the message stands for a second before the turn passes
    // on. Tracker and button get the same permission, and both have it before TurnDone.
    moveQueue->AppendCallback(Callback<>(
        this, [this, mayPass = bool(event.NextAllowPass), mayTake = bool(event.NextDrawFromDiscardPileAllowed)] {
            stateTracker->CanPickCardFromDiscardPile = mayTake;
            stateTracker->SetPassEnabled(mayPass);
            passButton->SetPassEnabled(mayPass);
            TurnDone();
        }));
}

}
