#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// New levels, and the rooms and features that they open.
void opening::LevelUps(MenuOpening&) {}

}
