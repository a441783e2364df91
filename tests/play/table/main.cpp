// Whole games at the card table, without a server.
//   build/run/tests/play/table/play_table [--room RoomC] [--seed 7] [--target 100] [--hand "1s 2s 3s …"] [--theirs "…"]
//   [--first 0]
//   [--hold "seconds x y x y"] [--drag "seconds x y x y …"]
//   [--no-cards] [--press "seconds x y …"] [--film "seconds seconds …"]: a picture at each of these times
#include "engine/app/App.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "game/app/Features.h"
#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/table/controls/RoundDisplays.h"
#include "tests/table/LocalGame.h"

#include <sstream>

using namespace kivo;

namespace {

// Asked for anew at each use, so callbacks that run later get the scheduler of the world that is
// current then.
Scheduler& Later() {
    return World::Current().GetScheduler();
}

// Places are parts of the window, from 0 to 1.
Vec2 OnWindow(Vec2 place) {
    return place * Vec2(Screen::Width(), Screen::Height());
}

// The button goes down after the given seconds, the pointer moves in frames 3 to 22 after that,
// and the button comes up in frame 30, when the pointer has rested at its goal. Without letsGo it
// stays down. The callbacks run long after this function has returned, so they hold copies.
void Drag(Vec2 from, Vec2 to, float after, bool letsGo) {
    Later().After(nullptr, after, Clock::Scaled, [=] {
        Input::MovePointer(OnWindow(from));
        Input::PressButton();
        for (int i = 1; i <= 20; ++i)
            Later().AfterFrames(nullptr, i + 2,
                                [=] { Input::MovePointer(OnWindow(glm::mix(from, to, static_cast<float>(i) / 20))); });
        if (letsGo)
            Later().AfterFrames(nullptr, 30, [] { Input::ReleaseButton(); });
    });
}

void Press(Vec2 place, float after) {
    // The pointer arrives two frames ahead of the button, and the button stays down for three
    // frames, from the second to the fifth.
    Later().After(nullptr, after, Clock::Scaled, [=] {
        Input::MovePointer(OnWindow(place));
        Later().AfterFrames(nullptr, 2, [] { Input::PressButton(); });
        Later().AfterFrames(nullptr, 5, [] { Input::ReleaseButton(); });
    });
}

}

int main(int argc, char** argv) {
    // Set before RunApp starts anything, so that a game begins without stored settings and leaves
    // none behind.
    KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
    AppSetup setup;
    setup.firstScene = "Game";
    setup.install = [](Container& project) {
        const Arguments& arguments = *project.Get<Arguments>();
        // A value that does not begin with a number makes stoi throw, which ends the start.
        const auto number = [&](const char* name, int standard) {
            return arguments.Has(name) ? std::stoi(arguments.Get(name)) : standard;
        };
        LocalGame::Seed = static_cast<std::uint32_t>(number("seed", 7));
        LocalGame::Rules.targetPoints = number("target", 30);
        // Without the argument the starting seat of the rules stays as it is, so the 0 here never
        // comes into play.
        if (arguments.Has("first"))
            LocalGame::Rules.startingSeat = number("first", 0);
        if (arguments.Has("hand"))
            LocalGame::Rules.preparedHands[0] = CardStringParser::ParseClientCards(arguments.Get("hand"), 0);
        if (arguments.Has("theirs"))
            LocalGame::Rules.preparedHands[1] = CardStringParser::ParseClientCards(arguments.Get("theirs"), 20);
        InstallFeatures(project);
        LocalGame::Offer(project);
        // Asks the project for a service, so it has to follow the lines that install them.
        if (arguments.Has("room"))
            project.Get<GameSceneSetup>()->SetRoomByResourcePath("Views/Rooms/" + arguments.Get("room"), true);

        Vec2 from, to;
        float when = 0;
        std::istringstream hold(arguments.Get("hold")), drags(arguments.Get("drag")), presses(arguments.Get("press"));
        // Takes a single group of five numbers, as its button is not released again.
        if (hold >> when >> from.x >> from.y >> to.x >> to.y)
            Drag(from, to, when, false);
        // Reads groups of five: "2 0.1 0.2 0.3 0.4 6 0.5 0.5 0.6 0.6" drags after 2 and after 6
        // seconds. An incomplete group at the end is left out.
        while (drags >> when >> from.x >> from.y >> to.x >> to.y)
            Drag(from, to, when, true);
        while (presses >> when >> from.x >> from.y)
            Press(from, when);
        if (arguments.Has("no-cards")) // the notice of an empty stock
            Later().After(nullptr, 8, Clock::Scaled, [] { Scenes::Current()->Get<OutOfCardsPrompt>()->Show(); });
        std::istringstream film(arguments.Get("film"));
        // The time stays a text, so the file is named as it was typed: "2.50" gives film_2.50.png.
        for (std::string time; film >> time;)
            Later().After(nullptr, std::stof(time), Clock::Scaled, [time] {
                // Waits for the end of the frame, so that the picture holds the frame as it was
                // finished.
                Later().AtEndOfFrame(nullptr, [time] { WritePng(Screen::Capture(), "film_" + time + ".png"); });
            });
        if (arguments.Has("statistics"))
            Later().After(nullptr, 1, Clock::Scaled, [] {
                const Renderer::Statistics& last = Renderer::Current().LastFrame();
                std::printf("%d draw calls, %d corners, %d views\n", last.drawCalls, last.vertices, last.views);
            });
    };
    return RunApp(argc, argv, setup);
}
