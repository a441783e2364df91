// How evenly a deal runs: its slowest frame against the usual one. Above 2 the player sees it jerk.
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Window.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "tests/OfflineGame.h"
#include "tests/bench/engine/Measure.h"
#include "tests/table/LocalGame.h"

#include <cstdio>
#include <thread>

using namespace kivo;

namespace {

constexpr float frame = 1 / 60.0f;

// What the frames take on a machine that has nothing else to do, however busy this one is: the time that the processor
// spent on the game's thread, where every hitch shows in full, and on the threads that draw, which share their work.
class FrameClock {
public:
    double Taken() const {
        const double game = ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - gameStart;
        const double all = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - allStart;
        return game + (all - game) / std::max(1u, std::thread::hardware_concurrency());
    }

private:
    double gameStart = ProcessorTime(CLOCK_THREAD_CPUTIME_ID), allStart = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
};

// Milliseconds of each frame, from the first card on the table to the first turn.
std::vector<double> MeasureDeal() {
    World world;
    Window window({.title = "Deal", .width = 1280, .height = 720, .offscreen = true});
    LocalGame::Offer(StartOffline());
    Scenes::Load("Game");
    std::vector<double> frames;
    const auto isDealing = [] {
        return Scenes::Current() && Scenes::Current()->Get<TableAnimationsController>()->IsPlayingAnimation();
    };
    for (int opening = 0; !isDealing(); ++opening) {
        if (opening > 1000)
            throw std::runtime_error("the deal doesn't begin");
        world.Step(frame);
    }
    Scenes::Project()
        .Get<IInGameAudioPlayer>()
        ->PlayStartGame(); // finds the sound device, as the menu does in the game
    while (isDealing()) {
        const FrameClock clock;
        world.Step(frame);
        window.Present();
        glFinish();
        frames.push_back(clock.Taken());
    }
    world.Quit();
    Scenes::Shutdown();
    return frames;
}

// In a process of its own, where everything happens for the first time.
std::vector<double> MeasureNewDeal() {
    std::vector<double> frames;
    FILE* output = popen((ThisProgram() + " once").c_str(), "r");
    for (double taken = 0; output && std::fscanf(output, "%lf", &taken) == 1;)
        frames.push_back(taken);
    if (!output || pclose(output) != 0 || frames.empty())
        throw std::runtime_error("no deal could be measured");
    return frames;
}

}

int main(int argc, char** argv) {
    const std::string_view wish = argc > 1 ? argv[1] : "";
    if (wish == "once") {
        KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
        for (const double taken : MeasureDeal())
            std::printf("%.4f\n", taken);
        return 0;
    }
    // Each frame shows the same in every run; its best time is the program's own, not that of a busy machine.
    std::vector<double> best = MeasureNewDeal();
    for (int run = 1; run < 4; ++run) {
        const std::vector<double> again = MeasureNewDeal();
        for (std::size_t i = 0; i < std::min(best.size(), again.size()); ++i)
            best[i] = std::min(best[i], again[i]);
    }
    if (wish == "frames") // where the slow one is
        for (std::size_t i = 0; i < best.size(); ++i)
            std::printf("%.2f s: %.3g ms\n", static_cast<float>(i) * frame, best[i]);
    std::vector<double> sorted = best;
    std::sort(sorted.begin(), sorted.end());
    const double median = sorted[sorted.size() / 2];
    std::printf("deal, usual frame in ms: %.3g\n", median);
    std::printf("deal, slowest frame against the usual one: %.3g\n", sorted.back() / median);
}
