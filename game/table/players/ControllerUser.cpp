/*
 * Turns what the player does with the piles and buttons into events for the rest of the game, one
 * turn at a time. Start connects the handlers; StartThink opens the piles for a turn and
 * FinishTurn closes them. In between, TurnState decides which handlers act: taking a card or
 * passing counts only in DRAW, a discard, knock or gin only in DISCARD. An accepted move raises
 * its event, and one that ends the turn then calls TurnDone.
 */
#include "game/table/players/ControllerUser.h"
#include "engine/core/Format.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/PassButton.h"
#include "game/table/game/JustGinHelper.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"

namespace kivo {

KIVO_COMPONENT(ControllerUser)

void ControllerUser::Inject(Container& c) {
    c(heldCards, hand, discardPile, stockPile, passButton, knockGinButton, stateTracker, justGin);
}

void ControllerUser::Start() {
    discardPile->CardRemoved.Subscribe(this, &ControllerUser::OnDiscardCardRemoved);
    discardPile->CardDropped.Subscribe(this, &ControllerUser::CardDropped);
    stockPile->CardRemoved.Subscribe(this, &ControllerUser::OnStockCardRemoved);
    hand->OnCardsUpdated.Subscribe(this, &ControllerUser::UpdateKnockGinButtonState);
    passButton->PassRequested.Subscribe(this, &ControllerUser::Pass);
    passButton->PassToggled.Subscribe(this, &ControllerUser::PassToggled);
    knockGinButton->KnockOrGinRequested.Subscribe(this, &ControllerUser::KnockOrGin);
    UpdateKnockGinButtonState();
    SetInteractionsActive(false, false, false);
}

void ControllerUser::SetInteractionsActive(bool discardPick, bool discardDrop, bool stockPick) {
    Log::Info(Format("Pick discard: {0}, drop discard: {1}, pick stock: {2}", discardPick, discardDrop, stockPick));
    discardPile->SetAllowPick(discardPick);
    discardPile->SetAllowDrop(discardDrop);
    stockPile->SetAllowPick(stockPick);
}

void ControllerUser::StartThink() {
    heldCards->SetCardMoveProvider(this);
    ControllerBase::StartThink();
    if (hand->HoldsDrawnCard()) { // a game taken up again after the draw
        TurnState = ControllerTurnState::DISCARD;
        SetInteractionsActive(false, true, false);
    } else // the first card of a round is taken or passed before anybody draws
        SetInteractionsActive(stateTracker->CanPickCardFromDiscardPile, false, !passButton->PassEnabled());
    UpdateKnockGinButtonState();
}

void ControllerUser::FinishTurn() {
    if (heldCards->CheckerBeingHeldSource() == discardPile) // too late to take it: another finger has passed
        heldCards->RevertHeldCard();
    SetInteractionsActive(false, false, false);
    // Cleared after the revert above, so a held card goes back while this object still provides
    // the moves.
    heldCards->ClearCardMoveProvider();
    ControllerBase::FinishTurn();
    UpdateKnockGinButtonState();
}

void ControllerUser::CardTaken(const GameCardRef& card, Event<GameCardRef>& told) {
    if (TurnState != ControllerTurnState::DRAW)
        return;
    // The state moves on before listeners hear of the card, so a second removal during the event
    // returns at the check above.
    TurnState = ControllerTurnState::DISCARD;
    told.RaiseGuarded("drawn card", card);
    SetInteractionsActive(false, true, false);
    UpdateKnockGinButtonState();
}

void ControllerUser::CardDropped(const GameCardRef& card) {
    if (TurnState != ControllerTurnState::DISCARD)
        return;
    CardDiscarded.RaiseGuarded("discarded card", card);
    TurnDone();
}

void ControllerUser::Pass() {
    if (TurnState != ControllerTurnState::DRAW)
        return;
    PassRequested.RaiseGuarded("pass");
    // Leaving DRAW before TurnDone means that another pass or a card removal arriving during it is
    // dropped.
    TurnState = ControllerTurnState::DISCARD;
    TurnDone();
}

void ControllerUser::PassToggled(bool shown) {
    // A pass button that appears during the turn closes the stock, as StartThink would have done.
    // When it goes away, nothing is reopened here.
    if (shown && stockPile->AllowPick())
        stockPile->SetAllowPick(false);
}

void ControllerUser::KnockOrGin() {
    if (TurnState != ControllerTurnState::DISCARD)
        return;
    // The hand is asked again at the press, whatever the button showed; on a refusal the turn goes
    // on.
    if (!hand->CanKnockOrGin()) {
        Log::Error("Knock or gin requested when we shouldn't be allowed to perform it.");
        return;
    }
    KnockOrGinRequested.RaiseGuarded("knock or gin");
    TurnDone();
}

void ControllerUser::UpdateKnockGinButtonState() {
    if (TurnState != ControllerTurnState::DISCARD)
        return knockGinButton->Hide();
    // Gin is tested first: it is shown in each mode, while a mere knock stays hidden in a JustGin
    // game.
    if (hand->CanGin())
        return knockGinButton->ShowGin();
    if (!hand->CanKnockOrGin())
        return knockGinButton->Hide();
    if (!justGin->IsPlayingJustGinGameNow())
        return knockGinButton->ShowKnock();
    knockGinButton->Hide();
    Log::Info("Not showing knockGinButton when user can Knock, because game mode is JustGin");
}

}
