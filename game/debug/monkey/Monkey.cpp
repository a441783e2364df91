/*
 * Runs an automatic player that lives on its own object across scene changes. StartTester creates
 * it, Start picks one of three endless routines by Kind, and Update keeps the time scale and
 * watches for reasons to stop. The smart routine clicks real buttons and uses its click history
 * both to choose the next one and to notice that it goes round in circles; the dumb one taps and
 * drags at random; the custom one calls a function set from outside. Stop destroys the object, and
 * OnDestroy then takes back the global changes.
 */
#include "game/debug/monkey/Monkey.h"

#include "engine/core/Random.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "game/debug/console/DebugConsoleEnabler.h"
#include "game/debug/console/TextSearch.h"
#include "game/debug/monkey/AutomatedTestingUtils.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/device/KivoInput.h"
#include "game/net/MainServerConnection.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

KIVO_COMPONENT(Monkey)

namespace {

constexpr char firstScene[] = "Authentication";
constexpr float betweenClicks = 1.2f, longestWithoutClick = 60, afterReload = 3;
constexpr std::size_t longestHistory = 2000;

bool StopsTheMonkey(const LogLine& line) {
    return (line.type == LogType::Error || line.type == LogType::Exception) &&
        std::ranges::none_of(MonkeyTester::IgnoreLogsThatCoinsList,
                             [&](const std::string& part) { return ContainsInAnyCase(line.text, part); });
}

bool LeadsOut(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path counts as the
    // name.
    const std::string_view name = path.substr(path.rfind('/') + 1);
    for (const char* way : {"CloseButton", "BackgroundGroup", "FadeImage", "frameClose", "frameBackdrop"})
        if (name == way)
            return true;
    return false;
}

Vec2 AnywhereOnScreen() {
    return {Random::Shared().Range(0.0f, 1.0f) * Screen::Width(),
            Random::Shared().Range(0.0f, 1.0f) * Screen::Height()};
}

}

Ref<Monkey> Monkey::StartTester(Container& project, TestingSpeed speed, TestingKind kind) {
    auto* enabler = project.Get<DebugConsoleEnabler>();
    // The panel is closed before the tester exists, because the tester takes a visible panel as a
    // sign to stop. It is closed even when the start is then refused.
    enabler->HidePanel();
    if (MainServerConnection::TargetServerKind() == ServerKind::PRODUCTION) {
        Banners::DisplayNotification("MONKEY TESTER is not allowed on PRODUCTION.");
        return {};
    }
    const Ref<SceneObject> object = SceneObject::Create("MONKEY_TESTER");
    object->KeepAcrossScenes();
    const Ref<Monkey> monkey = object->AddComponent<Monkey>();
    // Start reads enabler and Kind, so both have to be set before it runs.
    monkey->enabler = enabler;
    monkey->Speed = speed;
    monkey->Kind = kind;
    return monkey;
}

void Monkey::Start() {
    // The flag is set before the event is raised, so listeners that look at it already see an
    // active tester.
    MonkeyTester::MonkeyTesterActive = true;
    MonkeyTester::OnMonkeyTesterStarted.Raise();
    StartRoutine(Kind == TestingKind::SMART_MONKEY ? Smart() : Kind == TestingKind::DUMB_MONKEY ? Dumb() : Custom());
    if (enabler->Console())
        enabler->Console()->PanelVisibilityChanged.Subscribe(this, [this](bool visible) {
            if (visible)
                Stop("openning DebugConsole stops it");
        });
    // The callback only raises an atomic flag and leaves the stopping to Update, so the object
    // isn't destroyed in the middle of logging. Once raised, the flag stays up.
    listening = Log::Subscribe([this](const LogLine& line) { sawError = sawError || StopsTheMonkey(line); });
}

void Monkey::Update() {
    if (Input::WasKeyPressed(FunctionKey(6)))
        return Stop("pressing F6 stops it");
    if (sawError)
        return Stop("because of error/exception");
    // Indexed by TestingSpeed, so the order must match the enum: X3 has index 2 and gives 3, x8
    // has index 3 and gives 8. The scale is set anew each frame, which overrides changes made
    // elsewhere during the run.
    constexpr float scales[] = {1, 2, 3, 8};
    Window::KeepDisplayAwake(true);
    Time::SetScale(scales[static_cast<int>(Speed)]);
}

void Monkey::Stop(const char* why) {
    // Logged as a warning, as an error would itself count as a reason to stop.
    Log::Warning(Format("[MONKEYTEST] Stopping ({0})", why));
    Owner().Destroy();
}

void Monkey::OnDestroy() {
    MonkeyTester::MonkeyTesterActive = false;
    // The subscribed lambda writes to this object, so it has to be let go together with it.
    listening.reset();
    Window::KeepDisplayAwake(false);
    KivoInput::TEST_Disable();
    Time::SetScale(1);
}

