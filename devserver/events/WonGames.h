#pragma once
#include "devserver/tables/Tables.h"

// The events pay for won games when the game asks, so the server notes which were really won.

namespace kivo::devserver {

// Hears of every match that a person has won.
struct WhenMatchIsWon {
    explicit WhenMatchIsWon(void (*action)(Player& winner, const MatchRequest&));
};

// Lets a resident do something now and then, and a few times before anybody has come, so that feeds are never empty.
void KeepResidentsBusy(World& world, double everySeconds, int atFirst, void (*action)(Player& resident));

std::int64_t DayNumber(); // in UTC

}
