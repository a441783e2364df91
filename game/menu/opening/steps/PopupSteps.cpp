#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// A dialog for each running event and offer, the one shown longest ago first.
void opening::EventsAndOffersRoundRobin(MenuOpening&) {}

// The leaderboard event that runs.
void opening::LeaderboardEvent(MenuOpening&) {}

}
