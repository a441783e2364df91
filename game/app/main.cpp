#include "engine/phone/Phone.h"
#include "game/app/GameSetup.h"

#include <unistd.h>

using namespace kivo;

static std::string LinkAmong(int argc, char** argv) {
    try {
        return Arguments(argc, argv).Get("link");
    } catch (const UsageError&) {
        return {}; // RunApp says what is wrong
    }
}

int main(int argc, char** argv) {
    // What was open before belongs to this program alone: a browser that it starts would hold the server's lock as
    // well, and keep the server alive.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);

    // As on a phone, a link goes to the game that runs already, else it starts one.
    const std::string link = LinkAmong(argc, argv);
    if (!link.empty() && Links::HandOver(link))
        return 0;

    AppSetup setup = GameSetup();
    setup.help +=
        "  --link ADDRESS     opens a link, such as that of a log-in mail, also in a game that runs already\n";
    setup.install = [link, installGame = setup.install](Container& project) {
        Phone::Current().links.launchAddress = link;
        Phone::Current().links.Listen();
        installGame(project);
    };
    return RunApp(argc, argv, setup);
}
