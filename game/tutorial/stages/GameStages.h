/*
 * Gives a lesson the steps that set up a scripted card game, watch it, limit what the player may
 * do and act for the opponent. The settings of a step come in through its constructor while the
 * script is being written; the work starts in Begin, when the step's turn comes. A step that
 * overrides Tick holds up the script until its condition is met, be it a flag of its own or a look
 * at the game; the others take Tick from TutorialStage. So a step that merely starts a move needs
 * a waiting step after it before the script can rely on the result.
 */
#pragma once
#include "game/cards/Card.h"
#include "game/table/players/ControllerBase.h"
#include "game/tutorial/stages/Places.h"

namespace kivo {

class GameController;

class TutorialStage_StartTutorialGame : public TutorialStage {
public:
    void Begin() override;
};

// Deals, and waits until the cards lie. Like the opponent's steps it fails in any other game than the scripted one.
class TutorialStage_SetupTutorialGame : public TutorialStage {
public:
    // The hand is taken by value and moved in, so the step owns its cards and the caller's list
    // may be gone by the time Begin runs.
    TutorialStage_SetupTutorialGame(CardList playerCards, Card discardCard)
        : playerCards(std::move(playerCards))
        , discardCard(discardCard) {}
    void Begin() override;
    Result Tick(float) override { return DoneWhen(_initialAnimationComplete); }

private:
    CardList playerCards;
    Card discardCard;
    // Tick does nothing but read this, so the script stands still until the deal has set it.
    bool _initialAnimationComplete = false;
};

// --- waiting

// Base of the steps that watch the game at the card table.
class TutorialGameStage : public TutorialStage {
public:
    // The steps derived here override Tick alone and so run this Begin. One that brings its own
    // Begin replaces it and has to call it.
    void Begin() override;

protected:
    Ref<GameController> game;
};

class TutorialStage_WaitForPlayerState : public TutorialGameStage {
public:
    explicit TutorialStage_WaitForPlayerState(ControllerTurnState expectedState)
        : expectedState(expectedState) {}
    Result Tick(float deltatime) override;

private:
    ControllerTurnState expectedState;
};

class TutorialStage_WaitControllerTurn : public TutorialGameStage {
public:
    // Takes the number of a controller, where the steps next to it take turn states.
    explicit TutorialStage_WaitControllerTurn(int targetController)
        : targetController(targetController) {}
    Result Tick(float deltatime) override;

private:
    int targetController;
};

class TutorialStage_WaitForControllerTurnStart : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override { return DoneWhen(started); }
    // Stopping the subscription here keeps the start of a later turn from reaching a step that is
    // already over.
    void End() override { listening.Stop(); }
    // A cancelled step has to let go of the subscription as well, so both ways out run the same
    // code.
    void Cancel() override { End(); }

private:
    Subscription listening;
    bool started = false;
};

class TutorialStage_WaitForControllerState : public TutorialGameStage {
public:
    // Takes a list of states, where TutorialStage_WaitForPlayerState takes exactly one.
    explicit TutorialStage_WaitForControllerState(std::vector<ControllerTurnState> states)
        : states(std::move(states)) {}
    Result Tick(float deltatime) override;

private:
    std::vector<ControllerTurnState> states;
};

class TutorialStage_WaitForGameEnd : public TutorialGameStage {
public:
    Result Tick(float deltatime) override;
};

// --- what the player may do

class TutorialStage_UserControllerEndTurn : public TutorialStage {
public:
    explicit TutorialStage_UserControllerEndTurn(int nextControllerId = -1) // -1: whoever is next
        : nextControllerId(nextControllerId) {}
    void Begin() override;

private:
    int nextControllerId;
};

// Until there is a next card, the stock can't be drawn from.
class TutorialStage_SetNextStockCard : public TutorialStage {
public:
    explicit TutorialStage_SetNextStockCard(Card nextStockCard)
        : nextStockCard(nextStockCard) {}
    void Begin() override;

private:
    Card nextStockCard;
};

class TutorialStage_SetHandCardAllowedToPick : public TutorialStage {
public:
    // An empty optional stands for no card, so no Card value has to be reserved for that meaning.
    explicit TutorialStage_SetHandCardAllowedToPick(std::optional<Card> allowedCard = {}) // none: no card at all
        : allowedCard(allowedCard) {}
    void Begin() override;

private:
    std::optional<Card> allowedCard;
};

class TutorialStage_ToggleForceCardToLastPosition : public TutorialStage {
public:
    explicit TutorialStage_ToggleForceCardToLastPosition(bool toggle)
        : toggle(toggle) {}
    void Begin() override;

private:
    bool toggle;
};

class TutorialStage_ToggleStockAndDiscard : public TutorialStage {
public:
    // Three bools in a row are easily swapped: picking from the stock, picking from the discard
    // pile, dropping on the discard pile. A script gives all three each time, even if it wants to
    // change just one.
    TutorialStage_ToggleStockAndDiscard(bool stockPickEnabled, bool discardPickEnabled, bool discardDropEnabled)
        : stockPickEnabled(stockPickEnabled)
        , discardPickEnabled(discardPickEnabled)
        , discardDropEnabled(discardDropEnabled) {}
    void Begin() override;

private:
    bool stockPickEnabled, discardPickEnabled, discardDropEnabled;
};

class TutorialStage_ToggleIndications : public TutorialStage {
public:
    explicit TutorialStage_ToggleIndications(bool enabled)
        : enabled(enabled) {}
    void Begin() override;

private:
    bool enabled;
};

// --- the opponent and the end. What the opponent does takes its time: wait for the player's state.

class TutorialStage_OpponentFakeDrawFromStock : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_OpponentFakeDrawFromDiscard : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_OpponentFakeDiscard : public TutorialStage {
public:
    explicit TutorialStage_OpponentFakeDiscard(Card cardToDiscard)
        : cardToDiscard(cardToDiscard) {}
    void Begin() override;

private:
    Card cardToDiscard;
};

// Ends the round after the player has pressed knock or gin; cards are written as "11h 11c 11s".
class TutorialStage_PerformFakeKnockGin : public TutorialStage {
public:
    // Each group is one string, so "11h 11c 11s" is a single entry of the vector and not three,
    // while the whole deadwood shares one string. Of the two numbers the player's points come
    // first.
    TutorialStage_PerformFakeKnockGin(std::vector<std::string> opponentGroups, std::string opponentDeadwood,
                                      int playerPoints, int opponentPoints)
        : opponentGroups(std::move(opponentGroups))
        , opponentDeadwood(std::move(opponentDeadwood))
        , playerPoints(playerPoints)
        , opponentPoints(opponentPoints) {}
    void Begin() override;
    Result Tick(float) override { return DoneWhen(done); }

private:
    std::vector<std::string> opponentGroups;
    std::string opponentDeadwood;
    int playerPoints, opponentPoints;
    bool done = false;
};

}
