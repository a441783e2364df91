#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// A new token that logs this player in.
std::string AddToken(World& world, Player& player);

}
