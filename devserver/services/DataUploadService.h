#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Keeps a picture or a recording and answers the address at which anybody can fetch it. Throws for one that is empty or
// larger than a megabyte. When the store is full, the oldest files go.
std::string StoreFile(World& world, std::string bytes);

}
