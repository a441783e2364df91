#pragma once
#include "game/table/game/GameController.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/players/ControllerOpponent.h"

namespace kivo {

class ControllerUser;
class DialogManager;
class DiscardPile;
class GameLoseAnimController;
class HandCardsController;
class StockPile;
class TableAnimationsController;

// A game without a server, in which everything but the player's own moves follows a script: the deal, the stock, the
// opponent and the end.
class TutorialGameController : public GameController, public IGameHeldCardControllerFilter {
public:
    static constexpr int stockCards = 31;

    void Inject(Container& c) override;
    void Update() override;

    // The callback comes once the cards are dealt; the player's turn begins a frame later.
    void SetupGame(const CardList& playerCards, const Card& discardCard, Callback<> onGameReady);
    // The player has pressed knock or gin: shows the summary, and the player wins the game.
    void PerformFakeKnockGin(const std::vector<CardList>& opponentGroups, const CardList& opponentDeadwood,
                             int playerPoints, int opponentPoints, Callback<> onDone);
    void OnGameWon(int controllerId) override;

    ControllerTutorial& TutorialOpponent() const { return *_controllerTutorial; }

    // The script restricts hand and piles; nothing is refused here.
    bool CanPickCard(const GameCardRef&) override { return true; }
    bool CanDropCardTo(const CardBeingHeld&, const IGameCardStack&) override { return true; }
    bool TryDropCard(const CardBeingHeld&, GameHeldCardDropResult&, const IGameCardStack*&) override { return false; }

protected:
    void OnStart() override;

private:
    void ShowWinScreen();

    Ref<ControllerUser> _controllerUser;
    Ref<ControllerTutorial> _controllerTutorial;

    Ref<DialogManager> dialogManager;
    GameHeldCardController* heldCheckerController = nullptr;
    GameLoseAnimController* gameLoseAnim = nullptr;
    TableAnimationsController* _tableAnimationsController = nullptr;
    DiscardPile* _discardPile = nullptr;
    StockPile* _stockPile = nullptr;
    HandCardsController* _handCardsController = nullptr;
    Camera *_overTopUICamera = nullptr, *_raisedCardsCamera = nullptr;
};

}
