#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/table/hand/HandCardsController.h"
#include "tests/tutorial/Lesson.h"

namespace kivo {

using testing::ElementsAre;

// Somebody who has never played does what the lesson shows, and nothing else.
TEST_F(LessonTest, WhoFollowsTheHostessWinsWithGin) {
    int step = 0;
    while (!IsOver()) {
        ASSERT_TRUE(PassUntil([&] { return Wanted() || IsOver(); }, 60)) << "nobody says what to do after step " << step;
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

// Before each step the player tries everything that he shouldn't.
TEST_F(LessonTest, WrongMovesNeitherBreakItNorGetItStuck) {
    const int problems = Log::Problems();
    const Vec2 window(Screen::Width(), Screen::Height());
    int step = 0;
    while (!IsOver()) {
        ASSERT_TRUE(PassUntil([&] { return Wanted() || IsOver(); }, 60)) << "stuck after step " << step << "\n" << log;
        Pass(0.5f);
        for (float x = 0.1f; x < 1 && !IsOver(); x += 0.1f) {
            Drag(window * Vec2(x, 0.12f), window * Vec2(0.6f, 0.55f), 0.1f); // a card onto the piles
            Drag(window * Vec2(x, 0.12f), window * Vec2(1 - x, 0.12f), 0.1f); // and along the hand
            Drag(window * Vec2(x, 0.55f), window * Vec2(0.5f, 0.1f), 0.1f);  // the piles into the hand
            Tap(window * Vec2(x, 0.12f)), Tap(window * Vec2(x, 0.12f));       // a card twice
            Tap(window * Vec2(x, 0.55f)), Tap(window * Vec2(x, 0.55f));
        }
        Pass(0.5f);
        if (const auto wanted = Wanted())
            Follow(*wanted);
        Pass(0.3f);
        ASSERT_LT(++step, 40);
    }
    EXPECT_EQ(Game().WinnerControllerId, 10);
    EXPECT_EQ(Log::Problems(), problems) << log;
}

}
