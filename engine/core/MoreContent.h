#pragma once
#include <string>

namespace kivo {

// A second folder, named from the content folder, for what that one lacks: the screens of a program beside the game.
void LookForContentIn(std::string folder);

}
