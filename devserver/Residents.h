#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Moves the computer's residents into a world that has none, so that one person alone finds company.
void Inhabit(World& world);

// Lets a resident do something now and then, and a few times before anybody has come, so that feeds are never empty.
void KeepResidentsBusy(World& world, double everySeconds, int atFirst, void (*action)(Player& resident),
                       int minLevel = 1);

}
