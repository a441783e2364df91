/*
 * Runs a game of rummy on the device, with the rules in match and a computer as the opponent.
 * Offer() prepares the project before the scene loads; OnStart() then ties the player's actions to
 * the rules and deals. From there each turn event leads to MyTurn() or TheirTurn(), which bring
 * the table in line with the round, until a knock or a draw ends it and the next deal or the end
 * of the game follows. The rules are updated at once, while the opponent's moves are shown through
 * the queue, so the table may lag behind the round.
 */
#include "tests/table/LocalGame.h"
#include "engine/core/Scenes.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/table/board/TableCameras.h"
#include "game/table/controls/PassButton.h"
#include "game/table/controls/RoundDisplays.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hud/BroadcastText.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/table/interfaces/SingleplayerGameData.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerOpponent.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(LocalGame)

using rummy::Pile;
using rummy::Round;

void LocalGame::Offer(Container& project) {
    // Replaces the controller for this kind of game, so a scene loaded with the settings below
    // gets a LocalGame.
    GameKinds::Register(GameType::TUTORIAL, [](Container& scene) { GameKinds::BindController<LocalGame>(scene); });
    auto settings = std::make_shared<GameLaunchSettings>(GameType::TUTORIAL, PlayerConfig{10, PlayerType::LOCAL, me},
                                                         PlayerConfig{20, PlayerType::TUTORIAL, them});
    settings->NetworkGameConfig = Shared<DataGameServer::GameConfigData>::New();
    settings->NetworkGameConfig->TargetPoints = Rules.targetPoints;
    settings->NetworkGameConfig->SoftTimeoutSecs = 20;
    settings->NetworkGameConfig->HardTimeoutSecs = 60;
    settings->GamePrivateSeatState = Shared<DataGameServer::GamePrivateSeatState>::New();
    settings->GamePrivateSeatState->BetCoins = 2500;
    project.Bind<GameLaunchSettings>().From(settings);

    // The name also serves as the user id and as the key for the avatar.
    const auto player = [&](const char* name, int level, const char* country) {
        auto user = UserRepRef::New();
        user->UserId = name;
        user->Name = name;
        user->Level = level;
        user->CountryCode = country;
        user->AvatarData = project.Get<IPlayerPictures>()->RandomAvatar(name);
        return user;
    };
    auto* players = project.Get<SingleplayerGameData>();
    players->SetUserReps(player("Magdalena", 12, "AT"), player("Konstantin", 9, "GR"), 10, 20);
    players->ForwardPlayer->Coins = 125000;
    project.Get<UserRepStorage>()->SetUserRepData(players->ForwardPlayer);
    auto* match = project.Get<NetworkGameDataProvider>();
    match->Data.MatchData = MatchData{.RoomId = "bet1", .BetCoins = 2500};
    match->Data.OpponentUserSeatId = them;
    // The seats have to agree with those in the two PlayerConfigs above.
    match->Data.SeatUserReps() = {{me, players->ForwardPlayer}, {them, players->BackPlayer}};
}

void LocalGame::Inject(Container& c) {
    GameController::Inject(c);
    c(hand, stock, discard, queue, animations, passButton, nextRoundTimer, outOfCards, dialogs, cardFactory, state,
      heldCards);
    // The casts fit the order in Offer(): the local player first, the tutorial opponent second.
    // OnStart() relies on both pointers being set.
    user = dynamic_cast<ControllerUser*>(GetControllerByIndex(0));
    opponent = dynamic_cast<ControllerTutorial*>(GetControllerByIndex(1));
}

void LocalGame::OnStart() {
    SeatPoints = {0, 0};
    user->OnTurnActive.Subscribe(this, [this](ControllerBase&) { MyTurn(); });
    opponent->OnTurnActive.Subscribe(this, [this](ControllerBase&) { TheirTurn(); });
    // Tells the rules about a card the player has already taken on the table. The handlers below
    // keep copies of this function, since they outlive OnStart().
    const auto draw = [this](Pile pile) {
        match.CurrentRound()->Draw(me, pile);
        state->SetPassEnabled(false);
        passButton->SetPassEnabled(false);
    };
    user->CardTakenFromStockPile.Subscribe(this, [draw](const GameCardRef&) { draw(Pile::Stock); });
    user->CardTakenFromDiscardPile.Subscribe(this, [draw](const GameCardRef&) { draw(Pile::Discard); });
    user->CardDiscarded.Subscribe(
        this, [this](const GameCardRef& card) { match.CurrentRound()->Discard(me, card->card.Uid); });
    user->PassRequested.Subscribe(this, [this] { match.CurrentRound()->Pass(me); });
    user->KnockOrGinRequested.Subscribe(this, &LocalGame::Knock);
    // Comes last, so the handlers are in place before the first turn can begin.
    DealRound();
}

