#pragma once
#include "devserver/tables/Tables.h"

// The events pay for won games when the game asks, so the server notes which were really won.

namespace kivo::devserver {

// Hears of every match that a person has won.
struct WhenMatchIsWon {
    explicit WhenMatchIsWon(void (*action)(Player& winner, const MatchRequest&));
};

}
