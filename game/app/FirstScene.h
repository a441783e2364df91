#pragma once

namespace kivo {

// Sits the player down at the card table, where the hostess teaches the game.
void OpenFirstScene();

}
