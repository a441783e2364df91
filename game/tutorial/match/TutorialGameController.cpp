/*
 * Plays a prepared card game for a tutorial: SetupGame lays out given cards and starts the game,
 * and PerformFakeKnockGin ends it with a summary built from given opponent cards and points. Both
 * continue in a callback handed to the table animations. OnStart has to come before either, since
 * it finds the user's controller that those callbacks use.
 */
#include "game/tutorial/match/TutorialGameController.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "game/table/board/TableCameras.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void TutorialGameController::Inject(Container& c) {
    GameController::Inject(c);
    c(dialogManager, heldCheckerController, gameLoseAnim, _tableAnimationsController);
    c(_discardPile, _stockPile, _handCardsController);
    c.WithId(_overTopUICamera, "OverTopUICamera").WithId(_raisedCardsCamera, "RaisedCardsCamera");
}

void TutorialGameController::OnStart() {
    _raisedCardsCamera->depth = 96;
    _overTopUICamera->depth = 97;
    heldCheckerController->Filter = this;
    // Seat 0 must be the user and seat 1 the tutorial's opponent; a cast to a reference throws
    // std::bad_cast for any other kind.
    _controllerUser = &dynamic_cast<ControllerUser&>(*GetControllerByIndex(0));
    _controllerTutorial = &dynamic_cast<ControllerTutorial&>(*GetControllerByIndex(1));
    SeatPoints = {0, 0};
}

void TutorialGameController::Update() {
    if (!Input::WasKeyPressed(static_cast<Key>('r')) || !Device::Current().isDebugBuild)
        return;
    // The settings are captured by value, so the new scene gets its own copy and does not depend
    // on this object, which belongs to the scene being replaced.
    Scenes::Load(Scenes::ActiveName(), [again = *gameLaunchSettings](Container& scene) {
        scene.Bind<GameLaunchSettings>().From(std::make_shared<GameLaunchSettings>(again));
    });
}

void TutorialGameController::SetupGame(const CardList& playerCards, const Card& discardCard, Callback<> onGameReady) {
    const GameCards hand = _handCardsController->SpawnInitialCards(playerCards);
    const GameCardRef upCard = _discardPile->AddCardToPileTop(discardCard, false);
    const GameCards stock = _stockPile->SpawnFakeStack(stockCards);
    _tableAnimationsController->PlayRoundStartAnimation(hand, stock, upCard, false,
                                                        Callback<>(this, [this, onGameReady = std::move(onGameReady)] {
                                                            // The game starts before onGameReady runs, so the
                                                            // caller's next step finds it under way.
                                                            StartGame(true, _controllerUser->ControllerId, 0);
                                                            onGameReady();
                                                        }));
}

void TutorialGameController::PerformFakeKnockGin(const std::vector<CardList>& opponentGroups,
                                                 const CardList& opponentDeadwood, int playerPoints, int opponentPoints,
                                                 Callback<> onDone) {
    OnRoundEnded();
    constexpr int ginBonus = 25;
    const GameCardRef knockCard = _handCardsController->GetCardToKnock();
    // The knock card goes into the summary on its own, so it is taken out of whichever group or
    // deadwood holds it. The list is passed by value, which leaves the caller's list as it was.
    const auto withoutKnockCard = [&](GameCards cards) {
        std::erase(cards, knockCard);
        return ToCardArray(cards);
    };

    RoundSummaryParameters round;
    for (const GameCards& group : _handCardsController->GetGroups())
        round.BeforePlayerGroups.push_back(withoutKnockCard(group));
    round.BeforePlayerDeadwood = withoutKnockCard(_handCardsController->GetDeadwood());
    // Before and after are the same on both sides, so the summary shows no card changing its
    // group.
    round.AfterPlayerGroups = round.BeforePlayerGroups;
    round.AfterPlayerDeadwood = round.BeforePlayerDeadwood;
    round.BeforeOpponentGroups = round.AfterOpponentGroups = opponentGroups;
    round.BeforeOpponentDeadwood = round.AfterOpponentDeadwood = opponentDeadwood;
    round.KnockCard = knockCard;
    round.PlayerWins = true;
    round.PlayerPoints = playerPoints;
    round.OpponentPoints = opponentPoints;
    round.GinPoints = _handCardsController->CanGin() ? ginBonus : 0;
    round.GameEnds = true;
    // Seat 0 gets the difference in points plus the bonus: 5 against 30 without gin gives 25, and
    // 0 against 30 with gin gives 30 - 0 + 25 = 55.
    SeatPoints = {opponentPoints - playerPoints + round.GinPoints, 0};

    _tableAnimationsController->PlayRoundSummaryAnimation(round, Callback<>(this, [this, onDone = std::move(onDone)] {
                                                              OnGameWon(_controllerUser->ControllerId);
                                                              onDone();
                                                          }));
}

void TutorialGameController::OnGameWon(int controllerId) {
    GameController::OnGameWon(controllerId);
    // The pointer cast yields null, and so false, when the winner is not a ControllerUser.
    const bool playerWon = dynamic_cast<ControllerUser*>(GetController(controllerId));
    const bool sameKind = typeid(*GetControllerByIndex(0)) == typeid(*GetControllerByIndex(1));
    const Callback<> showEnd(this, &TutorialGameController::ShowWinScreen);
    // The losing animation is for a user beaten by another kind of controller. If both seats have
    // the same kind, the end screen just follows after the short delay, and after a user's win it
    // follows after the longer one.
    if (!playerWon && !sameKind)
        gameLoseAnim->PlayAnimation(showEnd);
    else
        RunAfter(playerWon ? 3.0f : 0.5f, showEnd);
}

void TutorialGameController::ShowWinScreen() {
    dialogManager->CreateDialog("UI/GameEndSingleplayerDialog");
}

}