// Needs at least one path and returns an index into paths. Clicked paths are struck out from the
// newest click backwards until one is left. With A, B, C and the history B, C, A, first B goes,
// then C, and A is returned as the one not clicked for longest. With the history B, B only B goes,
// and chance decides between A and C.
std::size_t Monkey::Choose(const std::vector<std::string>& paths, const std::deque<std::string>& history) {
    std::map<std::string_view, std::size_t> left;
    for (std::size_t i = 0; i < paths.size(); ++i)
        left.emplace(paths[i], i);
    for (const std::string& clicked : history)
        if (left.erase(clicked) && left.size() == 1)
            return left.begin()->second;
    // Happens when all buttons share one path that was clicked before: the count drops from 1 to 0
    // and the loop never returns. Any of them may then be picked.
    if (left.empty())
        return Random::Shared().Below(static_cast<int>(paths.size()));
    // Ways out are dropped only if something else remains; otherwise nothing would be left to draw
    // from.
    if (!std::ranges::all_of(left, [](const auto& entry) { return LeadsOut(entry.first); }))
        std::erase_if(left, [](const auto& entry) { return LeadsOut(entry.first); });
    return std::next(left.begin(), Random::Shared().Below(static_cast<int>(left.size())))->second;
}

bool Monkey::ClickAButton() {
    std::vector<Ref<Selectable>> buttons = World::Current().FindAll<Selectable>();
    const std::size_t found = buttons.size();
    std::erase_if(buttons, [](const Ref<Selectable>& button) {
        // The hit tests come second, as they needn't run for a disabled button. Two of their
        // points are random, so a partly covered button may pass in one round and fail in the
        // next.
        return !button->IsInteractable() || !AutomatedTestingUtils::IsButtonClickable(*button);
    });
    if (buttons.empty()) {
        Log::Info(Format("[MONKEYTEST] No clickable buttons found out of {0} buttons", found));
        return false;
    }
    std::vector<std::string> paths;
    for (const Ref<Selectable>& button : buttons)
        paths.push_back(AutomatedTestingUtils::ObjectPathStr(*button));
    const std::size_t chosen = Choose(paths, _objectPathClickHistory);
    Log::Info("[MONKEYTEST] Clicking button: " + AutomatedTestingUtils::ButtonStr(*buttons[chosen]));
    AutomatedTestingUtils::SimulateButtonClick(buttons[chosen]);
    // Newest goes first, as Choose and the check in Smart() expect; the oldest drops out beyond
    // 2000.
    _objectPathClickHistory.push_front(paths[chosen]);
    if (_objectPathClickHistory.size() > longestHistory)
        _objectPathClickHistory.pop_back();
    return true;
}

Routine Monkey::Smart() {
    for (double lastClickTime = Time::Now();;) {
        co_await Seconds(betweenClicks);
        if (Time::Now() - lastClickTime > longestWithoutClick) {
            Log::Warning("[MONKEYTEST] Loading Scene0 because of not being able to click any button for 60 secs "
                         "(/SpeedMultiplier).");
            Scenes::Load(firstScene);
            co_await Seconds(afterReload);
        }
        KivoInput::TEST_SimulateMouseButtonDown();
        co_await NextFrame();
        if (ClickAButton())
            lastClickTime = Time::Now();
        KivoInput::TEST_SimulateMouseButtonUp();
        co_await NextFrame();

        // Looks at the last 15, 30 and so on up to 150 clicks, as far as the history reaches. A
        // window of 15 * i clicks counts as stuck with at most i different paths: 15 clicks on one
        // button, or 30 clicks on two, but not 30 on three.
        for (std::size_t i = 1; i <= 10 && _objectPathClickHistory.size() >= 15 * i; ++i) {
            const auto newest = _objectPathClickHistory.begin();
            const std::size_t distinct = std::set<std::string_view>(newest, newest + 15 * i).size();
            if (distinct > i)
                continue;
            Log::Warning(Format(
                "[MONKEYTEST] Loading Scene0. Detected being stuck. Only {0} distinct clicks in last {1} clicks.",
                distinct, 15 * i));
            Scenes::Load(firstScene);
            co_await Seconds(afterReload);
        }
    }
}

Routine Monkey::Dumb() {
    for (;;) {
        co_await Seconds(0.1f);
        const Vec2 from = AnywhereOnScreen(), to = AnywhereOnScreen();
        const int steps = Random::Shared().Below(2) ? 5 : 0; // of a drag; none for a tap
        KivoInput::TEST_SetMousePosition(from.x, from.y);
        KivoInput::TEST_SimulateMouseButtonDown();
        co_await NextFrame();
        // Sends the click to the button directly, in addition to the simulated mouse, which serves
        // code that reads the input itself.
        AutomatedTestingUtils::SimulateButtonClick(from);
        for (int step = 1; step <= steps; ++step) {
            co_await NextFrame();
            // The cast keeps the division from being done in integers, which would give 0 until
            // the last step. From x = 0 to x = 100 the pointer visits 20, 40, 60, 80 and 100.
            const Vec2 at = glm::mix(from, to, static_cast<float>(step) / steps);
            KivoInput::TEST_SetMousePosition(at.x, at.y);
        }
        // Gives the end of the drag a frame of its own before the button is released.
        if (steps > 0)
            co_await NextFrame();
        KivoInput::TEST_SimulateMouseButtonUp();
        co_await NextFrame();
    }
}

Routine Monkey::Custom() {
    for (;;) {
        co_await NextFrame();
        // The function is static and may be unset, or be set while the routine runs, so it is
        // checked every time. It gets a turn every second frame.
        if (CustomClickAttempt)
            CustomClickAttempt();
        co_await NextFrame();
    }
}

}
