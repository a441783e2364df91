#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// The search for a new opponent that was asked for at the table.
void opening::CarriedMatchmaking(MenuOpening&) {}

// The ring of this week's tournament.
void opening::WeeklyRing(MenuOpening&) {}

}
