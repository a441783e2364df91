#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// What was left on the last season's pass.
void opening::UncollectedPassRewards(MenuOpening&) {}

// A challenge whose advert was watched.
void opening::DoubledQuestReward(MenuOpening&) {}

// A new season, or its ticket.
void opening::BattlePass(MenuOpening&) {}

}
