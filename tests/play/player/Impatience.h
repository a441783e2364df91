#pragma once
#include "engine/core/Enum.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

KIVO_ENUM(Gesture, Escape, Return, Again, Wheel, Outside, Close, Away, Cut, Stutter)

// Somebody in a hurry: with KIVO_IMPATIENT=7:Escape:3 a journey goes on only until its seventh touch. Three frames
// later, whatever still moves or loads, comes a gesture that nobody expects; and then the way home, by the back key.
// The menu must be as new, and cards are dealt. ./hurry does that at every screen.
class Impatience {
public:
    static std::unique_ptr<Impatience> IfWanted(Venue& venue, const Arrival& arrival);
    explicit Impatience(Venue& venue)
        : venue(venue) {}
    ~Impatience();

    void AfterTouch(Player& player, Vec2 at); // ends the journey, as a passed one if nothing was wrong

private:
    Venue& venue;
    int touch = 0, frames = 0;
    Gesture gesture = Gesture::Escape;
};

}
