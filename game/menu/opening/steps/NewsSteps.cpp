#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// Asks whether the game may send notifications.
void opening::NotificationsPermission(MenuOpening&) {}

// Messages from us, the last one first.
void opening::AdminMessages(MenuOpening&) {}

// Introduces the clubs.
void opening::ClubIntroduction(MenuOpening&) {}

// Asks for a rating.
void opening::RateUs(MenuOpening&) {}

}
