#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Tells everybody that the server is about to restart; they should come back after that many seconds.
void AnnounceRestart(World& world, double seconds);

}
