#pragma once
#include "devserver/rummy/Round.h"

namespace kivo::rummy {

enum class Strength { Normal, Easy, Dumb };

// Plays one seat, seeing only what its player would see.
class ComputerPlayer {
public:
    ComputerPlayer(int seat, Strength strength, std::uint32_t seed)
        : seat(seat)
        , strength(strength)
        , random(seed) {}

    enum class Choice { TakeDiscard, TakeStock, Pass };
    Choice ChooseCard(const Round& round);

    // How the turn ends: with this card, and with the whole hand on the table when the player knocks.
    struct Ending {
        Card discarded;
        std::optional<Laid> knock;
    };
    Ending ChooseEnding(const Round& round);

private:
    bool IsCareless(); // this time
    std::optional<Ending> TryKnock(const Round& round) const;

    int seat;
    Strength strength;
    std::mt19937 random;
    int takenUid = -1; // from the discard pile, in this turn
};

}
