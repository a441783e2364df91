#pragma once
#include "devserver/rummy/ComputerPlayer.h"
#include "devserver/rummy/Match.h"
#include "game/table/cards/ICardView.h"
#include "game/table/game/GameKinds.h"
#include "game/table/interfaces/NetworkGame.h"

namespace kivo {

class AutoMoveQueue;
class ControllerTutorial;
class ControllerUser;
class DialogManager;
class DiscardPile;
class GameHeldCardController;
class GameStateTracker;
class HandCardsController;
class IGameCardFactory;
class NextRoundTimer;
class OutOfCardsPrompt;
class PassButton;
class StockPile;
class TableAnimationsController;

// Whole matches in the scene "Game" without a server: the development server's rules deal and count, and its computer
// player sits on the other side.
class LocalGame : public GameController, public INetworkGame {
public:
    static inline rummy::MatchRules Rules{.targetPoints = 30};
    static inline std::uint32_t Seed = 7;
    static constexpr int me = 0, them = 1; // seats

    // Announces it as the kind of game that is played, and offers what it is launched with. The game's services are
    // there already.
    static void Offer(Container& project);

    void Inject(Container& c) override;
    void OnStart() override;
    void OnGameWon(int controllerId) override;
    const Shared<DataGameServer::GameWonEvt>& GameWonEvt() const override { return won; }
    void Resign() override;
    const rummy::Match& Played() const { return match; }
    float PauseBetweenRounds = 4; // seconds

private:
    void DealRound();
    void BeginTurns();
    void MyTurn();
    void TheirTurn();
    void Knock();
    void EndRound(const GameCardRef& knockCard);
    void EndInDraw();
    void NextRound();

    Shared<DataGameServer::GameWonEvt> won;
    rummy::Match match{Rules, Seed};
    rummy::ComputerPlayer computer{them, rummy::Strength::Normal, Seed};
    ControllerUser* user = nullptr;
    ControllerTutorial* opponent = nullptr;
    HandCardsController* hand = nullptr;
    StockPile* stock = nullptr;
    DiscardPile* discard = nullptr;
    AutoMoveQueue* queue = nullptr;
    TableAnimationsController* animations = nullptr;
    PassButton* passButton = nullptr;
    NextRoundTimer* nextRoundTimer = nullptr;
    OutOfCardsPrompt* outOfCards = nullptr;
    DialogManager* dialogs = nullptr;
    IGameCardFactory* cardFactory = nullptr;
    GameStateTracker* state = nullptr;
    GameHeldCardController* heldCards = nullptr;
};

}
