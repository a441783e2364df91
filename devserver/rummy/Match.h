#pragma once
#include "devserver/rummy/Round.h"

namespace kivo::rummy {

struct MatchRules {
    int targetPoints = 100;
    bool justGin = false;
    // For testers: each round is dealt like this.
    std::array<CardList, 2> preparedHands;
    std::optional<int> startingSeat;
};

// Rounds until one player reaches the target. The winner of a round begins the next one.
class Match {
public:
    Match(MatchRules rules, std::uint32_t seed);

    Round& StartRound();
    // Counts a round that is over.
    void Settle();
    void Resign(int seat) { Win(Other(seat), true); }
    void Win(int seat, bool byResignation);

    Round* CurrentRound() { return round ? &*round : nullptr; }
    const Round* CurrentRound() const { return round ? &*round : nullptr; }
    int RoundsPlayed() const { return roundsPlayed; }
    const MatchRules& Rules() const { return rules; }
    const std::vector<std::array<int, 2>>& Scores() const { return scores; } // first 0 and 0, then after each round
    const std::array<int, 2>& Knocks() const { return knocks; }              // rounds won so, by seat
    const std::array<int, 2>& Gins() const { return gins; }
    const std::array<int, 2>& Points() const { return scores.back(); }
    std::optional<int> Winner() const { return winner; }
    bool WasResigned() const { return wasResigned; }

private:
    MatchRules rules;
    std::mt19937 random;
    int startingSeat;
    std::optional<Round> round;
    int roundsPlayed = 0;
    std::vector<std::array<int, 2>> scores{{0, 0}};
    std::array<int, 2> knocks{}, gins{};
    std::optional<int> winner;
    bool wasResigned = false;
};

}
