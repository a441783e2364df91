/*
 * Draws a complete round in advance, as a list of swaps and the clover's place before and after.
 * StepsWithClover picks the steps that must move the clover; Draw then chooses a permitted swap
 * for each step and follows the clover along.
 */
#include "game/features/rewards/lucky_box/LuckyBoxShuffle.h"

namespace kivo {

void LuckyBoxShuffle::Move::Describe(Fields& f) {
    f("first", FirstPosition)("second", SecondPosition);
}

void LuckyBoxShuffle::Describe(Fields& f) {
    f("_moves", _moves)("_firstMoveAlwaysWithClover", _firstMoveAlwaysWithClover);
    f("_minimumMovesWithClover", _minimumMovesWithClover)("_moveSteps", _moveSteps);
}

std::vector<bool> LuckyBoxShuffle::StepsWithClover(Random& chance) const {
    std::vector<bool> steps(std::max(0, _moveSteps));
    std::vector<int> open;
    for (int i = 0; i < _moveSteps; ++i)
        open.push_back(i);
    // By default step 0 is fixed and one of steps 1 and 2 is drawn, such as {true, false, true}. A
    // forced first step counts as 1 even if the minimum is 0.
    for (int n = 0; !open.empty() && n < std::max<int>(_minimumMovesWithClover, _firstMoveAlwaysWithClover); ++n) {
        const int pick = n == 0 && _firstMoveAlwaysWithClover ? 0 : chance.Below(static_cast<int>(open.size()));
        steps[open[pick]] = true;
        open.erase(open.begin() + pick);
    }
    return steps;
}

LuckyBoxShuffle::Round LuckyBoxShuffle::Draw(int boxes, Random& chance) const {
    Round round;
    // A reference, so each swap updates the result's last place directly.
    int& clover = round.cloverAtLast = round.cloverAtFirst = chance.Below(boxes);
    // Its places are -1, which no move in the table touches, so the first step excludes no pair.
    Move last;
    for (const bool withClover : StepsWithClover(chance)) {
        std::vector<Move> allowed = _moves;
        std::erase_if(allowed, [&](const Move& move) {
            return (move.Touches(last.FirstPosition) && move.Touches(last.SecondPosition)) ||
                (withClover && !move.Touches(clover));
        });
        if (allowed.empty())
            break;
        last = round.moves.emplace_back(allowed[chance.Below(static_cast<int>(allowed.size()))]);
        // The sum less the old place is the other place: for swap 0 and 2 with the clover at 2, 0
        // + 2 - 2 = 0.
        if (last.Touches(clover))
            clover = last.FirstPosition + last.SecondPosition - clover;
    }
    return round;
}

}
