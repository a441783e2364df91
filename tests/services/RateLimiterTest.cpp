/*
 * Checks which start-up actions the menu shows on successive visits. A visit builds a new scene
 * and a new limiter, so what carries over is the stored record of each key, the start time of the
 * session and whether the launch is still fresh.
 */
#include "game/services/menu_queue/StartSequenceRateLimiter.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

struct MenuLimiter : FoundationTest {
    // One visit of the menu: the keys of what was shown.
    std::string Visit(const std::vector<ShowRequestInfo>& requests) {
        Container scene;
        DialogInstaller::InstallProject(scene);
        DialogInstaller::InstallScene(scene);
        // Only the first visit of a test is a fresh launch; the exchange clears the flag for those
        // that follow.
        StartSequenceRateLimiter limiter(scene.Get<SequenceRunner>(), std::exchange(isFresh, false), started);
        std::string shown;
        for (const ShowRequestInfo& request : requests)
            limiter.AddAction([&] { shown += request.Key; }, request);
        Frames(20);
        world.ClearScene();
        return shown;
    }

    bool isFresh = true;
    // One second back, so that whatever a visit shows falls after the start of the session.
    DateTime started = DateTime::UtcNow().AddSeconds(-1);
};

TEST_F(MenuLimiter, EachRuleHasItsMomentAndThreeThingsAreEnoughForAVisit) {
    const std::vector<ShowRequestInfo> requests = {
        {WhenToShow::Never, "n"},
        {WhenToShow::OnEveryMenuEntry, "p", [] { return false; }},
        {WhenToShow::OncePerPhone, "1"},
        {WhenToShow::OnFreshLaunch, "F"},
        {WhenToShow::EveryXTimePassed, "T", {}, true, TimeSpan::FromDays(2)},
        {WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession, "R"},
        {WhenToShow::OnEveryMenuEntry, "u", {}, false},
    };
    // 1, F and T use up the three places, so R has to wait. The u still comes, as its last flag is
    // false. On the second visit only R and u are due.
    EXPECT_EQ(Visit(requests), "1FTu");
    EXPECT_EQ(Visit(requests), "Ru");
    EXPECT_EQ(Visit(requests), "u");
}

TEST_F(MenuLimiter, AnUnreadableRecordCountsAsNone) {
    for (const char* record : {"", "{", "[1]", R"({"lastShowTimeTicks":"soon","successfulShows":1})"}) {
        KivoPlayerPrefs::SetString("ssrl_1", record);
        EXPECT_EQ(Visit({{WhenToShow::OncePerPhone, "1"}}), "1") << record;
    }
}

}
