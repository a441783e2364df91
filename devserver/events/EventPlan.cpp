#include "devserver/events/GameEventsService.h"

// When the reward games and live events run. Each line of events has one at a time, so that a few run on any day.

namespace kivo::devserver {

namespace {

// One after the other, round and round.
void PlanInTurn(std::initializer_list<GameEventId> kinds, double firstDay, double days, double pause) {
    const double every = kinds.size() * (days + pause);
    for (const GameEventId kind : kinds) {
        PlannedEvent({.kind = kind, .firstDay = firstDay, .days = days, .every = every});
        firstDay += days + pause;
    }
}

[[maybe_unused]] const bool eventsPlanned = [] {
    using enum GameEventId;
    PlanInTurn({SCRATCH_CARD}, -1, 3, 2);
    PlanInTurn({LUCKY_BOX}, -2, 3, 3);
    PlanInTurn({HOT_BOARD}, -0.25, 3, 4);
    PlanInTurn({BOARD_BRAWL, JUST_GIN_GAME, PEACE_AND_ROLL}, -0.1, 3, 0.5);
    PlanInTurn({SPINNING_FRENZY, SPINOMANIA, SPINSANITY, SPIN_MYSTERY, SPINOMANIA_WILD_SPINS, SPINOMANIA_HALLOWEEN,
                SPINOMANIA_TREASURE_WHEELS, SPINSANITY_CAPPED, SPINOMANIA_BLACK_FRIDAY, SPINOMANIA_WHEELS_ON_FIRE,
                SPINOMANIA_CHRISTMAS},
               1, 2, 2);
    PlanInTurn({ADVENT_CALENDAR, CHRISTMAS_CANDYCANE_COLLECTION, VALENTINES_HEART_COLLECTION, EASTER_EGG_COLLECTION},
               -1, 12, 2);
    return true;
}();

}

}
