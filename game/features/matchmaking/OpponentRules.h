#pragma once
#include "protocol/records/local/LocalStats.h"

// Whom the player should meet next, going by the games before.
namespace kivo {

// A beginner at low stakes who keeps losing, and whose last three opponents were people.
bool NeedsAnEasyGame(const LocalStats_ns::LocalStats& stats, int level, std::int64_t betCoins);

// The last person met, so that a new opponent is a new one.
std::vector<std::string> GetDontMatchWithUsers(const LocalStats_ns::LocalStats& stats);

}
