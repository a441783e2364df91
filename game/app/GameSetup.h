#pragma once
#include "engine/app/App.h"

namespace kivo {

// The game as its program composes it.
AppSetup GameSetup();

}