// Fills the table from the new round. Turns begin only when the animation calls BeginTurns().
void LocalGame::DealRound() {
    const Round& round = match.StartRound();
    // The notice is still there if the last round ended in EndInDraw().
    outOfCards->Hide();
    state->CanPickCardFromDiscardPile = true;
    state->SetPassEnabled(true);
    const GameCardRef upCard = discard->AddCardToPileTop(round.Discards().back(), false);
    // The stack knows only how many cards it has. MyTurn() tells it which one is next.
    const GameCards& stockCards = stock->SpawnFakeStack(round.StockCount());
    const GameCards& handCards = hand->SpawnInitialCards(round.Hand(me));
    animations->PlayRoundStartAnimation(handCards, stockCards, upCard, true, Callback<>(this, &LocalGame::BeginTurns));
}

void LocalGame::BeginTurns() {
    const int starting = match.CurrentRound()->StartingSeat();
    passButton->SetPassEnabled(starting == me);
    // The round knows seats and the controller knows ids, so seat me becomes 10 and seat them 20.
    StartGame(true, gameLaunchSettings->GetControllerIdBySeatId(starting), match.RoundsPlayed() + 1);
}

void LocalGame::MyTurn() {
    const Round& round = *match.CurrentRound();
    // A turn that begins in a finished round means it ended without a knock. EndInDraw() waits for
    // the next frame, because this runs inside the turn event and clearing the table would cut
    // into it.
    if (round.GetPhase() == rummy::Phase::Over)
        return static_cast<void>(RunNextFrame(Callback<>(this, &LocalGame::EndInDraw)));
    // Has to be set before the player draws, or the stock would have no real card to hand out.
    stock->SetNextCard(round.NextStockCard(me));
    state->CanPickCardFromDiscardPile = round.CanTakeDiscard();
    state->SetPassEnabled(round.CanPass());
    passButton->SetPassEnabled(round.CanPass());
}

// Plays the computer's whole turn in the rules right away and queues what the player sees of it.
void LocalGame::TheirTurn() {
    Round& round = *match.CurrentRound();
    if (round.GetPhase() == rummy::Phase::Over)
        return static_cast<void>(RunNextFrame(Callback<>(this, &LocalGame::EndInDraw)));
    // Queued first, so the opponent seems to think before the first move appears.
    queue->AppendDelay(0.8f);
    const auto choice = computer.ChooseCard(round);
    if (choice == rummy::ComputerPlayer::Choice::Pass) {
        round.Pass(them);
        // The turn is handed on from the queue, after the delay and the message, although the
        // round has already noted the pass.
        queue->AppendCallback(Callback<>(this, [this] {
            Scenes::Current()->Get<BroadcastText>()->Broadcast(LocText::IN_GAME_MIDDLE_OF_SCREEN_PLAYER_PASSED());
            opponent->FinishTurn();
            opponent->TriggerTurnDone();
        }));
        return;
    }
    const bool fromStock = choice == rummy::ComputerPlayer::Choice::TakeStock;
    // The card must be in the computer's hand before ChooseEnding() can decide what to throw.
    round.Draw(them, fromStock ? Pile::Stock : Pile::Discard);
    fromStock ? opponent->DrawFromStock() : opponent->DrawFromDiscard();
    queue->AppendDelay(2);
    const auto ending = computer.ChooseEnding(round);
    if (!ending.knock) {
        round.Discard(them, ending.discarded.Uid);
        opponent->DiscardCard(ending.discarded);
        return;
    }
    // The rules take a knock as card ids, one list for each meld and one for the deadwood.
    std::vector<std::vector<int>> groups;
    std::vector<int> deadwood;
    for (const CardList& group : ending.knock->groups) {
        groups.emplace_back();
        for (const Card& card : group)
            groups.back().push_back(card.Uid);
    }
    for (const Card& card : ending.knock->deadwood)
        deadwood.push_back(card.Uid);
    round.Knock(them, ending.discarded.Uid, groups, deadwood);
    // EndRound() waits for the moves queued before it. The card is copied, since ending is gone by
    // then, and a table card is made for it because the choice holds only its data.
    queue->AppendCallback(Callback<>(this, [this, card = ending.discarded] { EndRound(cardFactory->Create(card)); }));
}

