#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Moves the computer's residents into a world that has none, so that one person alone finds company.
void Inhabit(World& world);

}
