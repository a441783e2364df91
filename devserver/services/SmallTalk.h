#pragma once
#include "devserver/World.h"

// What private conversations and those of clubs have in common.

namespace kivo::devserver {

std::string SmallTalk(World& world, std::string_view heard); // what a resident says to that
void CheckMessageLength(std::string_view message);           // throws for an empty or endless one

}
