#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/GameEvents.h"

// The calendar of live events. It counts its days from the world's first start, and tells the games when it changes.

namespace kivo::devserver {

using DataMainServer::GameEvents::GameEvent;
using DataMainServer::GameEvents::GameEventId;

// An event that comes again and again:
//     const PlannedEvent sale({.kind = GameEventId::IAPOFFER_WEBIMAGE_V1, .firstDay = 2, .days = 1, .every = 7});
struct PlannedEvent {
    struct Plan {
        GameEventId kind;
        double firstDay = 0, days = 1; // a first day below 0: it already runs in a new world
        double every = 0;              // days from one start to the next; 0: only when /debug/events/start says so
        void (*describe)(World&, GameEvent&) = nullptr; // adds its ExtraDataJSON, or whom it is meant for
    };
    explicit PlannedEvent(Plan plan);
};

// Hears of every event's end, also of one that ended while the server was off.
struct WhenEventEnds {
    explicit WhenEventEnds(void (*action)(World&, const GameEvent&));
};

// The occurrence that runs now; none if none does. Its Guid tells it from the one before.
Shared<GameEvent> RunningEvent(World& world, GameEventId kind);
// The same, if the player has the level for it.
Shared<GameEvent> RunningEvent(World& world, const Player& player, GameEventId kind);

// A new occurrence, in place of a running one.
void StartEvent(World& world, GameEventId kind, double days, double daysFromNow = 0);
void EndEvent(World& world, GameEventId kind);

// From now on only what is started by hand runs.
void EmptyCalendar(World& world);

}
