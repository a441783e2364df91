// What the menu costs while nobody touches it, what its dialogs cost, and what an evening leaves behind. FrameWatch.h
// says what a frame is. Memory is all that the process holds, the development server and the software OpenGL included.
// KIVO_EVERY_SCREEN=1 prints each screen's slowest frame and step.
#include "engine/phone/Device.h"
#include "game/debug/screens/DialogPreviewer.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/bench/engine/FrameWatch.h"
#include "tests/play/player/AllEvents.h"
#include "tests/play/player/Matches.h"

#include <malloc.h>
#include <sstream>
#include <sys/wait.h>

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

// Ten seconds, once everything has been seen. Countdowns run. The few frames that allocate are those in which something
// happens: a ping, the adverts turn their page, a button asks whether its offer still holds.
void ReportIdleMenu(const std::string& name, Venue& venue, int level) {
    FrameWatch watch(venue, {.level = level});
    Player& anna = watch.GetPlayer();
    anna.Pass(10);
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

// Found by a process of its own, since reading a dialog's file belongs to its opening.
std::vector<std::string> UnreadDialogs() {
    int ends[2];
    if (pipe(ends) != 0)
        throw std::runtime_error("no pipe can be made");
    if (fork() == 0) {
        const World world;
        for (const std::string& path : AllDialogTemplates())
            dprintf(ends[1], "%s\n", path.c_str());
        _exit(0);
    }
    close(ends[1]);
    std::istringstream lines(Content::ReadText("/dev/fd/" + std::to_string(ends[0])));
    close(ends[0]);
    wait(nullptr);
    return {std::istream_iterator<std::string>(lines), {}};
}

// Opens screens one after the other, each for the first time, and remembers the slowest frame of each.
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
            anna.CloseDialogs();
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

    void Report() const {
        const Screen& slowest = *std::ranges::max_element(screens, {}, &Screen::whole);
        const Screen& longestStep = *std::ranges::max_element(screens, {}, &Screen::step);
        const double usual = FrameWatch::Usual(menu, &Frame::whole);
        kivo::Report("screens_opened", static_cast<double>(screens.size()));
        kivo::Report("menu_usual_frame_ms", usual);
        kivo::Report("menu_usual_step_without_pixels_ms", FrameWatch::Usual(menu, &Frame::step));
        kivo::Report(("slowest_opening_frame_ms (" + slowest.name + ")").c_str(), slowest.whole);
        kivo::Report(("slowest_opening_step_without_pixels_ms (" + longestStep.name + ")").c_str(), longestStep.step);
        kivo::Report("slowest_opening_frame_in_menu_frames", slowest.whole / usual);
        if (!sceneChanges.empty())
            kivo::Report("slowest_frame_of_a_change_of_scene_ms", FrameWatch::Most(sceneChanges, &Frame::whole));
    }

private:
    struct Screen {
        std::string name;
        double whole, step;
    };

    // The menu is measured before each, so that both meet the same machine. Nobody looks at the way back.
    void Visit(const std::string& name, float seconds, const std::function<void()>& open) {
        watch.Draw(true);
        menu.push_back(watch.During([&] { anna.Pass(0.05f); }).back());
        std::vector<Frame> frames = watch.During([&] {
            open();
            anna.Pass(seconds);
        });
        // A dialog that gives up may load the menu anew. That is no opening, and has a line of its own.
        const auto leaving = std::ranges::find_if(frames.begin() + 1, frames.end(), &Frame::changesScene);
        std::copy(leaving, frames.end(), std::back_inserter(sceneChanges));
        frames.erase(leaving, frames.end());
        Renderer::Current().DrawFrame(); // with the pictures that were still to come: they count for the memory
        watch.Draw(false);
        screens.push_back({name, FrameWatch::Most(frames, &Frame::whole), FrameWatch::Most(frames, &Frame::step)});
        if (std::getenv("KIVO_EVERY_SCREEN"))
            std::fprintf(stderr, "%6.1f %6.1f %5.1f %4.0f %s\n", screens.back().whole, screens.back().step,
                         menu.back().whole, Megabytes(), name.c_str());
    }

    FrameWatch& watch;
    Player& anna;
    std::string wanted;
    std::vector<Screen> screens;
    std::vector<Frame> menu, sceneChanges;
};

const Measurement dialogs("dialogs", [] {
    const std::vector<std::string> paths = UnreadDialogs();
    Venue venue(Lively());
    StartAllEvents(venue);
    FrameWatch watch(venue, {.level = 30, .coins = 100'000});
    Player& anna = watch.GetPlayer();
    anna.Pass(1);
    Visits visits(watch);
    visits.TouchEveryButton();
    PlayRound(anna, true);
    anna.Tolerate(" "); // of dialogs that know nothing
    for (const std::string& path : paths)
        visits.Open(path);
    FrameWatch::Explain();
    visits.Report();
    Report("megabytes_after_every_screen", Megabytes());
});

}

}
