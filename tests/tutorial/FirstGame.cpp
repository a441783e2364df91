#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/table/hand/HandCardsController.h"
#include "game/tutorial/widgets/TutorialSkipButton.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "tests/tutorial/Lesson.h"

#include <random>

namespace kivo {

using testing::ElementsAre;

// Somebody who has never played does what the lesson shows, and nothing else.
TEST_F(LessonTest, WhoFollowsTheHostessWinsWithGin) {
    int step = 0;
    while (!IsOver()) {
        ASSERT_TRUE(PassUntil([&] { return Wanted() || IsOver(); }, 60))
            << "nobody says what to do after step " << step;
        Pass(1.2f); // to look at it
        Shoot(std::to_string(10 + step));
        if (const auto wanted = Wanted())
            Follow(*wanted);
        Pass(0.3f);
        ASSERT_LT(++step, 30) << "the lesson goes round in circles";
    }
    Pass(2);
    Shoot("end");
    EXPECT_THAT(Game().SeatPoints, ElementsAre(31, 0));
    EXPECT_EQ(Game().WinnerControllerId, 10);
    EXPECT_EQ(Scenes::Project().Get<LocalStatsService>()->Stats().TutorialFinished, 1);
    EXPECT_FALSE(Scenes::Project().Get<TutorialState>()->HasSteps());
}

TEST_F(LessonTest, TheFirstThingToSeeIsTheHandAlone) {
    PassUntil([&] { return world.Find<TutorialHandController>(); });
    Pass(0.1f); // before it taps for the first time
    for (const Ref<Image>& image : world.Find<TutorialHandController>()->GetComponentsInChildren<Image>())
        EXPECT_EQ(image->IsEnabled(), !image->Owner().Id().starts_with("ring")) << image->Owner().Id();
}

// The player tries everything that he shouldn't, and can't keep his fingers still while others move.
TEST_F(LessonTest, WrongMovesNeitherBreakItNorGetItStuck) {
    const int problems = Log::Problems();
    const Vec2 window(Screen::Width(), Screen::Height());
    std::mt19937 chance(5);
    const auto anywhere = [&] { // below the buttons that leave the game
        const auto share = [&](float end) { return std::uniform_real_distribution<float>(0.05f, end)(chance); };
        return window * Vec2(share(0.95f), share(0.7f));
    };
    for (int step = 0; !IsOver(); ++step) {
        ASSERT_LT(step, 40) << "the lesson goes round in circles";
        for (int waiting = 0; !Wanted() && !IsOver(); ++waiting) {
            ASSERT_LT(waiting, 300) << "stuck after step " << step << "\n" << log;
            Drag(anywhere(), anywhere(), 0.1f);
            Tap(anywhere());
        }
        for (float x = 0.1f; x < 1 && !IsOver(); x += 0.05f) {
            const Vec2 card = window * Vec2(x, 0.12f), pile = window * Vec2(x, 0.55f);
            Drag(card, window * Vec2(0.57f, 0.55f), 0.1f);
            Drag(card, window * Vec2(1 - x, 0.12f), 0.1f);
            Drag(pile, window * Vec2(0.5f, 0.1f), 0.1f);
            Drag(pile, window * Vec2(0.5f, 0.7f), 0.1f);
            for (const Vec2 twice : {card, card, pile, pile})
                Tap(twice);
        }
        Pass(0.5f);
        if (const auto wanted = Wanted())
            Follow(*wanted);
        Pass(0.3f);
    }
    EXPECT_EQ(Game().WinnerControllerId, 10);
    EXPECT_THAT(Game().SeatPoints, ElementsAre(31, 0));
    EXPECT_EQ(Log::Problems(), problems) << log;
}

// Asked whether he really wants to leave, the player first stays, then goes.
TEST_F(LessonTest, SkippingAsksAndLeaves) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    Container& project = Scenes::Project();
    const auto finished = [&] { return project.Get<LocalStatsService>()->Stats().TutorialFinished; };
    const auto skip = [&] {
        Tap(PlaceOf(world.Find<TutorialSkipButton>()->GetTransform(), "skip"));
        Pass(0.5f);
    };
    const auto answer = [&](const char* button) {
        Tap(PlaceOf(world.Find<ConfirmationDialog>()->GetTransform(), button));
        Pass(0.5f);
    };
    skip();
    answer("left");
    EXPECT_FALSE(IsOver()) << "the question stays";
    EXPECT_EQ(finished(), 0);
    EXPECT_TRUE(Wanted());

    Game().Owner().SetTag("the game that is left");
    skip();
    answer("right");
    EXPECT_EQ(finished(), 1);
    EXPECT_NE(Game().Owner().Tag(), "the game that is left");
}

}
