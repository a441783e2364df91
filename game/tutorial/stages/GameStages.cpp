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

void TutorialGameStage::Inject(Container& c) {
    c(game);
}

TutorialGameController& TutorialGameStage::ScriptedGame() const {
    return dynamic_cast<TutorialGameController&>(*game);
}

ControllerTutorial& TutorialGameStage::Opponent() const {
    return ScriptedGame().TutorialOpponent();
}

void TutorialStage_StartTutorialGame::Inject(Container& c) {
    c(gameLauncher);
}
void TutorialStage_StartTutorialGame::Begin() {
    gameLauncher->LaunchTutorial();
}

void TutorialStage_SetupTutorialGame::Begin() {
    ScriptedGame().SetupGame(playerCards, discardCard, Callback<>(this, [this] { _initialAnimationComplete = true; }));
}

// --- waiting

TutorialStage::Result TutorialStage_WaitForPlayerState::Tick(float) {
    return DoneWhen(dynamic_cast<ControllerUser&>(*game->GetControllerByIndex(0)).TurnState == expectedState);
}

TutorialStage::Result TutorialStage_WaitControllerTurn::Tick(float) {
    return DoneWhen(game->GetCurrentControllerId() == targetController);
}

void TutorialStage_WaitForControllerTurnStart::Begin() {
    listening = game->OnControllerTurnAfter.Watch(Callback<int, bool>(this, [this] { started = true; }));
}

TutorialStage::Result TutorialStage_WaitForControllerState::Tick(float) {
    const ControllerTurnState state = game->GetCurrentController()->TurnState;
    return DoneWhen(std::find(states.begin(), states.end(), state) != states.end());
}

TutorialStage::Result TutorialStage_WaitForGameEnd::Tick(float) {
    return DoneWhen(game->GameStage == GameStage::DONE);
}

// --- what the player may do

void TutorialStage_UserControllerEndTurn::Begin() {
    if (nextControllerId != -1)
        game->ScheduleNextController(nextControllerId);
    dynamic_cast<ControllerUser&>(*game->GetCurrentController()).EndTurn();
}

void TutorialStage_SetNextStockCard::Inject(Container& c) {
    c(stock);
}
void TutorialStage_SetNextStockCard::Begin() {
    stock->SetNextCard(nextStockCard);
}

void TutorialStage_SetHandCardAllowedToPick::Inject(Container& c) {
    c(hand);
}
void TutorialStage_SetHandCardAllowedToPick::Begin() {
    hand->SetCardAllowedToPick(allowedCard);
}

void TutorialStage_ToggleForceCardToLastPosition::Inject(Container& c) {
    c(hand);
}
void TutorialStage_ToggleForceCardToLastPosition::Begin() {
    hand->ForceCardToLastPosition = toggle;
}

void TutorialStage_ToggleStockAndDiscard::Inject(Container& c) {
    c(stock, discard);
}
void TutorialStage_ToggleStockAndDiscard::Begin() {
    stock->SetAllowPick(stockPickEnabled);
    discard->SetAllowDrop(discardDropEnabled);
    discard->SetAllowPick(discardPickEnabled);
}

void TutorialStage_ToggleIndications::Inject(Container& c) {
    c(indications);
}
void TutorialStage_ToggleIndications::Begin() {
    indications->ToggleIndications(enabled);
}

// --- the opponent and the end

void TutorialStage_OpponentFakeDrawFromStock::Begin() {
    Opponent().DrawFromStock();
}

void TutorialStage_OpponentFakeDrawFromDiscard::Begin() {
    Opponent().DrawFromDiscard();
}

void TutorialStage_OpponentFakeDiscard::Begin() {
    Opponent().DiscardCard(cardToDiscard);
}

void TutorialStage_PerformFakeKnockGin::Begin() {
    std::vector<CardList> groups;
    int firstId = 200;
    for (const std::string& group : opponentGroups) {
        groups.push_back(CardStringParser::ParseClientCards(group, firstId));
        firstId += 10;
    }
    ScriptedGame().PerformFakeKnockGin(groups, CardStringParser::ParseClientCards(opponentDeadwood, 300), playerPoints,
                                       opponentPoints, Callback<>(this, [this] { done = true; }));
}

}
