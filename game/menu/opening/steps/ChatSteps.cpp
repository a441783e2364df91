#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// The conversation of the message that opened the game.
void opening::TryOpenChatFromPushNotification(MenuOpening&) {}

}
