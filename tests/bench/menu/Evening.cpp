// What the menu costs while nobody touches it, what its dialogs cost, and what an evening leaves behind.
#include "engine/draw/Renderer.h"
#include "engine/phone/Device.h"
#include "game/debug/screens/DialogPreviewer.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/player/Matches.h"

#include <malloc.h>

namespace kivo::play {

namespace {

double Megabytes() {
    malloc_trim(0);
    return static_cast<double>(Device::UsedMemoryBytes()) / (1 << 20);
}

double Median(std::vector<double> values) {
    std::ranges::sort(values);
    return values[values.size() / 2];
}

// The game's own frame, without the server's and the player's share.
void Step() {
    Time::Advance(Venue::frame);
    World::Current().Step(Venue::frame);
}

double Milliseconds(const std::function<void()>& work) {
    const double before = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
    work();
    return ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - before;
}

void ReportIdleMenu(const std::string& name, Venue& venue, int level) {
    Player anna(venue, {.level = level});
    anna.Pass(10);
    Renderer::Current().drawsEveryFrame = true;
    std::vector<double> allocations(90);
    int drawCalls = 0;
    for (double& count : allocations) {
        const std::int64_t before = Allocations();
        Step();
        count = static_cast<double>(Allocations() - before);
        drawCalls = std::max(drawCalls, Renderer::Current().LastFrame().drawCalls);
    }
    Report((name + "_draw_calls").c_str(), drawCalls);
    Report((name + "_idle_frame_allocations").c_str(), Median(allocations)); // countdowns write their seconds anew
}

const Measurement firstMenu("menu", [] {
    Venue venue;
    ReportIdleMenu("menu", venue, 1);
});

const Measurement fullMenu("full_menu", [] {
    Venue venue{devserver::Options()};
    ReportIdleMenu("full_menu", venue, 30);
});

const Measurement rounds("rounds", [] {
    Venue venue;
    Player anna(venue, {.level = 30, .coins = 100'000});
    double afterTwo = 0;
    for (int round = 1; round <= 20; ++round) {
        SitDown(anna);
        Renderer::Current().DrawFrame();
        round % 2 ? Win(anna) : Lose(anna);
        LeaveTable(anna);
        anna.CloseDialogs();
        Renderer::Current().DrawFrame();
        afterTwo = round == 2 ? Megabytes() : afterTwo;
    }
    Report("megabytes_after_2_matches", afterTwo);
    Report("megabytes_more_after_20_matches", Megabytes() - afterTwo);
});

const Measurement dialogs("dialogs", [] {
    Venue venue{devserver::Options()};
    Player anna(venue, {.level = 30});
    anna.Tolerate(" "); // they are opened without being told what to show
    const std::vector<std::string> paths = AllDialogTemplates();
    Templates::Forget(); // reading the file belongs to the opening
    Renderer::Current().drawsEveryFrame = true;
    std::vector<double> frames(30);
    std::ranges::generate(frames, [] { return Milliseconds(Step); });

    std::pair<double, std::string> slowest;
    for (const std::string& path : paths) {
        Ref<IDialog> dialog;
        double worst = Milliseconds([&] {
            dialog = anna.Get<DialogManager>().CreateDialog(path);
            Step();
        });
        for (int frame = 0; frame < 12; ++frame)
            worst = std::max(worst, Milliseconds(Step));
        slowest = std::max(slowest, {worst, path});
        if (dialog)
            dialog->Owner().Destroy();
        Renderer::Current().drawsEveryFrame = false;
        anna.Pass(0.2f);
        Renderer::Current().drawsEveryFrame = true;
    }
    Report("dialogs_opened", static_cast<double>(paths.size()));
    Report(("slowest_opening_frame_against_menu (" + slowest.second + ")").c_str(), slowest.first / Median(frames));
    Report("megabytes_after_every_dialog", Megabytes());
});

}

}
