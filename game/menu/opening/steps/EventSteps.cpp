#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// Dice that the calendar of keys has unlocked.
void opening::CalendarDice(MenuOpening&) {}

// Prizes of the leaderboard events.
void opening::LeaderboardEventRewards(MenuOpening&) {}

// What the hot board has paid since the last look.
void opening::HotBoardResults(MenuOpening&) {}

}
