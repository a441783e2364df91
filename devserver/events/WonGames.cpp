/*
 * Passes a match report with a winner who isn't a resident on to the registered listeners.
 */
#include "devserver/events/WonGames.h"

namespace kivo::devserver {

namespace {

std::vector<void (*)(Player&, const MatchRequest&)>& WinListeners() {
    // Built on first use, so that global listeners can register before this file's own globals are
    // ready.
    static std::vector<void (*)(Player&, const MatchRequest&)> all;
    return all;
}

void TellOfWin(World&, const MatchReport& report) {
    Player* winner = report.Winner();
    if (winner && !winner->isResident)
        for (const auto listener : WinListeners())
            listener(*winner, report.request);
}

const AfterMatch hearsOfWins(TellOfWin);

}

WhenMatchIsWon::WhenMatchIsWon(void (*action)(Player&, const MatchRequest&)) {
    WinListeners().push_back(action);
}

}
