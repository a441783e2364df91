/*
 * Queues dialogs, actions, delays and waits on the scene's SequenceRunner and checks the order in
 * which they take effect. Frames drive the queue, and told records which actions have run.
 */
#include "tests/ui/Fixture.h"

namespace kivo {

using testing::ElementsAre;

class SequenceTest : public DialogTest {
protected:
    SequenceTest()
        : runner(scene.Get<SequenceRunner>()) {
        Frame();
    }
    Ref<SequenceRunner> runner;
};

TEST_F(SequenceTest, OneDialogAfterTheOther) {
    Ref<IDialog> first, second;
    runner->AddDialog([&] { return first = Open("DialogSimpleFade"); });
    runner->AddDialog([&] { return second = Open(); });
    Frame(30);
    EXPECT_TRUE(first);
    EXPECT_FALSE(second);
    first->CloseDialog();
    Frame(20);
    EXPECT_FALSE(first);
    EXPECT_FALSE(second); // a short pause
    Frame(14);
    EXPECT_TRUE(second);
}

TEST_F(SequenceTest, RunsWhatIsDoneAtOnceInOneFrame) {
    runner->AddAction(Tell("a"));
    runner->AddAction(Tell("b"));
    runner->AddDelay(0.5f);
    runner->AddAction(Tell("c"));
    Frame();
    EXPECT_THAT(told, ElementsAre("a", "b"));
    // The delay is under way already, so place 0 is behind it and before "c"; these two are the
    // actions counted below.
    runner->InsertAction(0, Tell("pushed in"));
    EXPECT_EQ(runner->GetCountOfType<BehaviourAction>(), 2);
    Frame(3, 0.125f);
    EXPECT_EQ(told.size(), 2u);
    // The fourth step of 0.125 completes the 0.5 of the delay.
    Frame(1, 0.125f);
    EXPECT_THAT(told, ElementsAre("a", "b", "pushed in", "c"));
    EXPECT_TRUE(runner->IsEmpty());
}

TEST_F(SequenceTest, GoesOnAfterAFailure) {
    problems += 4; // three broken steps and a wrong place
    const auto fail = [] { throw std::runtime_error("a broken step"); };
    runner->AddAction(fail);
    runner->AddWaitFor([&](const Callback<>&) { fail(); });
    runner->AddDialog([&]() -> Ref<IDialog> {
        fail();
        return {};
    });
    // Place 7 is beyond the end of the queue. That is reported as a problem, but the action is
    // still added and runs last.
    runner->Insert(7, std::make_shared<BehaviourAction>(Tell("last")));
    Frame(20);
    EXPECT_THAT(told, ElementsAre("last"));
}

}
