#include "engine/phone/Phone.h"
#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/SupportedLanguages.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/piles/DiscardPile.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/match/TutorialGameLauncher.h"
#include "game/tutorial/stages/GameStages.h"
#include "game/tutorial/stages/GenericStages.h"
#include "tests/tutorial/Lesson.h"

#include <random>

namespace kivo {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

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

// She says that this works, too.
TEST_F(LessonTest, ADoubleClickTakesTheQueen) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    Pass(1);
    const Vec2 queen = Wanted()->first;
    Tap(queen);
    Tap(queen);
    Pass(0.5f);
    EXPECT_EQ(Scenes::Current()->Get<HandCardsController>()->Count(), 11);
}

TEST_F(LessonTest, TheFirstThingToSeeIsTheHandAlone) {
    PassUntil([&] { return world.Find<TutorialHandController>(); });
    Pass(0.1f); // before it taps for the first time
    for (const Ref<Image>& image : world.Find<TutorialHandController>()->GetComponentsInChildren<Image>())
        EXPECT_EQ(image->IsEnabled(), !image->Owner().Id().starts_with("ring")) << image->Owner().Id();
}

// The player tries everything that he shouldn't, everywhere, also while cards fly, and can't keep his fingers still
// while others move. Asked whether he wants to leave, he doesn't.
TEST_F(LessonTest, WrongMovesNeitherBreakItNorGetItStuck) {
    const int problems = Log::Problems();
    const Vec2 window(Screen::Width(), Screen::Height());
    std::mt19937 chance(5);
    const auto anywhere = [&] {
        const auto share = [&] { return std::uniform_real_distribution<float>(0.02f, 0.98f)(chance); };
        return window * Vec2(share(), share());
    };
    const auto stay = [&] {
        if (Question())
            Pass(0.4f); // a second tap may have closed it
        if (Question())
            Answer("left");
    };
    const auto fidget = [&] {
        const Vec2 here = anywhere();
        Drag(here, anywhere(), 0.1f);
        Tap(here);
        Tap(here);
        stay();
    };
    for (int step = 0; !IsOver(); ++step) {
        ASSERT_LT(step, 40) << "the lesson goes round in circles";
        for (int waiting = 0; !Wanted() && !IsOver(); ++waiting) {
            ASSERT_LT(waiting, 300) << "stuck after step " << step << "\n" << log;
            fidget();
        }
        // Every card and pile is dragged everywhere, and what is asked for is begun and let go on the way.
        for (float x = 0.1f; x < 1 && !IsOver(); x += 0.05f) {
            const Vec2 card = window * Vec2(x, 0.12f), pile = window * Vec2(x, 0.55f);
            for (const Vec2 from : {card, pile})
                for (const Vec2 to : {Vec2(0.57f, 0.55f), Vec2(0.42f, 0.55f), Vec2(1 - x, 0.12f), Vec2(0.5f, 0.8f)})
                    Drag(from, window * to, 0.1f);
            for (const Vec2 twice : {card, card, pile, pile})
                Tap(twice);
            if (const auto wanted = Wanted(); wanted && wanted->first != wanted->second)
                Drag(wanted->first, anywhere(), 0.1f);
            fidget();
        }
        Pass(0.5f);
        stay();
        if (const auto wanted = Wanted())
            Follow(*wanted);
        Pass(0.3f);
    }
    EXPECT_EQ(Game().WinnerControllerId, 10);
    EXPECT_THAT(Game().SeatPoints, ElementsAre(31, 0));
    EXPECT_EQ(Log::Problems(), problems) << log;
}

// At every step he is asked whether he wants to leave, by each of the ways that lead there, and stays; the window gets
// another shape, the device another language, a call comes in while he holds a card. The hand always points at the
// right thing: following it is enough.
TEST_F(LessonTest, InterruptionsDontChangeTheLesson) {
    const int problems = Log::Problems();
    const std::pair<int, int> windows[] = {{1440, 1080}, {2520, 1080}, {960, 540}, {1920, 1080}};
    std::size_t step = 0;
    for (; !IsOver(); ++step) {
        ASSERT_LT(step, 30U) << "the lesson goes round in circles";
        ASSERT_TRUE(PassUntil([&] { return Wanted() || IsOver(); }, 60)) << "stuck after step " << step << "\n" << log;
        if (IsOver())
            break;
        Tap(PauseButton());
        EXPECT_EQ(world.Find<MyTurnIndicatorPanel>()->GetComponentInChildren<Text>()->GetText(), "Your turn!")
            << "no clock runs in a lesson";
        Answer("left");
        Tap(SkipButton());
        Tap(SkipButton());
        Answer("left");
        Input::PressKey(Key::Escape);
        Input::ReleaseKey(Key::Escape);
        Pass(0.5f);
        ASSERT_TRUE(Question());
        Input::PressKey(Key::Escape);
        Input::ReleaseKey(Key::Escape);
        EXPECT_TRUE(PassUntil([&] { return !Question(); }, 2));

        Translator::Instance().SetLanguage(SupportedLanguages::Languages[step % SupportedLanguages::Languages.size()],
                                           false);
        const auto [width, height] = windows[step % std::size(windows)];
        Screen::SetSize(width, height);
        Pass(1);
        auto wanted = Wanted();
        ASSERT_TRUE(wanted) << "nothing is asked for any more at step " << step;
        if (wanted->first != wanted->second) {
            Touch(TouchPhase::Began, wanted->first);
            Touch(TouchPhase::Moved, glm::mix(wanted->first, wanted->second, 0.3f));
            world.Pause(true);
            world.Pause(false);
            Touch(TouchPhase::Ended, glm::mix(wanted->first, wanted->second, 0.3f));
            Pass(1);
            wanted = Wanted();
        }
        if (wanted)
            Follow(*wanted);
        Pass(0.3f);
    }
    EXPECT_GE(step, 10U);
    EXPECT_THAT(Game().SeatPoints, ElementsAre(31, 0));
    EXPECT_EQ(Log::Problems(), problems) << log;
}

