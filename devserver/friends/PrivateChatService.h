#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Puts a message into the conversation of the two, whatever it holds and whether or not they are friends.
void WriteTo(Player& receiver, Player& sender, const std::string& message);

}
