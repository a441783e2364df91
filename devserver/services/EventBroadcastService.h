#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Sends an item to everybody who watches the channel, and keeps it for those who come later.
void Broadcast(World& world, const std::string& channel, const wire::Record& item);

}
