#pragma once
#include "engine/core/Enum.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// DRAW: must take a card or pass. DISCARD: holds the drawn card and must discard, knock or go gin.
KIVO_ENUM(ControllerTurnState, IDLE, DRAW, DISCARD)

// One seat at the table. The turn loop lets it think; it says when its turn is over, exactly once.
class ControllerBase : public KivoBehaviour {
public:
    int ControllerId = 0;
    ControllerTurnState TurnState = ControllerTurnState::IDLE;

    // The turn loop's own; the second one declares this controller the winner.
    Callback<> TriggerTurnDone, TriggerWin;

    Event<ControllerBase&> OnTurnActive;     // a turn began
    Event<ControllerBase&> OnBeforeTurnDone; // it is about to end
    Event<ControllerBase&> OnTurnDone;       // it has ended, the next one hasn't begun

    virtual std::string ToString() const { return Type().name + " (id: " + std::to_string(ControllerId) + ")"; }
    virtual void SetupController(int controllerId) { ControllerId = controllerId; }
    virtual void StartThink();
    virtual void FinishTurn() { TurnState = ControllerTurnState::IDLE; }

protected:
    void TurnDone();
};

}
