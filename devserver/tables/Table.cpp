/*
 * Conducts one match between two seats: a move goes to the rummy rules first, and after they
 * accept it the clocks change and the players are told. Once both seats are ready, a timer deals a
 * round; each turn then sets a clock that costs the active player the match if it runs out, and a
 * knock or a draw plans the next deal. Computer seats act on a timer through the same move
 * methods. Wins, resignations and timeouts all meet in Won, which fixes the result once. Whoever
 * joins gets the whole state, so a player can drop out and return.
 */
#include "devserver/tables/Table.h"

#include "game/cards/ServerCardExtensions.h"

#include <cmath>

namespace kivo::devserver {

using namespace DataGameServer;
using rummy::Other;
using rummy::Phase;
using rummy::WrongMove;
using WireCard = DataGameServer::NetworkCard::NetworkCard;

namespace {

// Counted in finished turns of both players together; TurnEnded takes one off at a time.
constexpr int turnsBetweenTableSwitches = 6;

Shared<WireCard> ToWire(const Card& card) {
    return ToServerCard<WireCard>(card);
}

std::vector<Shared<WireCard>> ToWire(const CardList& cards) {
    std::vector<Shared<WireCard>> sent;
    for (const Card& card : cards)
        sent.push_back(ToWire(card));
    return sent;
}

RoundEndPlayerState ToWire(const rummy::Laid& laid) {
    RoundEndPlayerState state;
    state.ValidGroups.Edit();
    for (const CardList& group : laid.groups)
        state.ValidGroups.push_back(ToWire(group));
    state.Deadwood = ToWire(laid.deadwood);
    return state;
}

// The wanted cards carry no UID, so -1 stands in for it.
CardList ToCards(const std::vector<Shared<DataGameServer::NetworkCard::NetworkCardNoUID>>& wanted) {
    CardList cards;
    for (const auto& card : wanted)
        cards.push_back({ToClientSuit<DataGameServer::NetworkCard::NetworkCardSuit>(card->Suit), card->No, -1});
    return cards;
}

Shared<NextRoundStartInfo> StartsIn(double seconds) {
    NextRoundStartInfo info;
    info.RoundStartsInSecs = std::max(0.0, seconds);
    return info;
}

}

// The match reads the member `setup`, not the parameter, which has been moved from by then; this
// relies on `setup` being declared before `match`.
Table::Table(Schedule& schedule, Setup newSetup)
    : schedule(schedule)
    , setup(std::move(newSetup))
    , match(setup.rules, setup.seed) {
    for (const int seat : {0, 1})
        if (const auto strength = setup.seats[seat].computer) {
            // Seat 1 gets the seed plus one, so that two computers at one table don't share a
            // seed. A computer never calls Ready, so it counts as ready from the start.
            players[seat].computer.emplace(seat, *strength, setup.seed + seat);
            players[seat].ready = true;
        }
    CloseUnlessSomebodyComes();
}

// --- players

JoinGameRes Table::Join(int seat, const JoinGameReq& request, SeatLink link) {
    // Replaces the link of an older connection, which from here on fails IsSeated.
    players[seat].link = link;
    // Prepared hands need a new match, so they are taken only before the start. The rules are
    // copied from the setup, so what an earlier join asked for is forgotten.
    if (request.DebugControls && !hasStarted) {
        const JoinGameDebugControls& wanted = *request.DebugControls;
        rummy::MatchRules rules = setup.rules;
        rules.preparedHands[seat] = ToCards(wanted.CardsForMe);
        rules.preparedHands[Other(seat)] = ToCards(wanted.CardsForOpponent);
        if (wanted.PlayerStartControl != DebugPlayerStartControl::RANDOM_SEAT)
            rules.startingSeat =
                wanted.PlayerStartControl == DebugPlayerStartControl::THIS_PLAYER_STARTS ? seat : Other(seat);
        match = rummy::Match(rules, setup.seed);
    }
    SeatConnectedEvt connected;
    connected.SeatId = seat;
    Tell(Other(seat), [&](auto& game) { game.PushSeatConnected(connected); });
    TellOfOther(seat);

    JoinGameRes answer;
    answer.Success = true;
    answer.GameState = State(seat);
    GameConfigData config;
    config.SoftTimeoutSecs = static_cast<int>(std::ceil(setup.timing.turn));
    config.HardTimeoutSecs = static_cast<int>(std::ceil(setup.timing.reserve));
    config.TargetPoints = match.Rules().targetPoints;
    answer.GameConfig = config;
    GamePrivateSeatState own;
    own.BetCoins = setup.bet;
    if (const rummy::Round* round = match.CurrentRound())
        own.HandCards = ToWire(round->Hand(seat));
    answer.GamePrivateSeatState = own;
    return answer;
}

// What events have told while the player was away, or not yet there.
void Table::TellOfOther(int seat) {
    const int otherSeat = Other(seat);
    const Player& other = players[otherSeat];
    // The wish for an own table matters only until the first deal, so later joiners aren't told of
    // it.
    if (other.wantsOwnTable && !match.CurrentRound() && match.RoundsPlayed() == 0) {
        DeclaredIntentToUseInitialTableEvt declared;
        declared.SeatId = otherSeat;
        Tell(seat, [&](auto& game) { game.PushDeclaredIntentToUseInitialTable(declared); });
    }
    if (!hasStarted || match.Winner() || other.computer)
        return;
    SeatConnectedEvt present;
    SeatDisconnectedEvt absent;
    present.SeatId = absent.SeatId = otherSeat;
    Tell(seat, [&](auto& game) { other.link ? game.PushSeatConnected(present) : game.PushSeatDisconnected(absent); });
}

void Table::Disconnect(int seat, const SeatLink& link) {
    if (!(players[seat].link == link))
        return; // the player has come back already
    players[seat].link = {};
    SeatDisconnectedEvt gone;
    gone.SeatId = seat;
    Tell(Other(seat), [&](auto& game) { game.PushSeatDisconnected(gone); });
    // In a running match nothing more is needed: the turn clock goes on and decides it if the
    // player stays away.
    if (!hasStarted || match.Winner())
        CloseUnlessSomebodyComes();
}

void Table::CloseUnlessSomebodyComes() {
    // Even who was connected at the end may have missed it, in the last summary, and come back much later.
    constexpr double patienceWithAbsentees = 60;
    // The longer wait applies once a match that had started is won: if waitForPlayers were 30, the
    // table would stay for 1800 seconds instead of 30. If somebody is still connected when the
    // time is up, nothing happens, and their disconnecting starts a new wait.
    waiting = schedule.After(setup.timing.waitForPlayers * (won && hasStarted ? patienceWithAbsentees : 1), [this] {
        if (!match.Winner() && !hasStarted) {
            // If player 0 is ready, seat 1 resigns; otherwise seat 0 does, even if neither was
            // ready.
            match.Resign(players[0].ready ? 1 : 0); // the other one never came
            Finish();
        } else if (match.Winner() && !players[0].link && !players[1].link && onClosed) {
            onClosed();
        }
    });
}

void Table::Ready(int seat) {
    players[seat].ready = true;
    // A repeated Ready changes nothing, because hasStarted lets the first round be planned only
    // once.
    if (!hasStarted && !match.Winner() && players[0].ready && players[1].ready) {
        hasStarted = true;
        waiting.reset();
        PlanNextRound(setup.timing.firstRound);
    }
}

// False means that the match goes on: the player wanted to resign only before the start, and it
// has started. Leaving a decided match succeeds without changing its result.
bool Table::Leave(int seat, LeaveGameReason reason) {
    if (reason == LeaveGameReason::RESIGN_IF_NOT_STARTED && hasStarted)
        return false;
    if (won)
        return true;
    match.Resign(seat);
    Finish();
    return true;
}

// --- rounds

void Table::PlanNextRound(double seconds) {
    // Remembered beside the timer, so that State can tell a returning player how many seconds are
    // left.
    nextRoundAt = schedule.Now() + seconds;
    nextRound = schedule.After(seconds, [this] { StartRound(); });
}

void Table::StartRound() {
    const rummy::Round& round = match.StartRound();
    for (const int seat : {0, 1}) {
        players[seat].reserve = setup.timing.reserve;
        RoundStartedEvt started;
        started.StartingSeatId = round.StartingSeat();
        started.HandCards = ToWire(round.Hand(seat));
        started.DiscardPileCard = ToWire(round.Discards().back());
        started.StockPileCardCount = round.StockCount();
        Tell(seat, [&](auto& game) { game.PushRoundStarted(started); });
    }
    // The first turn begins when the deal has been shown; the pause is added only after BeginTurn
    // has read shownUntil. With a deal of 3 seconds and a pause of 1, dealt at 100, the turn
    // begins at 103, but shownUntil is 104, so the second turn can't begin before that.
    ShowFor(setup.timing.dealShown);
    BeginTurn();
    shownUntil += setup.timing.pauseAfterDeal;
}

void Table::BeginTurn() {
    const rummy::Round& round = *match.CurrentRound();
    const int seat = round.ActiveSeat();
    // A turn begins when the player has seen the previous moves, so the showing doesn't use up
    // their time.
    turnBegan = shownUntil;
    const double shown = turnBegan - schedule.Now();
    // If 2 seconds are still to be shown, with a turn of 20, a reserve of 30 and 1 for lateness,
    // the clock runs out after 53.
    clock =
        schedule.After(shown + setup.timing.turn + players[seat].reserve + setup.timing.late, [this] { TimeIsUp(); });
    if (players[seat].computer) {
        const double pause = round.TurnNumber() == 0 ? shown : 0;
        // Varies the thinking time between 0.5 and 1.4 of the set one without a random number:
        // turn 3 gives 21 % 10 = 1, thus 0.6, and turn 7 gives 1.4.
        const double thought = setup.timing.thinking * (0.5 + 0.1 * (round.TurnNumber() * 7 % 10));
        thinking = schedule.After(pause + thought, [this] { MoveOfComputer(); });
    }
}

// Has to run before BeginTurn, which overwrites the turnBegan that Overtime measures from. With a
// turn of 20 and 1 second on the line, ending after 25 takes 4 from the reserve.
void Table::TurnEnded(int seat) {
    players[seat].reserve = std::max(0.0, players[seat].reserve - Overtime());
    if (switchCooldown == 0)
        return;
    TableSwitchCooldownChangedEvt changed;
    changed.CooldownRemaining = --switchCooldown;
    TellBoth([&](auto& game) { game.PushTableSwitchCooldownChanged(changed); });
}

// There is no event for a move that the server makes in a player's name: who lets all the time pass loses.
void Table::TimeIsUp() {
    // A round is running whenever this fires, because the clock is stopped wherever one ends.
    match.Resign(match.CurrentRound()->ActiveSeat());
    Finish();
}

void Table::EndRoundInDraw() {
    drawAtNextTurn = false;
    match.Settle();
    // Left running, the clock could make somebody resign between two rounds.
    clock.reset();
    PlanNextRound(setup.timing.afterDraw);
    RoundEndedInDrawEvt ended;
    ended.PointsSnapshots = Scores();
    ended.NextRoundInfo = StartsIn(setup.timing.afterDraw);
    TellBoth([&](auto& game) { game.PushRoundEndedInDraw(ended); });
}

void Table::Finish() {
    const GameWonEvt event = Won();
    TellBoth([&](auto& game) { game.PushGameWon(event); });
}

GameWonEvt Table::Won() {
    // Later calls return the stored result, so earnings are handed out and stakes returned no more
    // than once. A winner must be set before the first call.
    if (!won) {
        clock = thinking = nextRound = nullptr;
        won.emplace();
        won->WinnerSeatId = match.Winner().value();
        won->GameWinReason = match.WasResigned() ? GameWinReason::OPPONENT_RESIGN : GameWinReason::NORMAL;
        if (hasStarted && onWon)
            won->PerSeatData = onWon();
        if (!hasStarted && onCalledOff)
            onCalledOff();
        // Comes after `won` is filled, because the length of the wait depends on it.
        CloseUnlessSomebodyComes();
    }
    return *won;
}

// --- moves

rummy::Round& Table::RunningRound() {
    if (rummy::Round* round = match.CurrentRound())
        return *round;
    throw WrongMove("no round is being played");
}

void Table::Draw(int seat, rummy::Pile pile) {
    // Throws on a wrong move before anything here has changed or been sent.
    RunningRound().Draw(seat, pile);
    ShowFor(setup.timing.moveShown);
    CardDrawnEvt drawn;
    drawn.SeatId = seat;
    // Relies on both enums giving the piles the same values.
    drawn.Source = static_cast<CardPile>(pile);
    Tell(Other(seat), [&](auto& game) { game.PushCardDrawn(drawn); });
}

void Table::Pass(int seat) {
    rummy::Round& round = RunningRound();
    round.Pass(seat);
    TurnEnded(seat);
    const int next = round.ActiveSeat();
    TurnEndedPassEvt passed;
    passed.SeatId = seat;
    passed.NextRemainingHardTimeout = Reserve(next);
    // The next player learns the stock card in advance, which is why drawing it needs no answer
    // with the card.
    if (const auto card = round.NextStockCard(next))
        passed.NextStockPileCard = ToWire(*card);
    passed.NextAllowPass = round.CanPass();
    passed.NextDrawFromDiscardPileAllowed = round.CanTakeDiscard();
    Tell(next, [&](auto& game) { game.PushTurnEndedPass(passed); });
    // Before BeginTurn, so that the next turn starts only after this move has been shown.
    ShowFor(setup.timing.moveShown);
    BeginTurn();
}

void Table::Discard(int seat, int uid) {
    rummy::Round& round = RunningRound();
    round.Discard(seat, uid);
    TurnEnded(seat);
    // Turns the accepted discard into the end of the round; both players then hear of the draw
    // instead of the discard.
    if (drawAtNextTurn)
        round.EndInDraw();
    if (round.GetPhase() == Phase::Over)
        return EndRoundInDraw();
    const int next = round.ActiveSeat();
    TurnEndedDiscardCardEvt discarded;
    discarded.SeatId = seat;
    discarded.DiscardedCard = ToWire(round.Discards().back());
    discarded.NextRemainingHardTimeout = Reserve(next);
    if (const auto card = round.NextStockCard(next))
        discarded.NextStockPileCard = ToWire(*card);
    Tell(next, [&](auto& game) { game.PushTurnEndedDiscardCard(discarded); });
    // Raises shownUntil to now if it has passed, then queues the discard behind what is still
    // being shown. At 50, with a draw shown until 51 and a discard of 1 second, this gives 52;
    // ShowFor(1) would leave it at 51.
    ShowFor(0);
    shownUntil += setup.timing.discardShown;
    BeginTurn();
}

void Table::Knock(int seat, int discardUid, const std::vector<std::vector<int>>& groups,
                  const std::vector<int>& deadwood) {
    const rummy::RoundResult result = RunningRound().Knock(seat, discardUid, groups, deadwood);
    drawAtNextTurn = false;
    match.Settle();
    clock.reset();

    RoundEndedEvt ended;
    ended.KnockerSeatId = seat;
    ended.DiscardedCard = ToWire(result.discarded);
    ended.UnderknockBonusPoints = result.undercutBonus;
    ended.GinBonusPoints = result.ginBonus;
    for (const int each : {0, 1}) {
        ended.PlayerStatesBeforeMeld.push_back(ToWire(result.before[each]));
        ended.PlayerStatesAfterMeld.push_back(ToWire(result.after[each]));
    }
    ended.PointsSnapshots = Scores();
    // The result travels inside the event for the round, so no separate GameWon is pushed after a
    // knock.
    if (match.Winner()) {
        ended.GameWon = Won();
    } else {
        PlanNextRound(setup.timing.nextRound);
        ended.NextRoundInfo = StartsIn(setup.timing.nextRound);
    }
    TellBoth([&](auto& game) { game.PushRoundEnded(ended); });
}

// Plays a turn in up to two steps: it draws, sets the timer again, and at the next call discards
// or knocks. A pass ends the turn in one step.
void Table::MoveOfComputer() {
    const rummy::Round& round = *match.CurrentRound();
    const int seat = round.ActiveSeat();
    rummy::ComputerPlayer& player = *players[seat].computer;
    using Choice = rummy::ComputerPlayer::Choice;
    if (round.GetPhase() != Phase::Discard) {
        const Choice choice = player.ChooseCard(round);
        if (choice == Choice::Pass)
            return Pass(seat);
        Draw(seat, choice == Choice::TakeDiscard ? rummy::Pile::Discard : rummy::Pile::Stock);
        thinking = schedule.After(setup.timing.thinking, [this] { MoveOfComputer(); });
        return;
    }
    const auto ending = player.ChooseEnding(round);
    if (!ending.knock)
        return Discard(seat, ending.discarded.Uid);
    const auto uids = [](const CardList& cards) {
        std::vector<int> ids;
        for (const Card& card : cards)
            ids.push_back(card.Uid);
        return ids;
    };
    // The groups are turned into UIDs because Knock takes them as a player's game sends them and
    // has the rules check them alike.
    std::vector<std::vector<int>> groups;
    for (const CardList& group : ending.knock->groups)
        groups.push_back(uids(group));
    Knock(seat, ending.discarded.Uid, groups, uids(ending.knock->deadwood));
}

// --- the rest

void Table::Say(int seat, const Shared<ChatMessageData>& message) {
    if (!message || message->Data.size() > 100) // the name of a phrase or of an emote
        throw WrongMove("that is nothing to say at a table");
    ChatMessageEvt said;
    said.SenderSeatId = seat;
    said.Message = message;
    for (const Player& player : players)
        if (player.link.chat)
            player.link.chat->PushChatMessage(said);
}

void Table::DeclareOwnTable(int seat) {
    players[seat].wantsOwnTable = true;
    DeclaredIntentToUseInitialTableEvt declared;
    declared.SeatId = seat;
    TellBoth([&](auto& game) { game.PushDeclaredIntentToUseInitialTable(declared); });
}

void Table::ShowTable(int seat, int newTableId) {
    // There is one cooldown for the table, so a switch by one player also blocks the other.
    if (switchCooldown > 0)
        throw WrongMove("the table was changed a moment ago");
    tableId = newTableId;
    lastSwitcher = seat;
    switchCooldown = turnsBetweenTableSwitches;
    ActiveTableIdChangedEvt changed;
    changed.SeatId = seat;
    changed.ActiveTableId = tableId;
    changed.NextTableSwitchCooldown = switchCooldown;
    TellBoth([&](auto& game) { game.PushActiveTableIdChanged(changed); });
}

void Table::WinForTesters(int seat) {
    match.Win(seat, false);
    Finish();
}

std::vector<Shared<PointsSnapshot>> Table::Scores() const {
    std::vector<Shared<PointsSnapshot>> scores;
    for (const auto& points : match.Scores()) {
        PointsSnapshot snapshot;
        snapshot.SeatPoints = std::vector<std::int32_t>(points.begin(), points.end());
        // The first entry is the score at the start and the later ones each close a round: three
        // entries mean two rounds.
        snapshot.Reason = scores.empty() ? PointsSnapshotReason::GAME_STARTED : PointsSnapshotReason::ROUND_ENDED;
        scores.push_back(snapshot);
    }
    return scores;
}

GameState Table::State(int seat) const {
    GameState state;
    if (match.Winner())
        state.CurrentGameState = GameRunningState::WON;
    else if (match.CurrentRound() || match.RoundsPlayed() > 0)
        state.CurrentGameState = GameRunningState::RUNNING;
    state.RoundNumber = match.RoundsPlayed();
    state.PointsSnapshots = Scores();
    const rummy::Round* round = match.CurrentRound();
    for (const int other : {0, 1}) {
        const Player& player = players[other];
        GameStatePerSeat each;
        each.Ready = player.ready;
        each.Connected = player.link || player.computer;
        const double spent = round && round->ActiveSeat() == other ? Overtime() : 0;
        // Cut off, not rounded up as in Reserve: 7.8 seconds are told as 7 here and as 8 there.
        each.RemainingHardTimeout = static_cast<int>(std::max(0.0, player.reserve - spent)); // rather too little
        state.GameStatePerSeat.push_back(each);
    }
    state.CurrentTableId = tableId;
    state.CooldownTableSwitchTurns = switchCooldown;
    state.LastTableSwitcherSeatId = lastSwitcher;
    if (won) {
        GameWinState result;
        result.WinnerSeatId = won->WinnerSeatId;
        result.GameWonEvt = *won;
        state.WinState = result;
    }
    if (!round) {
        if (nextRound)
            state.NextRoundInfo = StartsIn(nextRoundAt - schedule.Now());
        return state;
    }
    state.CurrentRoundState = RoundRunningState::RUNNING;
    RunningRoundState running;
    running.TurnNumber = round->TurnNumber();
    running.ActiveSeatId = round->ActiveSeat();
    running.TurnState =
        round->GetPhase() == Phase::Discard ? ActivePlayerTurnState::DISCARD : ActivePlayerTurnState::DRAW;
    running.DiscardPileCards = ToWire(round->Discards());
    if (const auto card = round->NextStockCard(seat))
        running.NextStockPileCard = ToWire(*card);
    running.PassAllowed = round->CanPass();
    running.DrawFromDiscardPileAllowed = round->CanTakeDiscard();
    running.StockPileRemainingCardCount = round->StockCount();
    // While the last move is still being shown, turnBegan lies ahead: 2 seconds early in a turn of
    // 20 would give 22, which is held to 20.
    running.RemainingSoftTimeout = std::clamp(turnBegan + setup.timing.turn - schedule.Now(), 0.0, setup.timing.turn);
    state.RunningRound = running;
    return state;
}

}