void LocalGame::Knock() {
    // Splits the player's cards into melds, deadwood and the card to throw. The rules get their
    // ids, and the summary gets the thrown card itself.
    const auto declared = GameCardGroupHelper::Declare(hand->GetAllCards());
    std::vector<std::vector<int>> groups;
    std::vector<int> deadwood;
    for (const GameCards& group : declared->groups) {
        groups.emplace_back();
        for (const GameCardRef& card : group)
            groups.back().push_back(card->card.Uid);
    }
    for (const GameCardRef& card : declared->deadwood)
        deadwood.push_back(card->card.Uid);
    match.CurrentRound()->Knock(me, declared->discarded->card.Uid, groups, deadwood);
    EndRound(declared->discarded);
}

// Needs a round that already has a result, so Knock() on the round comes first.
void LocalGame::EndRound(const GameCardRef& knockCard) {
    const rummy::RoundResult& result = *match.CurrentRound()->Result();
    RoundSummaryParameters summary;
    summary.BeforePlayerGroups = result.before[me].groups;
    summary.BeforePlayerDeadwood = result.before[me].deadwood;
    summary.BeforeOpponentGroups = result.before[them].groups;
    summary.BeforeOpponentDeadwood = result.before[them].deadwood;
    summary.AfterPlayerGroups = result.after[me].groups;
    summary.AfterPlayerDeadwood = result.after[me].deadwood;
    summary.AfterOpponentGroups = result.after[them].groups;
    summary.AfterOpponentDeadwood = result.after[them].deadwood;
    summary.KnockCard = knockCard;
    summary.PlayerWins = result.winner == me;
    // Points are counted from the groups after the knock was settled between the hands, not from
    // those before.
    summary.PlayerPoints = result.after[me].Points();
    summary.OpponentPoints = result.after[them].Points();
    summary.GinPoints = result.ginBonus;
    summary.UnderknockPoints = result.undercutBonus;
    // The points and the winner below are right only after this, as it adds the round to the
    // match.
    match.Settle();
    summary.GameEnds = match.Winner().has_value();
    SeatPoints = {match.Points()[0], match.Points()[1]};
    // A card still under the finger goes back before the summary takes over the hand.
    heldCards->RevertHeldCard();
    user->ResetTurnFlag();
    // Comes before the animation, so a move that finishes late starts no new turn during the
    // summary.
    OnRoundEnded();
    animations->PlayRoundSummaryAnimation(summary, Callback<>(this, [this] {
                                              if (match.Winner())
                                                  OnGameWon(
                                                      gameLaunchSettings->GetControllerIdBySeatId(*match.Winner()));
                                              else
                                                  NextRound();
                                          }));
}

// Ends a round without a knock. No summary plays to clear the table, so the cards, shadows and
// count are removed here.
void LocalGame::EndInDraw() {
    match.Settle();
    heldCards->RevertHeldCard();
    user->ResetTurnFlag();
    // Drops moves still waiting, which would otherwise act on cards that are about to go.
    queue->ClearQueue();
    hand->DespawnCards();
    stock->ClearCards();
    discard->ClearCards();
    stock->ToggleShadow(false, true);
    stock->ToggleCardCount(false, true);
    discard->ToggleShadow(false, true);
    OnRoundEnded();
    outOfCards->Show();
    RunAfter(PauseBetweenRounds, Callback<>(this, &LocalGame::DealRound));
}

void LocalGame::NextRound() {
    // The countdown and the deal use the same pause, so the display reaches zero when the cards
    // come.
    nextRoundTimer->SetTimeToNextRound(PauseBetweenRounds);
    RunAfter(PauseBetweenRounds, Callback<>(this, &LocalGame::DealRound));
}

void LocalGame::Resign() {
    match.Resign(me);
    passButton->SetPassEnabled(false);
    OnRoundEnded();
    // The opponent wins at once, without a round summary.
    OnGameWon(opponent->ControllerId);
}

void LocalGame::OnGameWon(int controllerId) {
    const bool isMine = controllerId == user->ControllerId;
    won = Shared<DataGameServer::GameWonEvt>::New();
    won->WinnerSeatId = isMine ? me : them;
    for (const bool winner : {isMine, !isMine}) {
        auto seat = Shared<DataGameServer::GameWonPerSeatData>::New();
        seat->CoinEarnings = winner ? 5000 : 0;
        seat->XpEarnings = winner ? 120 : 30;
        seat->WinPointEarnings = winner ? 2 : 0;
        won->PerSeatData.push_back(seat);
    }
    // Called after won is filled, so the result is there for whatever reacts to the end of the
    // game.
    GameController::OnGameWon(controllerId);
    const Callback<> showDialog(this, [this] { dialogs->CreateDialog("UI/GameEndSingleplayerDialog"); });
    // A win shows the dialog after a second; after a loss the animation calls it when it is done.
    if (isMine)
        RunAfter(1, showDialog);
    else
        Scenes::Current()->Get<GameLoseAnimController>()->PlayAnimation(showDialog);
}

}
