// How evenly a deal runs: its slowest frame against the usual one. Above 2 the player sees it jerk.
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Window.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "tests/table/LocalGame.h"

#include <chrono>
#include <cstdio>

using namespace kivo;

namespace {

constexpr float frame = 1 / 60.0f;

// Milliseconds of each frame, from the first card on the table to the first turn.
std::vector<double> MeasureDeal() {
    World world;
    Window window({.title = "Deal", .width = 1280, .height = 720, .offscreen = true});
    Scenes::SetProject(std::make_unique<Container>());
    LocalGame::Offer(Scenes::Project());
    Scenes::Project().Complete();
    Scenes::Load("Game");
    std::vector<double> frames;
    const auto isDealing = [] {
        return Scenes::Current() && Scenes::Current()->Get<TableAnimationsController>()->IsPlayingAnimation();
    };
    while (!isDealing()) // the scene opens
        world.Step(frame);
    Scenes::Project()
        .Get<IInGameAudioPlayer>()
        ->PlayStartGame(); // finds the sound device, as the menu does in the game
    while (isDealing()) {
        const auto start = std::chrono::steady_clock::now();
        world.Step(frame);
        window.Present();
        glFinish();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    world.Quit();
    Scenes::Shutdown();
    return frames;
}

}

int main(int argc, char**) {
    KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
    // Each frame shows the same in every run; its best time is the program's own, not that of a busy machine.
    std::vector<double> best = MeasureDeal();
    for (int run = 1; run < 4; ++run) {
        const std::vector<double> again = MeasureDeal();
        for (std::size_t i = 0; i < std::min(best.size(), again.size()); ++i)
            best[i] = std::min(best[i], again[i]);
    }
    if (argc > 1) // any argument: every frame
        for (std::size_t i = 0; i < best.size(); ++i)
            std::printf("%.2f s: %.3g ms\n", static_cast<float>(i) * frame, best[i]);
    std::vector<double> sorted = best;
    std::sort(sorted.begin(), sorted.end());
    const double median = sorted[sorted.size() / 2];
    std::printf("deal, usual frame in ms: %.3g\n", median);
    std::printf("deal, slowest frame against the usual one: %.3g\n", sorted.back() / median);
}
