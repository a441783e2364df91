/*
 * Records finished network games and judges from them whether games against one opponent end
 * suspiciously soon. The tracker notes when the first round starts and adds an entry when the game
 * is won. SuspiciousUserBehaviour reads the same MatchHistory and tests it against two windows, a
 * short one and a longer one. A game counts only once its entry is in the history, so
 * IsLosingOnPurpose has to be asked after that.
 */
#include "game/table/results/MatchHistory.h"
#include "engine/core/Time.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/net/GameServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/services/analytics/Analytics.h"
#include "game/table/game/GameController.h"
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "protocol/clients/GameService.h"

namespace kivo {

void NetworkGameHistoryTracker::Inject(Container& c) {
    c(connection, history, network, game, settings, broadcaster);
}

void NetworkGameHistoryTracker::Initialize() {
    broadcaster->OnGameWon.Subscribe(this, &NetworkGameHistoryTracker::GameWon);
    connection->GameService->OnRoundStarted.Subscribe(this, &NetworkGameHistoryTracker::RoundStarted);
}

void NetworkGameHistoryTracker::RoundStarted() {
    // Later rounds keep the first time, so the duration covers the game and not just its last
    // round.
    if (!gameStartTime)
        gameStartTime = Time::RealSinceStart();
}

void NetworkGameHistoryTracker::GameWon(const DataGameServer::GameWonEvt& event) {
    const NetworkGameData& data = network->Data;
    const auto& joined = settings->NetworkGameState;
    // The duration is 0 when no round start was heard. A game joined in a state other than CREATED
    // is marked as not seen whole, and Check skips it.
    history->AddEntry({
        .opponentUserId = data.OpponentUserRep()->UserId,
        .didPlayerWon = event.WinnerSeatId == data.MySeatId(),
        .winReason = event.GameWinReason,
        .gameDuration = gameStartTime ? static_cast<float>(Time::RealSinceStart() - *gameStartTime) : 0,
        .wasFromInvite = data.MatchData && data.MatchData->FromInvite,
        .turnCount = game->TurnCount,
        .wasSeenWhole = !joined || joined->CurrentGameState == DataGameServer::GameRunningState::CREATED,
    });
}

// --- games lost on purpose

static int TurnsFrom(const char* key, int standard) {
    // A limit of 0 switches the turn test off, since no count lies below it. The seconds have a
    // floor of 10, so their test stays on.
    return std::clamp(FirebaseRemote::Int(key, standard), 0, 1000);
}
static float SecondsFrom(const char* key, float standard) {
    return std::clamp(FirebaseRemote::Float(key, standard), 10.0f, 1000.0f);
}

// These three limits are fixed at construction, while the longer window's turn limit is read anew
// at each call of IsLosingOnPurpose.
SuspiciousUserBehaviour::SuspiciousUserBehaviour()
    : TimeConsideredCheatingSecsShort(SecondsFrom("TimeConsideredCheatingSecsShort", 20))
    , TimeConsideredCheatingSecs(SecondsFrom("TimeConsideredCheatingSecs", 30))
    , TurnCountConsideredCheatingShort(TurnsFrom("TurnCountConsideredCheatingShort", 4)) {}

void SuspiciousUserBehaviour::Inject(Container& c) {
    c(history);
}

IsLosingOnPurposeRes SuspiciousUserBehaviour::Check(const Window& window, const std::string& opponentUserId) const {
    std::size_t considered = 0;
    int suspicious = 0, tooShort = 0, tooFew = 0;
    for (const MatchEntry& match : history->History) {
        // Skipped matches do not use up the window: it spans the latest matches that qualify, not
        // the latest in the history.
        if (match.wasFromInvite || !match.wasSeenWhole || match.opponentUserId != opponentUserId)
            continue;
        if (++considered > window.consideredMatches)
            break;
        const bool isShort = match.gameDuration < window.minSeconds, hasFew = match.turnCount < window.minMoveCount;
        tooShort += isShort;
        tooFew += hasFew;
        suspicious += isShort || hasFew;
    }
    using enum IsLosingOnPurposeRes;
    // With limits of 20 seconds and 4 turns, a game of 15 seconds and 6 turns and one of 12
    // seconds and 3 turns give suspicious 2, tooShort 2 and tooFew 1, hence TooShortMatchTime. Two
    // such games are enough for the short window, even if there is no third.
    return suspicious < window.suspiciousMatches ? NotLosingOnPurpose
        : tooShort > tooFew                      ? TooShortMatchTime
        : tooFew > tooShort                      ? TooFewTurns
                                                 : TooShortMatchTimeAndTooFewTurns;
}

bool SuspiciousUserBehaviour::IsLosingOnPurpose(const std::string& opponentUserId) const {
    const Window windows[] = {
        {3, 2, TimeConsideredCheatingSecsShort, TurnCountConsideredCheatingShort},
        {5, 3, TimeConsideredCheatingSecs, TurnsFrom("TurnCountConsideredCheating", 6)},
    };
    // Indexed by the result's value, so the order must follow the enum. The empty first slot is
    // not reached, because the loop skips NotLosingOnPurpose.
    static constexpr const char* events[] = {
        nullptr,
        "SuspiciousBehaviourTooShortMatchTime",
        "SuspiciousBehaviourTooFewTurns",
        "SuspiciousBehaviourTooFewTurnsAndShortMatchTime",
    };
    for (const Window& window : windows) {
        const IsLosingOnPurposeRes result = Check(window, opponentUserId);
        if (result == IsLosingOnPurposeRes::NotLosingOnPurpose)
            continue;
        Log::Info("Suspicious behaviour detected: " + EnumName(result));
        Analytics::Event(events[static_cast<std::size_t>(result)]);
        return true;
    }
    return false;
}

}
