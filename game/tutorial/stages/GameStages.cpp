/*
 * Connects the script with the card table: each step passes one order to the game, the piles, the
 * hand or the scripted opponent, or waits for the game to reach some state. Waiting is done in two
 * ways. Some steps look at the game in each Tick, others set a flag from a callback. The steps
 * don't check whether an order suits the moment, so the script has to put them in a fitting
 * sequence.
 */
#include "game/tutorial/stages/GameStages.h"
#include "game/cards/CardStringParser.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hints/MoveIndicationController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"
#include "game/tutorial/match/TutorialGameController.h"
#include "game/tutorial/match/TutorialGameLauncher.h"

namespace kivo {

void TutorialStage_StartTutorialGame::Begin() {
    The<TutorialGameLauncher>().LaunchTutorial();
}

void TutorialStage_SetupTutorialGame::Begin() {
    The<TutorialGameController>().SetupGame(playerCards, discardCard,
                                            Callback<>(this, [this] { _initialAnimationComplete = true; }));
}

// --- waiting

void TutorialGameStage::Begin() {
    (*scene)(game);
}

TutorialStage::Result TutorialStage_WaitForPlayerState::Tick(float) {
    // Index 0 is the seat of the local player. A controller of another type there makes the cast
    // throw. The state is compared at each Tick, so one that comes and goes between two of them is
    // missed.
    const auto& player = dynamic_cast<ControllerUser&>(*game->GetControllerByIndex(0));
    return DoneWhen(player.TurnState == expectedState);
}

TutorialStage::Result TutorialStage_WaitControllerTurn::Tick(float) {
    return DoneWhen(game->GetCurrentControllerId() == targetController);
}

void TutorialStage_WaitForControllerTurnStart::Begin() {
    // Listens for a turn that starts from now on; a turn already running doesn't count.
    listening =
        The<GameController>().OnControllerTurnAfter.Watch(Callback<int, bool>(this, [this] { started = true; }));
}

TutorialStage::Result TutorialStage_WaitForControllerState::Tick(float) {
    // Looks at whoever has the turn, not at the player in particular, and is content with any
    // state on the list.
    const ControllerTurnState state = game->GetCurrentController()->TurnState;
    return DoneWhen(std::find(states.begin(), states.end(), state) != states.end());
}

TutorialStage::Result TutorialStage_WaitForGameEnd::Tick(float) {
    return DoneWhen(game->GameStage == GameStage::DONE);
}

// --- what the player may do

void TutorialStage_UserControllerEndTurn::Begin() {
    auto& game = The<GameController>();
    // With -1 the game's own order stands. Another id has to be scheduled before EndTurn, which
    // passes the turn on. The cast demands that the turn is the user's.
    if (nextControllerId != -1)
        game.ScheduleNextController(nextControllerId);
    dynamic_cast<ControllerUser&>(*game.GetCurrentController()).EndTurn();
}

void TutorialStage_SetNextStockCard::Begin() {
    The<StockPile>().SetNextCard(nextStockCard);
}

void TutorialStage_SetHandCardAllowedToPick::Begin() {
    The<HandCardsController>().SetCardAllowedToPick(allowedCard);
}

void TutorialStage_ToggleForceCardToLastPosition::Begin() {
    The<HandCardsController>().ForceCardToLastPosition = toggle;
}

void TutorialStage_ToggleStockAndDiscard::Begin() {
    // Sets all three permissions at once, so a step that means to change one must repeat the other
    // two.
    The<StockPile>().SetAllowPick(stockPickEnabled);
    The<DiscardPile>().SetAllowDrop(discardDropEnabled);
    The<DiscardPile>().SetAllowPick(discardPickEnabled);
}

void TutorialStage_ToggleIndications::Begin() {
    The<MoveIndicationController>().ToggleIndications(enabled);
}

// --- the opponent and the end

void TutorialStage_OpponentFakeDrawFromStock::Begin() {
    The<TutorialGameController>().TutorialOpponent().DrawFromStock();
}

void TutorialStage_OpponentFakeDrawFromDiscard::Begin() {
    The<TutorialGameController>().TutorialOpponent().DrawFromDiscard();
}

void TutorialStage_OpponentFakeDiscard::Begin() {
    The<TutorialGameController>().TutorialOpponent().DiscardCard(cardToDiscard);
}

void TutorialStage_PerformFakeKnockGin::Begin() {
    std::vector<CardList> groups;
    // Each group gets a block of ten ids so that its cards differ from those of the others: three
    // groups start at 200, 210 and 220. The deadwood starts at 300, which leaves room for ten
    // groups of up to ten cards.
    int firstId = 200;
    for (const std::string& group : opponentGroups) {
        groups.push_back(CardStringParser::ParseClientCards(group, firstId));
        firstId += 10;
    }
    The<TutorialGameController>().PerformFakeKnockGin(groups, CardStringParser::ParseClientCards(opponentDeadwood, 300),
                                                      playerPoints, opponentPoints,
                                                      Callback<>(this, [this] { done = true; }));
}

}
