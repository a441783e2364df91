/*
 * Opens and closes a turn; TriggerTurnDone comes last, so listeners of OnTurnDone are told before
 * the turn loop goes on.
 */
#include "game/table/players/ControllerBase.h"

namespace kivo {

void ControllerBase::StartThink() {
    TurnState = ControllerTurnState::DRAW;
    OnTurnActive.RaiseGuarded("beginning of a turn", *this);
}

void ControllerBase::TurnDone() {
    OnBeforeTurnDone.RaiseGuarded("end of a turn", *this);
    FinishTurn();
    OnTurnDone.RaiseGuarded("end of a turn", *this);
    TriggerTurnDone();
}

}
