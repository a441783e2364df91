// What the engine and the toolkit can do, page by page: ./run --catalogue [--scene Parts]
#include "game/app/GameSetup.h"
#include "tests/play/catalogue/editor/Folders.h"

#include <cstdio>

// Two switches do their work without opening the app and return early; anything else starts the
// catalogue with its own title, first scene and help.
int main(int argc, char** argv) {
    using namespace kivo;
    const std::vector<std::string> words(argv, argv + argc);
    // The distance to the end counts the switch itself, so more than 2 means that two folders
    // follow. With fewer, or without the switch, it is passed over. The exit code is 1 only if
    // writing fails, not when the folders differ.
    if (const auto at = std::ranges::find(words, "--compare"); words.end() - at > 2)
        return std::fputs(DirectoryComparer::CompareDirectories(at[1], at[2]).c_str(), stdout) < 0;
    if (const auto at = std::ranges::find(words, "--season-logos"); words.end() - at > 1) {
        const DateTime today = DateTime::Now();
        SeasonLogoChecker::CheckSeasonLogoConsistency(
            at[1], SeasonLogoChecker::CalculateCurrentExpectedSeason(today.Year(), today.Month()));
        return 0;
    }

    AppSetup setup = GameSetup();
    setup.title = "Catalogue";
    setup.firstScene = "Tour";
    setup.help = "  --page N           the tour's page to open first, from 1\n"
                 "  --scene NAME       also the trials: Previews, TableStudio, ScratchPanel, CardStacks, Crowds\n"
                 "  --compare A B      names what differs between two folders\n"
                 "  --season-logos DIR sorts the seasons' logos below that folder into recent ones and the archive\n";
    return RunApp(argc, argv, setup);
}
