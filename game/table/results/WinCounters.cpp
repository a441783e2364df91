/*
 * Keeps two tallies of finished games: local statistics with streaks, and wins by player for the
 * current series. The first follows GameController's event; the second is fed through OnGameWon
 * and starts over when the opponent changes.
 */
#include "game/table/results/WinCounters.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/NetworkGameData.h"
#include "game/table/game/GameController.h"
#include "game/table/players/ControllerUser.h"

namespace kivo {

void GameWinLoseTracker::Inject(Container& c) {
    c(game, localStats);
}

void GameWinLoseTracker::Initialize() {
    game->OnControllerWon.Subscribe(this, &GameWinLoseTracker::OnControllerWon);
}

void GameWinLoseTracker::OnControllerWon(int controllerId, WinType) {
    // The cast gives null when the winner is not a ControllerUser, and that counts as a loss.
    const bool won = dynamic_cast<ControllerUser*>(game->GetController(controllerId));
    localStats->Modify([won](LocalStats& stats) {
        if (won) {
            ++stats.TotalWinCount;
            ++stats.ConsecutiveWinCount;
            stats.ConsecutiveLoseCount = 0;
        } else {
            ++stats.TotalLoseCount;
            ++stats.ConsecutiveLoseCount;
            stats.ConsecutiveWinCount = 0;
        }
    });
}

void UserWinCountTracker::Inject(Container& c) {
    c(network);
}

void UserWinCountTracker::OnGameWon(int winnerSeat) {
    const std::string winner = network->Data.SeatUserReps().at(winnerSeat)->UserId;
    OnGameWonByPlayer.RaiseGuarded("won game", winner, network->Data);
    // Clearing comes before counting, so this win belongs to the new series: after 2 wins against
    // one opponent, a first win against another gives 1.
    if (const std::string rival = network->Data.OpponentUserRep()->UserId; std::exchange(opponent, rival) != rival)
        wins.clear();
    ++wins[winner];
}

int UserWinCountTracker::GetWinCount(const std::string& userId) const {
    const auto found = wins.find(userId);
    return found == wins.end() ? 0 : found->second;
}

}
