#include "game/debug/monkey/Monkey.h"

#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/storage/DataFolder.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/device/gates/DebugGates.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

namespace {

int Setting(const char* name, int otherwise) {
    return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise;
}

struct Outing {
    int level;
    TestingKind kind;
    bool isServerSick;
    friend void PrintTo(const Outing& outing, std::ostream* out) {
        *out << "Level" << outing.level << (outing.kind == TestingKind::DUMB_MONKEY ? "Dumb" : "Smart")
             << (outing.isServerSick ? "Sick" : "");
    }
};

// A scratch card waits for what the smart monkey can't do.
void Rub(Player& player) {
    const Vec2 window(Screen::Width(), Screen::Height());
    for (float height = 0.1f; height < 0.9f && player.Sees("ScratchCardsContainerDialog"); height += 0.03f)
        player.Drag(window * Vec2(0.5f, height), window * Vec2(0.1f, height), 0.1f),
            player.Drag(window * Vec2(0.5f, height), window * Vec2(0.9f, height), 0.1f);
}

void ExpectNoTokenInTheClear(Player& player) {
    std::string kept = player.WholeLog();
    for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder::Persistent()))
        if (file.is_regular_file())
            kept += Content::ReadText(file.path());
    for (const std::string& token : player.Get<AuthTokenStorage>().GetTokensForAuthentication())
        EXPECT_EQ(kept.find(token), kept.npos);
}

struct MonkeyAtLarge : testing::TestWithParam<Outing> {};

}

// KIVO_MONKEY_MINUTES=120 makes it a long one, KIVO_MONKEY_SEED another.
TEST_P(MonkeyAtLarge, BreaksNothing) {
    const Outing outing = GetParam();
    const int seed = Setting("KIVO_MONKEY_SEED", 1);
    devserver::Options options;
    options.seed = seed;
    Venue venue(options);
    Player anna(venue, {.level = outing.level, .coins = 500'000, .closesDialogs = false, .arguments = {"--debug"}});
    if (outing.isServerSick) {
        venue.Faults() = {.dropEvery = 60, .answerDelay = 1, .errorShare = 0.2};
        anna.Tolerate();
        MonkeyTester::IgnoreLogsThatCoinsList = {""};
    }
    Random::Shared() = Random(seed);
    Monkey::StartTester(Scenes::Project(), TestingSpeed::X1, outing.kind);

    // A minute without a button to press is a dead end; the monkey would get out of it by starting anew.
    const std::string& log = anna.WholeLog();
    const int seconds = 60 * Setting("KIVO_MONKEY_MINUTES", outing.level == 30 ? 10 : 3);
    for (int second = 0, withoutClick = 0; second < seconds; ++second) {
        const std::size_t before = log.size();
        anna.Pass(1);
        const bool hasClicked =
            outing.kind == TestingKind::DUMB_MONKEY || log.find("Clicking button", before) != log.npos;
        withoutClick = hasClicked ? 0 : withoutClick + 1;
        if (withoutClick % 10 == 9)
            Rub(anna);
        ASSERT_TRUE(MonkeyTester::MonkeyTesterActive && withoutClick < 55)
            << log.substr(std::max<std::size_t>(std::min(log.rfind("Clicking button"), log.size()), 1500) - 1500, 3000)
            << sight::Describe();
    }
    ExpectNoTokenInTheClear(anna);
}

INSTANTIATE_TEST_SUITE_P(, MonkeyAtLarge,
                         testing::Values(Outing{30, TestingKind::SMART_MONKEY, false},
                                         Outing{1, TestingKind::SMART_MONKEY, false},
                                         Outing{12, TestingKind::DUMB_MONKEY, false},
                                         Outing{25, TestingKind::SMART_MONKEY, true}),
                         testing::PrintToStringParamName());

}
