// What the menu costs while nobody touches it, what its dialogs cost, and what an evening leaves behind. FrameWatch.h
// says what a frame is. Memory is all that the process holds, the development server and the software OpenGL included.
// KIVO_EVERY_SCREEN=1 prints the cost of each screen.
#include "engine/phone/Device.h"
#include "game/debug/screens/AllDialogTemplates.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/bench/engine/FrameWatch.h"
#include "tests/play/player/AllEvents.h"
#include "tests/play/player/Matches.h"

#include <malloc.h>
#include <sstream>

namespace kivo::play {

namespace {

using Frame = FrameWatch::Frame;

double Megabytes() {
    malloc_trim(0);
    return static_cast<double>(Device::UsedMemoryBytes()) / (1 << 20);
}

devserver::Options Lively() {
    devserver::Options options;
    options.seed = 1;
    return options;
}

// Ten seconds, once the adverts have turned all their pages. Countdowns run. What allocates is the connection: every
// three seconds it sends a ping in one frame and hears the answer in the next.
void ReportIdleMenu(const std::string& name, Venue& venue, int level) {
    FrameWatch watch(venue, {.level = level});
    FrameWatch::FillPixels(false);
    Player& anna = watch.GetPlayer();
    anna.Pass(60);
    const std::vector<Frame> frames = watch.During([&] { anna.Pass(10); });
    Report((name + "_draw_calls").c_str(), FrameWatch::Most(frames, &Frame::drawCalls));
    Report((name + "_idle_frame_allocations").c_str(), FrameWatch::Usual(frames, &Frame::allocations));
    Report(Format("{0}_frames_that_allocate_of_{1}", name, frames.size()).c_str(),
           static_cast<double>(std::ranges::count_if(frames, &Frame::allocations)));
}

const Measurement firstMenu("menu", [] {
    Venue venue;
    ReportIdleMenu("menu", venue, 1);
});

const Measurement fullMenu("full_menu", [] {
    Venue venue(Lively());
    StartAllEvents(venue);
    ReportIdleMenu("full_menu", venue, 30);
});

void PlayRound(Player& player, bool wins) {
    SitDown(player);
    Renderer::Current().DrawFrame();
    wins ? Win(player) : Lose(player);
    Renderer::Current().DrawFrame();
    LeaveTable(player);
    player.CloseDialogs();
    Renderer::Current().DrawFrame();
}

const Measurement rounds("rounds", [] {
    Venue venue;
    FrameWatch watch(venue, {.level = 30, .coins = 100'000});
    watch.Draw(false);
    KivoPlayerPrefs::SetBool("GIFTBOXES_TUTORIAL_CLAIM_SHOWN", true); // a lesson that would stop him after ten wins
    double afterTwo = 0;
    for (int round = 1; round <= 20; ++round) {
        PlayRound(watch.GetPlayer(), round % 2);
        afterTwo = round == 2 ? Megabytes() : afterTwo;
    }
    Report("megabytes_after_2_matches", afterTwo);
    Report("megabytes_more_after_20_matches", Megabytes() - afterTwo);
});

// Opens screens one after the other.
class Visits : public Mortal {
public:
    explicit Visits(FrameWatch& watch)
        : watch(watch)
        , anna(watch.GetPlayer()) {
        World::Current().Hook(Phase::Input, Callback<>(this, [this] { // where a touch would ask for it
                                  if (!wanted.empty())
                                      anna.Get<DialogManager>().CreateDialog(std::exchange(wanted, {}));
                              }));
    }

    // These are filled by the server, as a player sees them.
    void TouchEveryButton() {
        std::vector<std::pair<std::string, Vec2>> buttons;
        for (const Ref<Button>& button : World::Current().FindAll<Button>()) {
            const SceneObject& object = button->Owner();
            const bool leadsToTable = object.Path().find("RoomCarousel") != std::string::npos;
            if (const auto place = sight::IsShown(object) && !leadsToTable ? sight::Reach(object) : std::nullopt)
                buttons.emplace_back(object.Parent()->Name() + "/" + object.Name(), *place);
        }
        for (const auto& [name, place] : buttons) {
            Visit(name, 0.8f, [&, place = place] { anna.Tap(place); });
            anna.CloseDialogsUntil([&] { return anna.ForemostDialog().empty(); });
            if (!anna.CanTouch("PreviousRoom") && !anna.CanTouch("NextRoom")) { // a screen of the menu itself
                Scenes::Load("MainMenu");
                anna.CloseDialogs();
            }
        }
    }

    // Without being told what to show.
    void Open(const std::string& path) {
        Visit(path, 0.4f, [&] { wanted = path; });
        for (const Ref<IDialog>& dialog : World::Current().FindAll<IDialog>())
            if (dialog && !dialog->Owner().Parent())
                dialog->Owner().Destroy();
        anna.Pass(0.2f);
    }

    int Count() const { return count; }

private:
    void Visit(const std::string& name, float seconds, const std::function<void()>& open) {
        watch.Draw(true);
        open();
        anna.Pass(seconds);
        FrameWatch::FillPixels(true); // with the pictures that were still to come: they count for the memory
        Renderer::Current().DrawFrame();
        FrameWatch::FillPixels(false);
        watch.Draw(false);
        ++count;
        if (std::getenv("KIVO_EVERY_SCREEN"))
            std::fprintf(stderr, "%4.0f MB after %s\n", Megabytes(), name.c_str());
    }

    FrameWatch& watch;
    Player& anna;
    std::string wanted;
    int count = 0;
};

const Measurement memory("memory", [] {
    Venue venue(Lively());
    StartAllEvents(venue);
    FrameWatch watch(venue, {.level = 30, .coins = 100'000});
    FrameWatch::FillPixels(false);
    Player& anna = watch.GetPlayer();
    KivoPlayerPrefs::SetBool("TOURNAMENT_TUTORIAL_SHOWN_KEY", true); // a lesson that outlives the visit to its screen
    anna.Pass(1);
    Visits visits(watch);
    visits.TouchEveryButton();
    PlayRound(anna, true);
    anna.Tolerate(" "); // of dialogs that know nothing
    for (const std::string& path : AllDialogTemplates())
        visits.Open(path);
    Report("screens_opened", visits.Count());
    Report("megabytes_after_every_screen", Megabytes());
});

// Dialogs as players meet them: journeys that together lead to all of them, each of which measures what it opens. One
// that is met more than once counts with its usual cost, since other programs disturb some of them.
const Measurement openings("openings", [] {
    const std::string lines = OutputOf("tests/bench/menu/openings.sh");
    std::map<std::string, std::vector<std::pair<double, double>>> dialogs; // whole frames, steps
    std::istringstream words(lines);
    std::pair<double, double> cost;
    for (std::string name; words >> cost.first >> cost.second >> name;)
        dialogs[name].push_back(cost);
    const auto usual = [&](const std::string& name, auto part) {
        auto& costs = dialogs.at(name);
        std::ranges::nth_element(costs, costs.begin() + costs.size() / 2, {}, part);
        return std::invoke(part, costs[costs.size() / 2]);
    };
    using Cost = std::pair<double, double>;
    const double menu = usual("menu", &Cost::first), start = usual("start", &Cost::first);
    dialogs.erase("menu");
    dialogs.erase("start");
    std::pair<double, std::string> slowest, longestStep;
    for (const auto& [name, costs] : dialogs) {
        slowest = std::max(slowest, {usual(name, &Cost::first), name});
        longestStep = std::max(longestStep, {usual(name, &Cost::second), name});
        if (std::getenv("KIVO_EVERY_SCREEN"))
            std::fprintf(stderr, "%6.1f %6.1f %s\n", usual(name, &Cost::first), usual(name, &Cost::second),
                         name.c_str());
    }
    FrameWatch::Explain();
    Report("dialogs_opened_with_data", static_cast<double>(dialogs.size()));
    Report("menu_usual_frame_ms", menu);
    Report(("slowest_opening_frame_ms (" + slowest.second + ")").c_str(), slowest.first);
    Report("slowest_opening_frame_in_menu_frames", slowest.first / menu);
    Report(("slowest_opening_step_without_pixels_ms (" + longestStep.second + ")").c_str(), longestStep.first);
    Report("usual_slowest_frame_of_a_dialog_that_comes_with_a_scene_ms", start);
});

}

}
