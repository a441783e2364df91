/*
 * Keeps the table in step with the game server: it restores a game from the state given at launch,
 * then starts, ends and counts down rounds as events come in. While a deal or a round summary is
 * animated, event callbacks are on hold. Seats are the server's numbering and controller ids the
 * table's, and gameLaunchSettings translates between them. A win may be learnt from the restored
 * state, from a round's end or from an event of its own; each way leads to DeclareWinner, which
 * hands over to OnNetworkGameWon.
 */
#include "game/features/match/playing/NetworkGameControllerBase.h"
#include "game/cards/CardSet.h"
#include "game/cards/ServerCardExtensions.h"
#include "game/features/match/playing/Reconnecting.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/GameServerConnection.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/PassButton.h"
#include "game/table/controls/RoundDisplays.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/table/rounds/SummaryPointsController.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/table/timers/TimeoutMultiClock.h"
#include "protocol/clients/GameService.h"

namespace kivo {

namespace {

using WireCardRef = Shared<DataGameServer::NetworkCard::NetworkCard>;

constexpr int chatMessageEvent = 301, cardsInPack = 52;
constexpr float pauseAfterDeal = 4; // before the opponent's first move

CardList CardsOf(const std::vector<WireCardRef>& cards) {
    CardList list;
    for (const WireCardRef& card : cards)
        list.push_back(ToClientCard(*card));
    return list;
}

// Groups are appended but deadwood is replaced, so the caller has to pass an empty list of groups.
void ReadHand(const DataGameServer::RoundEndPlayerState& state, std::vector<CardList>& groups, CardList& deadwood) {
    for (const auto& group : state.ValidGroups)
        groups.push_back(CardsOf(group));
    deadwood = CardsOf(state.Deadwood);
}

}

void NetworkGameControllerBase::Inject(Container& c) {
    GameController::Inject(c);
    c(connection, disconnectHandler, clock, discardPile, stockPile, nextRoundTimer, passButton, knockGinButton);
    c(outOfCardsPrompt, moveQueue, cardFactory, hand, heldCards, animations, stateTracker, summaryPoints, broadcaster);
    // Controller 0 has to be a ControllerUser. The cast is to a reference, so a wrong type throws
    // std::bad_cast here instead of leaving a null pointer for later.
    user = &dynamic_cast<ControllerUser&>(*GetControllerByIndex(0));
}

void NetworkGameControllerBase::OnStart() {
    auto& server = *connection->GameService;
    server.OnRoundStarted.Subscribe(this, &NetworkGameControllerBase::OnRoundStarted);
    server.OnGameWon.Subscribe(this, &NetworkGameControllerBase::OnGameWonEvent);
    server.OnRoundEnded.Subscribe(this, &NetworkGameControllerBase::OnRoundEndedByKnock);
    server.OnRoundEndedInDraw.Subscribe(this, &NetworkGameControllerBase::OnRoundEndedInDraw);
    // The handlers above are subscribed first, and callbacks resume only after the table is laid,
    // so that an event finds the restored state to work on.
    Guard("laying the table", [this] { RestoreGame(*gameLaunchSettings->NetworkGameState); });
    ResumeEvents();
}

void NetworkGameControllerBase::HoldEvents() {
    connection->PauseEventCallbacks({chatMessageEvent});
}

// A frame later: a round that was told to begin has begun by then.
void NetworkGameControllerBase::ResumeEvents() {
    // Callbacks stay paused if the connection is down and a reconnect is still wanted. They resume
    // if it is up, or if nobody will reconnect.
    RunNextFrame({this, [this] {
                      if (connection->IsConnected() || !disconnectHandler->ReconnectWhenDisconnected)
                          connection->ResumeEventCallbacks();
                  }});
}

// --- the table as it stands

void NetworkGameControllerBase::RestoreGame(const DataGameServer::GameState& state) {
    // Points start from zero because TakePoints leaves them alone when there is no snapshot. The
    // branches below are tried in order: not yet begun, already won, round running, and last the
    // pause between two rounds.
    SeatPoints = {0, 0};
    TakePoints(state.PointsSnapshots);
    summaryPoints->RequestUpdatePoints();
    passButton->SetPassEnabled(false);
    if (state.CurrentGameState == DataGameServer::GameRunningState::CREATED) {
        connection->GameService->ReadyForGame(DataGameServer::ReadyForGameMsg());
    } else if (state.WinState && state.WinState->GameWonEvt) {
        // The win is read from the saved state here, so the broadcaster's listeners have to be
        // told by hand.
        broadcaster->GameWon(*state.WinState->GameWonEvt);
        OnGameWonEvent(*state.WinState->GameWonEvt);
    } else if (state.RunningRound) {
        RestoreRound(state);
    } else {
        GameStage = kivo::GameStage::RUNNING;
        // ReportTime is when the state was reported, so the seconds since then come off the
        // countdown.
        CountDown(state.NextRoundInfo, Time::RealSinceStart() - gameLaunchSettings->ReportTime);
    }
}

void NetworkGameControllerBase::RestoreRound(const DataGameServer::GameState& state) {
    const DataGameServer::RunningRoundState& round = *state.RunningRound;
    const int active = gameLaunchSettings->GetControllerIdBySeatId(round.ActiveSeatId);
    // The button needs both the right to pass and the player's own turn; the state tracker below
    // gets the right alone, whoever is active.
    passButton->SetPassEnabled(round.PassAllowed && active == user->ControllerId);
    stateTracker->CanPickCardFromDiscardPile = round.DrawFromDiscardPileAllowed;
    stateTracker->SetPassEnabled(round.PassAllowed);

    // Each card goes on top of the one before, so the server's list has to run from the bottom of
    // the pile to the top.
    for (const Card& card : CardsOf(round.DiscardPileCards))
        discardPile->AddCardToPileTop(card, true);
    hand->SpawnInitialCards(CardsOf(gameLaunchSettings->GamePrivateSeatState->HandCards));
    hand->SortCards(true, true, true);
    stockPile->SetNextCard(CardOrNone(round.NextStockPileCard));
    stockPile->SpawnFakeStack(std::clamp(+round.StockPileRemainingCardCount, 0, cardsInPack));
    stockPile->ToggleCardCount(true, true);
    stockPile->ToggleShadow(stockPile->Count() > 0, true);
    discardPile->ToggleShadow(discardPile->Count() > 0, true);

    // The hard timeouts have to be set before the active timer is read below, since its
    // HardTimeLeft is the base for what is deducted.
    for (int seat = 0; seat < std::ssize(state.GameStatePerSeat); ++seat)
        if (const int id = gameLaunchSettings->GetControllerIdBySeatId(seat); clock->TryGetTimer(id))
            clock->SetHardTimeout(id, static_cast<float>(state.GameStatePerSeat[seat]->RemainingHardTimeout));
    if (const auto* timer = clock->TryGetTimer(active)) {
        const auto left = static_cast<float>(round.RemainingSoftTimeout - Time::RealSinceStart() +
                                             gameLaunchSettings->ReportTime); // laying the table took its time
        // Time beyond the soft timeout is taken from the hard one. With 10 soft seconds and 3
        // gone, left is 7 and the hard time stays. With 14 gone, left is -4: soft becomes 0 and a
        // hard time of 20 becomes 16. Neither falls below 0.
        clock->SetTimeouts(active, std::max(left, 0.0f), std::max(timer->HardTimeLeft + std::min(left, 0.0f), 0.0f));
    }
    hasRoundStarted = true;
    BeginTurns(false, round.ActiveSeatId);
}

// NetworkGameState keeps the round number from launch, and roundsBegun adds the rounds begun
// since. If that number is 3 and roundsBegun goes from 0 to 1, the round is started as 4. Call
// this once per round, as each call counts one.
void NetworkGameControllerBase::BeginTurns(bool isStartTurn, int seat) {
    StartGame(isStartTurn, gameLaunchSettings->GetControllerIdBySeatId(seat),
              gameLaunchSettings->NetworkGameState->RoundNumber + ++roundsBegun);
}

// The last snapshot is the one that counts. An empty list keeps the points already held.
void NetworkGameControllerBase::TakePoints(const std::vector<Shared<DataGameServer::PointsSnapshot>>& snapshots) {
    if (!snapshots.empty())
        SeatPoints = snapshots.back()->SeatPoints;
}

// --- rounds

void NetworkGameControllerBase::OnRoundStarted(const DataGameServer::RoundStartedEvt& event) {
    hasRoundStarted = true;
    outOfCardsPrompt->Hide();
    if (nextRoundTimer->Owner().IsActiveSelf())
        nextRoundTimer->SetTimeToNextRound(0); // which says so for a moment
    ClearTable();
    stateTracker->CanPickCardFromDiscardPile = true;
    stateTracker->SetPassEnabled(true);
    const GameCardRef upCard = discardPile->AddCardToPileTop(ToClientCard(*event.DiscardPileCard), false);
    stockPile->SetNextCard(CardOrNone(event.NextStockPileCard));
    const GameCards& stock = stockPile->SpawnFakeStack(std::clamp(+event.StockPileCardCount, 0, cardsInPack));
    const GameCards& cards = hand->SpawnInitialCards(CardsOf(event.HandCards));

    // The seat is captured by value because this runs after the animation, when the event
    // reference may no longer be valid. The delay is queued before the turns begin, so that it
    // stands ahead of the opponent's first move.
    const auto dealt = [this, seat = +event.StartingSeatId] {
        moveQueue->AppendDelay(pauseAfterDeal);
        passButton->SetPassEnabled(seat == gameLaunchSettings->Player1.SeatId);
        BeginTurns(true, seat);
        ResumeEvents();
    };
    // Held from before the deal until the frame after it, so that the server's moves don't act on
    // a table that is still being laid.
    HoldEvents();
    animations->PlayRoundStartAnimation(cards, stock, upCard, true, {this, dealt});
}

// Ends play but leaves the cards where they are. After a knock, Summarise still looks for the
// knock card in the hand; after a draw, the caller clears the table itself.
void NetworkGameControllerBase::StopTurns() {
    heldCards->RevertHeldCard();
    user->ResetTurnFlag();
    moveQueue->ClearQueue();
    passButton->SetPassEnabled(false);
    OnRoundEnded();
}

void NetworkGameControllerBase::ClearTable() {
    hand->DespawnCards();
    stockPile->ClearCards();
    discardPile->ClearCards();
    stockPile->ToggleShadow(false, true);
    stockPile->ToggleCardCount(false, true);
    discardPile->ToggleShadow(false, true);
}

RoundSummaryParameters NetworkGameControllerBase::Summarise(const DataGameServer::RoundEndedEvt& event) const {
    const int mine = gameLaunchSettings->Player1.SeatId, theirs = gameLaunchSettings->Player2.SeatId;
    RoundSummaryParameters round;
    ReadHand(*event.PlayerStatesBeforeMeld.at(mine), round.BeforePlayerGroups, round.BeforePlayerDeadwood);
    ReadHand(*event.PlayerStatesAfterMeld.at(mine), round.AfterPlayerGroups, round.AfterPlayerDeadwood);
    ReadHand(*event.PlayerStatesBeforeMeld.at(theirs), round.BeforeOpponentGroups, round.BeforeOpponentDeadwood);
    ReadHand(*event.PlayerStatesAfterMeld.at(theirs), round.AfterOpponentGroups, round.AfterOpponentDeadwood);

    // The server's card counts: the player may have moved the hand about since knocking.
    const Card knockCard = ToClientCard(*event.DiscardedCard);
    const bool playerKnocked = event.KnockerSeatId == mine;
    const GameCards& held = hand->GetAllCards();
    const auto inHand = std::ranges::find(held, knockCard, [](const GameCardRef& card) { return card->card; });
    // The card object from the hand is used if it is there. Otherwise, as when the opponent
    // knocked, one is created for the summary.
    round.KnockCard = inHand != held.end() ? *inHand : cardFactory->Create(knockCard);
    // The knocker wins unless there was an underknock bonus. Player knocks, bonus 0: true == true,
    // a win. Player knocks, bonus 10: true == false, a loss. Opponent knocks, bonus 10: false ==
    // false, a win for the player.
    round.PlayerWins = playerKnocked == (event.UnderknockBonusPoints == 0);
    // Counted from the deadwood after melding, so cards laid off by then no longer weigh.
    round.PlayerPoints = CardSet::GetPointsOfCards(round.AfterPlayerDeadwood);
    round.OpponentPoints = CardSet::GetPointsOfCards(round.AfterOpponentDeadwood);
    round.GinPoints = event.GinBonusPoints;
    round.UnderknockPoints = event.UnderknockBonusPoints;
    round.GameEnds = static_cast<bool>(event.GameWon);
    return round;
}

void NetworkGameControllerBase::OnRoundEndedByKnock(const DataGameServer::RoundEndedEvt& event) {
    TakePoints(event.PointsSnapshots);
    StopTurns();
    if (event.GameWon) // whatever becomes of the connection, there is nothing left to come back for
        disconnectHandler->ReconnectWhenDisconnected = false;
    // Summarise may throw, for instance when a seat's state is absent. The round is assigned only
    // from a complete result and otherwise keeps its defaults.
    RoundSummaryParameters round;
    Guard("reading a round's end", [&] { round = Summarise(event); });

    // Round and event are copied, as this runs after the summary animation. The time since began
    // comes off the countdown. ResumeEvents takes effect a frame later, so DeclareWinner has set
    // gameWon before a separate win event can get through.
    const auto shown = [this, round, event, began = Time::Now()] {
        ResumeEvents();
        if (event.GameWon)
            DeclareWinner(event.GameWon);
        else
            CountDown(event.NextRoundInfo, Time::Now() - began);
        OnGameRoundEnded.RaiseGuarded("end of a round", round, round.GameEnds, event,
                                      std::abs(round.PlayerPoints - round.OpponentPoints));
    };
    HoldEvents();
    animations->PlayRoundSummaryAnimation(round, {this, shown});
}

void NetworkGameControllerBase::CountDown(const Shared<DataGameServer::NextRoundStartInfo>& next, double secondsGone) {
    constexpr double longest = 600;
    // No next round gives -1, which starts no timer. With 10 seconds announced and 10.5 gone, left
    // is -0.5 and the timer is still set; with 12 gone it is -2 and nothing happens.
    const double left = next ? next->RoundStartsInSecs - secondsGone : -1;
    LogUtil::Log("New round starting in {0} seconds.", left);
    if (left > -1) // a second late, it still says that the round starts
        nextRoundTimer->SetTimeToNextRound(static_cast<float>(std::min(left, longest)));
}

void NetworkGameControllerBase::OnRoundEndedInDraw(const DataGameServer::RoundEndedInDrawEvt& event) {
    TakePoints(event.PointsSnapshots);
    StopTurns();
    ClearTable();
    // The prompt stays up until the next round starts or a winner is declared.
    outOfCardsPrompt->Show();
}

// --- the end

void NetworkGameControllerBase::OnGameWonEvent(const DataGameServer::GameWonEvt& event) {
    LogUtil::Log_OnlyDebugBuilds("GameService_OnGameWon {0} {1}", +event.WinnerSeatId,
                                 gameLaunchSettings->GetControllerIdBySeatId(event.WinnerSeatId));
    // A win may be reported more than once, by a round's end and by its own event. Without this
    // check it would be counted, logged and shown again.
    if (gameWon)
        return;
    StopTurns();
    DeclareWinner(event);
}

// Turns must have been stopped by the caller. gameWon is set first, since it is what turns a
// repeated win event away.
void NetworkGameControllerBase::DeclareWinner(const Shared<DataGameServer::GameWonEvt>& won) {
    gameWon = won;
    knockGinButton->Hide();
    nextRoundTimer->SetActive(false);
    outOfCardsPrompt->Hide();
    // The comparison gives the seat as a number: 1 for seat 1, and 0 for any other id.
    const int winnerSeat = won->WinnerSeatId == 1;
    OnGameWon(gameLaunchSettings->GetControllerIdBySeatId(winnerSeat));
    disconnectHandler->ReconnectWhenDisconnected = false;
    OnNetworkGameWon(winnerSeat);
}

}
