#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// A multiplied hourly bonus whose advert was watched.
void opening::HourlyBonusTicket(MenuOpening&) {}

// A free spin, unless the pass has just claimed them all.
void opening::FreeWheel(MenuOpening&) {}

// The hourly wheel with a doubled prize.
void opening::DoubledWheel(MenuOpening&) {}

// A scratch card, unless the pass has just claimed them all.
void opening::ScratchCard(MenuOpening&) {}

// Today's welcome bonus.
void opening::WelcomeBonus(MenuOpening&) {}

}