// Whenever he leaves, the lesson is gone with all that it showed; here it leads back to its beginning.
TEST_F(LessonTest, LeavingWorksAtEveryMoment) {
    const int problems = Log::Problems();
    const auto* stats = Scenes::Project().Get<LocalStatsService>();
    int left = 0;
    for (float moment = 0.3f; left < 100; moment += 0.7f) {
        float gone = 0;
        while (gone < moment && !IsOver()) {
            Pass(0.35f);
            gone += 0.35f;
            if (const auto wanted = Wanted(); wanted && gone < moment)
                Follow(*wanted);
        }
        if (IsOver())
            break;
        Tap(world.Find<TutorialSkipButton>() ? SkipButton() : PauseButton()); // none once the lesson is over
        ASSERT_TRUE(Question()) << "after " << moment << " seconds\n" << log;
        Answer("right");
        Pass(0.1f);
        ++left;
        ASSERT_GE(stats->Stats().TutorialFinished, left);
        ASSERT_EQ(Scenes::ActiveName(), "Authentication") << "after " << moment << " seconds\n" << log;
        ASSERT_FALSE(Wanted()) << "something still points, left after " << moment << " seconds";
        StartLesson();
    }
    EXPECT_GT(left, 30);
    EXPECT_EQ(Log::Problems(), problems) << log;
}

// A lost log-in leads back to it, and no lesson goes on there.
TEST_F(LessonTest, ComingBackToTheLogInEndsIt) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    Scenes::Load("Lists", [](Container& scene) { scene.Bind<ClearTutorialOnInitialize>(); });
    Pass(0.5f);
    EXPECT_FALSE(Scenes::Project().Get<TutorialState>()->HasSteps());
    EXPECT_FALSE(Wanted());
    EXPECT_TRUE(Scenes::Current()->Get<DialogManager>()->EscCloseDialogs);
    EXPECT_EQ(Scenes::Project().Get<LocalStatsService>()->Stats().TutorialFinished, 0); // it is taught again
}

// A lesson that nobody has ended goes on in the next scene. A step that waited for the game doesn't let the rest of it
// run past there.
TEST_F(LessonTest, AStepThatOutlastsItsSceneGoesOnWaiting) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    auto* state = Scenes::Project().Get<TutorialState>();
    state->ClearTutorialStages();
    state->SetTutorialStages({MakeStage<TutorialStage_WaitForGameEnd>()}, "watching");
    Pass(0.1f);
    Scenes::Load("Lists");
    Pass(0.5f);
    EXPECT_TRUE(state->HasSteps());
}

TEST_F(LessonTest, TheLessonIsCountedLikeEveryGame) {
    const auto& counted = Phone::Current().engineAnalytics.Recent();
    EXPECT_THAT(counted, Contains(AllOf(HasSubstr("GameLauncher_LoadGameScene"), HasSubstr("TUTORIAL"))));
}

// Another lesson could let the opponent take what the player threw.
TEST_F(LessonTest, AScriptLeadsBothPlayersThroughTheirTurns) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    const int problems = Log::Problems();
    auto* state = Scenes::Project().Get<TutorialState>();
    state->ClearTutorialStages();
    state->SetTutorialStages({MakeStage<TutorialStage_UserControllerEndTurn>(SECOND_CONTROLLER_ID),
                              MakeStage<TutorialStage_WaitControllerTurn>(SECOND_CONTROLLER_ID),
                              MakeStage<TutorialStage_OpponentFakeDrawFromDiscard>(),
                              MakeStage<TutorialStage_Delay>(1.5f),
                              MakeStage<TutorialStage_OpponentFakeDiscard>(Card{CardSuit::Clubs, 2, 103}),
                              MakeStage<TutorialStage_WaitForControllerTurnStart>(),
                              MakeStage<TutorialStage_WaitForControllerState>(std::vector{ControllerTurnState::DRAW}),
                              MakeStage<TutorialStage_WaitForPlayerState>(ControllerTurnState::DRAW)},
                             "both");
    EXPECT_TRUE(PassUntil([&] { return !state->HasSteps(); }));
    EXPECT_EQ(Scenes::Current()->Get<DiscardPile>()->RemoveAndGetCardFromTop()->Number(), 2);
    EXPECT_EQ(Log::Problems(), problems) << log;
}

}
