#pragma once
#include <initializer_list>

namespace kivo::devserver {

// Seconds. The game shows everything at leisure; nobody's clock runs meanwhile. Counting a round takes it twelve to
// seventeen: a longer pause would only be waited through, and whoever isn't ready gets the next round a moment later.
struct Timing {
    double turn = 20;    // for each turn
    double reserve = 60; // of each seat and round, once a turn took longer

    // How long the table shows what is told to it. A player's clock starts there once it has shown the other's move.
    double dealShown = 7.7;
    double pauseAfterDeal = 4; // before the first of those moves
    double moveShown = 1, discardShown = 0.5;
    double onTheLine = 0.5; // of each turn, and nobody's time: else a reserve would shrink faster here than there
    double late = 2;        // for an answer that was on its way when the time ran out

    double firstRound = 1;
    double nextRound = 16.5;
    double afterDraw = 7;
    double thinking = 2; // of a computer player, on the average
    double waitForPlayers = 60;

    Timing FasterBy(double factor) const {
        Timing faster = *this;
        for (double* time :
             {&faster.turn, &faster.reserve, &faster.dealShown, &faster.pauseAfterDeal, &faster.moveShown,
              &faster.discardShown, &faster.onTheLine, &faster.late, &faster.firstRound, &faster.nextRound,
              &faster.afterDraw, &faster.thinking, &faster.waitForPlayers})
            *time /= factor;
        return faster;
    }
};

}
