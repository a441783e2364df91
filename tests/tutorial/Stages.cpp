/*
 * Checks in which order TutorialState begins, ticks, ends and cancels its stages. Each Step writes
 * its letter when it begins, a dot when it ends and an x when it is cancelled, all into one
 * string, so that string is the record of the calls. Frame stands for one frame of the game,
 * without a world or scenes.
 */
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/stages/GenericStages.h"
#include "game/tutorial/stages/PresentationStages.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

struct StagesTest : FoundationTest {
    // Writes down what happens to it.
    struct Step : TutorialStage {
        Step(std::string& told, char name, int ticks = 1)
            : told(told)
            , name(name)
            , ticks(ticks) {}
        void Begin() override {
            // Written before the throw, so a failing step leaves its letter but no dot.
            told += name;
            if (name == '!')
                throw std::runtime_error("this step fails");
        }
        // Counts calls, not seconds: 1 is done in its first frame, 2 needs another.
        Result Tick(float) override { return DoneWhen(--ticks <= 0); }
        void End() override { told += '.'; }
        void Cancel() override { told += 'x'; }
        std::string& told;
        char name;
        int ticks;
    };
    std::shared_ptr<TutorialStage> Make(char name, int ticks = 1) { return MakeStage<Step>(told, name, ticks); }
    void Frame(float seconds = 0.25f) { state.ProcessStages(seconds, container); }

    // The steps refer to this string. Declared before the state, it is destroyed after it.
    std::string told;
    Container container;
    TutorialState state;
};

TEST_F(StagesTest, StepsRunOneAfterTheOther) {
    state.SetTutorialStages({Make('a'), Make('b'), Make('c', 2), Make('d')}, "test");
    Frame();
    EXPECT_EQ(told, "a.b.c"); // what needs no time is over at once
    Frame();
    EXPECT_EQ(told, "a.b.c.d.");
    EXPECT_FALSE(state.HasSteps());
}

TEST_F(StagesTest, ANewListWaitsForThePresentStep) {
    state.SetTutorialStages({Make('a', 2), Make('b')}, "old");
    Frame();
    // 'a' still needs a tick. It may finish, but 'b' from the old list is dropped.
    state.SetTutorialStages({Make('c')}, "new");
    Frame();
    EXPECT_EQ(told, "a.c.");
}

TEST_F(StagesTest, ABrokenOffTutorialCancelsItsStep) {
    state.SetTutorialStages({Make('a', 5), Make('b')}, "test");
    Frame();
    state.ClearTutorialStages();
    Frame();
    EXPECT_EQ(told, "ax");

    // The list is cleared while one of its own steps runs; 'c' must not begin afterwards.
    state.SetTutorialStages({MakeStage<TutorialStage_Action>([this] { state.ClearTutorialStages(); }), Make('c')},
                            "own");
    Frame();
    EXPECT_EQ(told, "ax"); // a step may do it itself
    EXPECT_FALSE(state.HasSteps());
}

TEST_F(StagesTest, AStepThatFailsIsSkipped) {
    state.SetTutorialStages({Make('!'), Make('b')}, "test");
    Frame();
    EXPECT_EQ(told, "!b.");
    EXPECT_THAT(log, testing::HasSubstr("Failed to run tutorial stage: "));
    EXPECT_THAT(log, testing::HasSubstr("Step"));
}

TEST_F(StagesTest, DelaysCountTheFrameInWhichTheyBegin) {
    // Four frames of 0.25 make the full second, and 'a' runs in that same fourth frame. Without
    // the first one counted, it would take five.
    state.SetTutorialStages({MakeStage<TutorialStage_Delay>(1.0f), Make('a')}, "test");
    for (int frame = 0; frame < 3; ++frame)
        Frame();
    EXPECT_EQ(told, "");
    Frame();
    EXPECT_EQ(told, "a.");
}

TEST_F(StagesTest, TheHandLeavesTimeToRead) {
    // From 40 to 84 letters the delay grows by 1.38 seconds, about 0.031 a letter. At that rate
    // 200 letters would take over 7 seconds, so 5 is the upper limit.
    EXPECT_FLOAT_EQ(TutorialStage_ShowHostessButton::HandDelayFor(std::string(40, 'x')), 2.2f);
    EXPECT_NEAR(TutorialStage_ShowHostessButton::HandDelayFor(std::string(84, 'x')), 3.58f, 0.01f);
    EXPECT_FLOAT_EQ(TutorialStage_ShowHostessButton::HandDelayFor(std::string(200, 'x')), 5);
}

}
