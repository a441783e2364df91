// The monkey tester plays, first with a healthy server and then with one that drops, delays and fails. The same seed
// takes the same course. Two hours of game time under the sanitizers, half an hour in each of the four outings:
//
//     KIVO_MONKEY_MINUTES=30 KIVO_SEED=1 ASAN_OPTIONS=handle_sigill=1:intercept_tls_get_addr=0
//     build/test/journeys/journeys_monkey
#include "game/debug/monkey/Monkey.h"

#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/ui/EventSystem.h"
#include "game/debug/monkey/AutomatedTestingUtils.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "tests/play/journeys/monkey/Secrets.h"
#include "tests/play/player/AllEvents.h"

namespace kivo::play {

namespace {

int Setting(const char* name, int otherwise) {
    return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise;
}

struct Outing {
    int level;
    TestingKind kind;
    int healthySeconds, sickSeconds;
    bool hasAllEvents = false;
    friend void PrintTo(const Outing& outing, std::ostream* out) {
        *out << "Level" << outing.level << std::array{"Smart", "Dumb", "Hasty"}[static_cast<int>(outing.kind)];
    }
};

// Several presses a second, often twice on the same button: before answers have come and while dialogs move.
void ClickHastily(Ref<Selectable>& last) {
    Random& chance = Random::Shared();
    if (chance.Below(4) != 0)
        return;
    std::vector<Ref<Selectable>> buttons = World::Current().FindAll<Selectable>();
    std::ranges::shuffle(buttons, std::mt19937_64(chance.Next()));
    if (last && last->IsActiveAndEnabled() && chance.Below(4) == 0)
        buttons.insert(buttons.begin(), last);
    for (const Ref<Selectable>& button : buttons)
        if (button->IsInteractable() && AutomatedTestingUtils::IsButtonClickable(*button)) {
            Log::Info("[MONKEYTEST] Clicking button: " + AutomatedTestingUtils::ButtonStr(*button));
            return AutomatedTestingUtils::SimulateButtonClick(last = button);
        }
}

// A scratch card waits for what the smart monkey can't do.
void Rub(Player& player) {
    const Vec2 window(Screen::Width(), Screen::Height());
    for (float height = 0.1f; height < 0.9f && player.Sees("ScratchCardsContainerDialog"); height += 0.03f)
        player.Drag(window * Vec2(0.5f, height), window * Vec2(0.1f, height), 0.1f),
            player.Drag(window * Vec2(0.5f, height), window * Vec2(0.9f, height), 0.1f);
}

std::string InTheWay() {
    std::string paths = "\n  in the middle, from the top:";
    for (const UIHit& hit : EventSystem::HitsAt(Vec2(Screen::Width(), Screen::Height()) / 2.0f))
        paths += " " + hit.object->Path();
    return paths;
}

// A minute without a button to press is a dead end, and so are a few buttons that lead nowhere; the monkey would get
// out of either by starting anew.
void Watch(Player& player, TestingKind kind, int seconds) {
    const std::string& log = player.WholeLog();
    for (int second = 0, withoutClick = 0; second < seconds; ++second) {
        const std::size_t before = log.size();
        player.Pass(1);
        const bool hasClicked = kind == TestingKind::DUMB_MONKEY || log.find("Clicking button", before) != log.npos;
        withoutClick = hasClicked ? 0 : withoutClick + 1;
        if (withoutClick % 10 == 9)
            Rub(player);
        const bool goesInCircles = log.find("Detected being stuck", before) != log.npos &&
            !log.substr(log.rfind("Clicking button")).starts_with("Clicking button: GiftboxOpeningDialog"); // all taps
        const bool isStuck = withoutClick >= 55 || goesInCircles;
        ASSERT_TRUE(MonkeyTester::MonkeyTesterActive && !isStuck)
            << "after " << second << " seconds\n"
            << log.substr(std::max<std::size_t>(std::min(log.rfind("Clicking button"), log.size()), 2500) - 2500, 4000)
            << sight::Describe() << InTheWay();
    }
}

struct MonkeyAtLarge : testing::TestWithParam<Outing> {};

}

TEST_P(MonkeyAtLarge, BreaksNothing) {
    const Outing outing = GetParam();
    const int seed = Setting("KIVO_SEED", 1), half = 30 * Setting("KIVO_MONKEY_MINUTES", 0);
    Secrets secrets;
    devserver::Options options;
    options.seed = seed;
    Venue venue(options);
    if (outing.hasAllEvents != (seed % 2 == 0)) // other seeds also change the calendar and the purse
        StartAllEvents(venue);
    Player anna(venue,
                {.level = outing.level,
                 .coins = seed % 3 == 0 ? 150 : 500'000,
                 .isNewcomer = outing.level == 1,
                 .closesDialogs = false,
                 .arguments = {"--debug"}});
    secrets.Watch(anna);
    DebugSwitches::Current().DisconnectAfterDebugIAPs = false;
    Random::Shared().Seed(seed);
    Ref<Selectable> lastClicked;
    Monkey::CustomClickAttempt = [&] { ClickHastily(lastClicked); };
    const Ref<Monkey> monkey = Monkey::StartTester(Scenes::Project(), TestingSpeed::X1, outing.kind);

    ASSERT_NO_FATAL_FAILURE(Watch(anna, outing.kind, half ? half : outing.healthySeconds));

    venue.Page("/debug/faults?drop=60&delay=1&errors=0.2");
    DebugSwitches::Current().DisconnectAfterDebugIAPs = true;
    anna.Tolerate();
    MonkeyTester::IgnoreLogsThatCoinsList = {""};
    ASSERT_NO_FATAL_FAILURE(Watch(anna, outing.kind, half ? half : outing.sickSeconds));

    venue.Page("/debug/faults?drop=0&delay=0&errors=0");
    monkey->Owner().Destroy();
    ASSERT_TRUE(anna.PassUntil([&] { return anna.Get<MainServerConnection>().IsAuthenticated(); }, 90))
        << sight::Describe();
    secrets.HandOutEveryKind(anna, venue);
    secrets.ExpectNoneInTheClear(anna);
    EXPECT_THAT(secrets.ServerLog(), testing::Not(testing::HasSubstr("a delayed action failed")));
}

INSTANTIATE_TEST_SUITE_P(, MonkeyAtLarge,
                         testing::Values(Outing{30, TestingKind::SMART_MONKEY, 600, 60, true},
                                         Outing{1, TestingKind::SMART_MONKEY, 90, 60},
                                         Outing{12, TestingKind::DUMB_MONKEY, 60, 60},
                                         Outing{21, TestingKind::CUSTOM_MONKEY, 45, 45}),
                         testing::PrintToStringParamName());

}
