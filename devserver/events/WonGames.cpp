#include "devserver/events/WonGames.h"

namespace kivo::devserver {

namespace {

std::vector<void (*)(Player&, const MatchRequest&)>& WinListeners() {
    static std::vector<void (*)(Player&, const MatchRequest&)> all;
    return all;
}

void TellOfWin(World&, const MatchReport& report) {
    Player* winner = report.Winner();
    if (winner && !winner->isResident)
        for (const auto listener : WinListeners())
            listener(*winner, report.request);
}

[[maybe_unused]] const bool hearsOfWins = (Tables::AfterMatch().push_back(TellOfWin), true);

}

WhenMatchIsWon::WhenMatchIsWon(void (*action)(Player&, const MatchRequest&)) {
    WinListeners().push_back(action);
}

std::int64_t DayNumber() {
    return World::UtcTicks() / (24LL * 3600 * 10'000'000);
}

}
