/*
 * Judges the player's logged network games, newest last, to choose the next opponent.
 */
#include "game/features/matchmaking/OpponentRules.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"

namespace kivo {

bool NeedsAnEasyGame(const LocalStats_ns::LocalStats& stats, int level, std::int64_t betCoins) {
    // Both limits are inclusive: with the fallbacks, 400 coins at level 10 still qualify.
    if (betCoins > FirebaseRemote::Int(FirebaseRemoteKeys::MatchmakeWithAiMaxCoins, 400) ||
        level > FirebaseRemote::Int(FirebaseRemoteKeys::MatchmakeWithAiMaxLevel, 10))
        return false;
    const auto& logs = stats.NetworkGameLogs;
    // The size test comes first and also keeps end() - 3 inside the log.
    if (logs.size() < 4 ||
        std::any_of(logs.end() - 3, logs.end(), [](const auto& log) -> bool { return log->PlayedWithAI; }))
        return false;
    if (stats.ConsecutiveLoseCount > 4)
        return true;
    // Of the last six games, two wins still qualify and three don't.
    return logs.size() >= 6 &&
        std::count_if(logs.end() - 6, logs.end(), [](const auto& log) -> bool { return log->Won; }) < 3;
}

std::vector<std::string> GetDontMatchWithUsers(const LocalStats_ns::LocalStats& stats) {
    // Walks back from the newest game, returning one id at most.
    for (auto log = stats.NetworkGameLogs.rbegin(); log != stats.NetworkGameLogs.rend(); ++log)
        if (!(*log)->PlayedWithAI && !(*log)->OpponentUserId.empty())
            return {(*log)->OpponentUserId};
    return {};
}

}
