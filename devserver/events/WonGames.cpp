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

void KeepResidentsBusy(World& world, double everySeconds, int atFirst, void (*action)(Player&)) {
    const std::vector<Player*> residents = world.Residents();
    for (int i = 0; i < atFirst && !residents.empty(); ++i)
        action(*residents[world.Number(0, static_cast<int>(residents.size()) - 1)]);
    if (!world.options.isQuiet)
        world.schedule.Later(everySeconds * (0.5 + world.Chance()),
                             [=, &world] { KeepResidentsBusy(world, everySeconds, 1, action); });
}

std::int64_t DayNumber() {
    return World::UtcTicks() / (24LL * 3600 * 10'000'000);
}

}
