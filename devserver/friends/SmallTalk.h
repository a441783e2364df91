#pragma once
#include "devserver/World.h"

// What private conversations and those of clubs have in common.

namespace kivo::devserver {

constexpr std::string_view mediaMark = "%!K@I#V$O%"; // of a message that is more than words: a JSON object follows

std::string SmallTalk(World& world, std::string_view heard); // what a resident says to that

// Throws for what is no message: it is empty, endless or broken, or has media that were not uploaded here. Whoever
// reads it would fetch them from anywhere.
void CheckMessage(const World& world, std::string_view message);

}
