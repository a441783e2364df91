#include "engine/app/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/storage/Preferences.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <malloc.h>
#include <thread>

namespace kivo {

namespace {

using Clock = std::chrono::steady_clock;

constexpr char help[] = R"(Arguments:
  --scene NAME       opens another scene first
  --size WxH         the window's size, 1280x720 unless said otherwise
  --offscreen        draws into memory, without a window
  --seconds N        ends after that time
  --shot FILE.png    writes what the game shows at the end (after 3 seconds unless said otherwise)
  --every N          writes a picture every N seconds instead, FILE_01.png and so on, 60 frames a second exactly
  --platform NAME    the kind of phone to be: Android, IOS, …
  --server URL       where the main server answers
  --check-content    reads every content file, says what is wrong, and ends
)";

Window::Options WindowOptions(const AppSetup& setup, const Arguments& arguments) {
    Window::Options options;
    options.title = setup.title;
    options.offscreen = arguments.Has("offscreen");
    if (!arguments.Has("size"))
        return options;
    const std::string size = arguments.Get("size");
    int end = 0;
    constexpr int largest = 8192;
    if (std::sscanf(size.c_str(), "%dx%d%n", &options.width, &options.height, &end) != 2 ||
        end != static_cast<int>(size.size()) || options.width < 1 || options.height < 1 || options.width > largest ||
        options.height > largest)
        throw UsageError("--size wants WIDTHxHEIGHT, not \"" + size + "\"");
    return options;
}

std::string FirstScene(const AppSetup& setup, const Arguments& arguments) {
    const std::string scene = arguments.Get("scene", setup.firstScene);
    std::string known;
    for (const std::string& name : Scenes::Names()) {
        if (name == scene)
            return scene;
        known += "\n  " + name;
    }
    if (known.empty())
        throw UsageError("there is no content in \"" + Content::Root() +
                         "\": start from the program's folder, or name it in KIVO_CONTENT");
    throw UsageError("there is no scene \"" + scene + "\"; there are:" + known);
}

int CheckContent() {
    const int before = Log::Problems(); // what doesn't stop a file from loading, such as a missing picture
    const std::vector<std::string> faults = Templates::CheckAll();
    for (const std::string& fault : faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    const int count = static_cast<int>(faults.size()) + Log::Problems() - before;
    std::printf("%d faults in the content\n", count);
    return count == 0 ? 0 : 1;
}

// Holds the frames apart as Time::TargetFrameRate says.
class Pace {
public:
    float BeginFrame() {
        const Clock::time_point now = Clock::now();
        return std::chrono::duration<float>(now - std::exchange(last, now)).count();
    }
    void EndFrame(Window& window, bool hidden) {
        const int rate = hidden ? hiddenRate : Time::TargetFrameRate();
        window.SetVerticalSync(rate <= 0);
        const auto length = std::chrono::duration_cast<Clock::duration>(
            std::chrono::duration<double>(1.0 / (rate > 0 ? rate : unknownDisplayRate)));
        next = std::max(next + length, Clock::now() - length); // after a long frame: no race to catch up
        if (rate > 0 || window.IsOffscreen())
            std::this_thread::sleep_until(next);
    }

private:
    static constexpr int hiddenRate = 10, unknownDisplayRate = 60;
    Clock::time_point last = Clock::now(), next = last;
};

// Pictures of a movement. The game's clock then goes by frames and not by how fast this machine draws.
class Series {
public:
    static constexpr float frame = 1 / 60.0f;
    Series(const std::string& shot, double every)
        : stem(shot.substr(0, shot.rfind('.')))
        , every(every) {}
    bool IsWanted() const { return every > 0; }
    void AfterFrame() {
        if (Time::UnscaledNow() + frame / 2 < every * (count + 1))
            return;
        const std::string number = std::to_string(++count);
        WritePng(Screen::Capture(), stem + (count < 10 ? "_0" : "_") + number + ".png");
    }

private:
    std::string stem;
    double every;
    int count = 0;
};

// Memory that went back to the system would cost time again when the next screen opens.
void KeepFreedMemory() {
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // else large parts would go back,
    mallopt(M_TRIM_THRESHOLD, 64 << 20); // and so would the top of the heap
}

// A lost display ends the program from within a library. Nothing is in a state to be tidied up then: what has to stay is
// stored, and this goes before all other things that the end would destroy.
class Playing {
public:
    Playing() { isPlaying.value = true; }
    ~Playing() { isPlaying.value = false; }

private:
    struct State {
        bool value; // false at first, as all statics
        ~State() {
            if (!value)
                return;
            Preferences::Program().Save();
            std::_Exit(EXIT_FAILURE);
        }
    };
    static inline thread_local State isPlaying;
};

int RunGame(const AppSetup& setup, const Arguments& arguments) {
    FirstScene(setup, arguments); // a wrong name opens no window
    const std::string shot = arguments.Get("shot");
    const double seconds = arguments.Number("seconds", shot.empty() ? 0 : 3);
    const Window::Options options = WindowOptions(setup, arguments);

    const Playing playing;
    World world;
    Window window(options);
    Arguments ownArguments = arguments;
    StartApp(setup, ownArguments);

    Pace pace;
    Series series(shot, shot.empty() ? 0 : arguments.Number("every", 0));
    while (!world.IsQuitting() && (seconds <= 0 || Time::UnscaledNow() < seconds)) {
        window.PumpEvents();
        const float delta = pace.BeginFrame();
        const bool isSeen = !world.IsPaused() || world.HasFocus(); // minimised, it runs on without being drawn
        Renderer::Current().drawsEveryFrame = isSeen;
        world.Step(series.IsWanted() ? Series::frame : delta);
        if (isSeen)
            window.Present();
        if (series.IsWanted())
            series.AfterFrame();
        else
            pace.EndFrame(window, world.IsPaused());
    }

    int result = 0;
    if (!shot.empty() && !series.IsWanted() && !WritePng(Screen::Capture(), shot)) {
        std::fprintf(stderr, "%s can't be written\n", shot.c_str());
        result = 1;
    }
    world.Quit();
    Scenes::Shutdown();
    return result;
}

}

void StartApp(const AppSetup& setup, Arguments& arguments) {
    KeepFreedMemory();
    Scenes::SetProject(std::make_unique<Container>());
    Container& project = Scenes::Project();
    project.BindInstance(&arguments);
    if (setup.install)
        setup.install(project);
    project.Complete();
    project.RunTicks();
    if (setup.start && !arguments.Has("scene"))
        setup.start();
    else
        Scenes::Load(FirstScene(setup, arguments));
}

int RunApp(int argc, char** argv, const AppSetup& setup) {
    std::signal(SIGXFSZ, SIG_IGN); // a file that may not grow is a failed write, no reason to die
    try {
        if (const char* content = std::getenv("KIVO_CONTENT"))
            Content::SetRoot(content);
        const Arguments arguments(argc, argv);
        if (arguments.Has("help")) {
            std::printf("%s%s", help, setup.help.c_str());
            return 0;
        }
        return arguments.Has("check-content") ? CheckContent() : RunGame(setup, arguments);
    } catch (const UsageError& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 2;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "The game ends: %s\n", problem.what());
        return 1;
    }
}

}
