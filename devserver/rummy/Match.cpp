/*
 * Carries scores and the winner from round to round. StartRound deals, the caller plays that round
 * to its end, and Settle books it and clears the way for the next. Once there is a winner,
 * StartRound refuses and Win changes nothing.
 */
#include "devserver/rummy/Match.h"

namespace kivo::rummy {

Match::Match(MatchRules matchRules, std::uint32_t seed)
    : rules(std::move(matchRules))
    , random(seed)
    , startingSeat(rules.startingSeat.value_or(static_cast<int>(random() % 2))) {}

Round& Match::StartRound() {
    if (winner)
        throw WrongMove("the game is over");
    return round.emplace(Deal::Prepared(rules.preparedHands, random), startingSeat, rules.justGin);
}

void Match::Settle() {
    if (!round || round->GetPhase() != Phase::Over)
        throw std::logic_error("no finished round to count");
    ++roundsPlayed;
    std::array<int, 2> points = Points();
    // A drawn round has no result: the same points are pushed again and startingSeat stays.
    if (const auto& result = round->Result()) {
        points[result->winner] += result->points;
        if (result->winner == result->knocker)
            ++(result->ginBonus > 0 ? gins : knocks)[result->winner];
        startingSeat = rules.startingSeat.value_or(result->winner);
        if (points[result->winner] >= rules.targetPoints)
            winner = result->winner;
    }
    scores.push_back(points);
    round.reset();
}

void Match::Win(int seat, bool byResignation) {
    if (winner)
        return;
    winner = seat;
    wasResigned = byResignation;
    round.reset();
}

}
