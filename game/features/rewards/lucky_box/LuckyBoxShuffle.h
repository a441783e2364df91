#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Random.h"

namespace kivo {

// How the boxes change places in one round of the shell game.
struct LuckyBoxShuffle {
    struct Move {
        int FirstPosition = -1, SecondPosition = -1;
        void Describe(Fields& f);
        bool Touches(int place) const { return place == FirstPosition || place == SecondPosition; }
    };
    struct Round {
        int cloverAtFirst = 0, cloverAtLast = 0;
        std::vector<Move> moves;
    };
    void Describe(Fields& f);

    // No pair changes places twice in a row. Where the table allows no further move, the round is shorter.
    Round Draw(int boxes, Random& chance) const;

    std::vector<Move> _moves{{0, 1}, {1, 2}, {0, 2}, {1, 0}, {2, 1}, {2, 0}};
    bool _firstMoveAlwaysWithClover = true;
    int _minimumMovesWithClover = 2, _moveSteps = 3;

private:
    std::vector<bool> StepsWithClover(Random& chance) const;
};

}
