/*
 * Exercises the helpers for delayed, queued, pooled and shared work in a world whose frames are
 * stepped by hand. A test typically starts something, looks at what already happened inside the
 * call, then steps frames of 0.1 seconds unless it says otherwise and looks again. Callbacks leave
 * their traces in local vectors and counters, so both the number of runs and their order can be
 * compared. Exceptions thrown in callbacks must not reach the test, and some tests look for them
 * in the collected log instead.
 */
#include "game/foundation/behaviours/Handlers.h"
#include "game/foundation/behaviours/MainThreadDeferer.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/behaviours/RunTillSuccess.h"
#include "game/foundation/behaviours/SceneObjectPool.h"
#include "game/foundation/behaviours/SequentialActionRunnner.h"
#include "game/foundation/behaviours/Singletons.h"
#include "game/foundation/behaviours/Smoothouter.h"
#include "game/foundation/behaviours/UpdateCallManager.h"
#include "game/foundation/time/KivoApplication.h"
#include "tests/foundation/Fixture.h"

#include <thread>

namespace kivo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Manager : public KivoBehaviourSingleton<Manager> {};
class Host : public KivoBehaviourSceneSingleton<Host> {};
class Bird : public KivoBehaviourList<Bird> {};

struct BehavioursTest : FoundationTest {
    // Gives every component an object of its own, so destroying the owner of one leaves the others
    // alone.
    template <class T> Ref<T> Make() { return SceneObject::Create("thing")->AddComponent<T>(); }
};

TEST_F(BehavioursTest, DelayedCalls) {
    auto behaviour = Make<RoutineContext>();
    std::vector<int> ran;
    const auto mark = [&](int n) { return [&ran, n] { ran.push_back(n); }; };
    // A delay of zero runs inside the call itself, before any frame is stepped.
    behaviour->RunAfterFrames(0, mark(1));
    behaviour->RunAfterIndependent(0, mark(2));
    EXPECT_THAT(ran, ElementsAre(1, 2));
    behaviour->RunAfter(0, [] { throw std::runtime_error("spilled"); });
    behaviour->RunAfterFrames(3, mark(3));
    // Would be due in the third frame, so a 4 in the final list would mean that stopping failed.
    behaviour->RunAfter(0.25f, mark(4)).Stop();
    Frames(2);
    EXPECT_EQ(ran.size(), 2u);
    EXPECT_THAT(log, HasSubstr("TestBody - "));
    EXPECT_THAT(log, HasSubstr("Exception at line "));
    EXPECT_THAT(log, HasSubstr("spilled"));
    Frames(1);
    EXPECT_THAT(ran, ElementsAre(1, 2, 3));
    behaviour->RunAfter(0.1f, mark(5));
    // The call is still waiting here and must go down with the object that owns the behaviour.
    behaviour->Owner().DestroyNow();
    Frames(3);
    EXPECT_EQ(ran.size(), 3u);
}

TEST_F(BehavioursTest, SingletonIsNeverMadeAgain) {
    const Ref<Manager> manager = Manager::Instance();
    EXPECT_TRUE(manager);
    EXPECT_EQ(Manager::Instance(), manager);
    // The instance made on demand has to outlive the scene it was made in.
    world.ClearScene();
    EXPECT_TRUE(manager);
    Make<Manager>()->Owner().DestroyNow(); // a second one goes without harm
    EXPECT_EQ(Manager::Instance(), manager);
    manager->Owner().DestroyNow();
    // Once the real instance is destroyed, asking again gives nothing instead of a new one, so
    // callers must be ready for an empty result late in the game's life.
    EXPECT_FALSE(Manager::Instance());
    EXPECT_FALSE(world.Find<Manager>());
}

TEST_F(BehavioursTest, TheNewestOfASceneCounts) {
    const auto old = Make<Host>(), next = Make<Host>();
    EXPECT_EQ(Host::Instance(), next);
    EXPECT_THAT(log, HasSubstr("Scene contains more than one object with "));
    // Removing the older one must not clear the entry that already points to the newer one.
    old->Owner().DestroyNow();
    EXPECT_EQ(Host::Instance(), next);
}

TEST_F(BehavioursTest, RemembersTheBackground) {
    const auto application = Make<KivoApplication>();
    EXPECT_FALSE(application->WentBackFromBackground());
    world.Pause(true);
    world.Pause(false);
    // The return is reported from the third frame after the pause ends, not at once.
    Frames(2);
    EXPECT_FALSE(application->WentBackFromBackground());
    Frames(1);
    EXPECT_TRUE(application->WentBackFromBackground());
}

TEST_F(BehavioursTest, ListKnowsWhoIsEnabled) {
    const auto a = Make<Bird>(), b = Make<Bird>(), c = Make<Bird>();
    b->GetTransform().SetPosition({2, 0, 0});
    c->GetTransform().SetPosition({3, 0, 0});
    // The second bird stands exactly 2 away and still counts, the third at 3 does not.
    EXPECT_EQ(Bird::GetNearby({0, 0, 0}, 2).size(), 2u);
    a->SetActive(false);
    EXPECT_THAT(Bird::All(), testing::UnorderedElementsAre(b.Get(), c.Get()));
}

TEST_F(BehavioursTest, RunsOutliveScenesAndCanBeAborted) {
    int after = 0, every = 0;
    const auto run = Run::After(0.25f, [&] { ++after; });
    const auto killed = Run::After(0.1f, [&] { ++after; });
    killed->AbortAndKill();
    bool followed = false;
    run->ExecuteWhenDone([&] { followed = true; });
    // Negative times count frames: -1.5 becomes 2 and -3 is the step between calls, so it runs in
    // frames 2 and 5, which makes two calls by the check after five frames.
    const auto repeated = Run::Every(-1.5f, -3, [&] { ++every; }); // starts after two frames, halves to even
    world.ClearScene();
    Frames(1);
    EXPECT_EQ(every, 0);
    Frames(4);
    EXPECT_EQ(after, 1);
    EXPECT_EQ(every, 2);
    EXPECT_TRUE(followed);
    // A killed run never counts as done, unlike one that is merely aborted, as the repeated one
    // below shows.
    EXPECT_FALSE(killed->IsDone());
    repeated->Abort();
    // The next call would fall in frame 8, within these four frames.
    Frames(4);
    EXPECT_EQ(every, 2);
    EXPECT_TRUE(repeated->IsDone());

    std::vector<float> steps;
    const auto lerp = Run::Lerp(0.3f, [&](float t) { steps.push_back(t); });
    Frames(5);
    EXPECT_TRUE(lerp->IsDone());
    // 0.3 seconds may not be hit exactly by the frames, yet the last step has to be exactly 1.
    EXPECT_EQ(steps.back(), 1);
    Time::SetScale(0);
    const auto instant = Run::Lerp(0, [&](float t) { steps.push_back(t); });
    Frames(2);
    EXPECT_TRUE(instant->IsDone()); // also while the game stands still
    // The scale belongs to the whole process, so it is put back for the tests that follow.
    Time::SetScale(1);
}

TEST_F(BehavioursTest, OtherThreadsReachTheFrame) {
    std::vector<int> ran;
    std::thread([&] {
        // The last argument asks to run at once if the caller is already on the engine thread.
        // From this other thread the call waits for a frame even so.
        MainThreadDeferer::CallOnEngineThread(
            "first", [] { throw std::runtime_error("no answer"); }, true);
        MainThreadDeferer::CallOnEngineThread(
            "second",
            [&] {
                ran.push_back(1);
                // Queued with false from inside a frame, it waits for the next one, although it is
                // on the engine thread already.
                MainThreadDeferer::CallOnEngineThread(
                    "third", [&] { ran.push_back(2); }, false);
            },
            true);
    }).join();
    // The thread has been joined, so both calls are queued by now, and the vector is touched by
    // one thread alone.
    EXPECT_TRUE(ran.empty());
    Frames(1);
    EXPECT_THAT(ran, ElementsAre(1));
    EXPECT_THAT(log, HasSubstr("first - std::runtime_error - no answer"));
    Frames(1);
    EXPECT_THAT(ran, ElementsAre(1, 2));
    MainThreadDeferer::CallOnEngineThread(
        "now", [&] { ran.push_back(3); }, true);
    EXPECT_EQ(ran.size(), 3u);
}

TEST_F(BehavioursTest, WorkInItsOrder) {
    std::vector<int> ran;
    SequentialActionRunnner runner;
    runner.StartThread();
    runner.Queue([&] { ran.push_back(1); });
    runner.Queue([] { throw std::runtime_error("broken"); });
    runner.Queue([&] { ran.push_back(2); });
    // The vector is read right afterwards without waiting, so disposing has to finish all queued
    // work first. The broken job in the middle must not stop the one behind it.
    runner.Dispose();
    EXPECT_THAT(ran, ElementsAre(1, 2));

    UpdateCallManager updates;
    std::vector<float> lengths;
    for (const int order : {5, 1, 3})
        updates.RegisterUpdateCall(order, [&, order](float delta) { lengths.push_back(order + delta); });
    updates.SetTimescale(3, 0.5f);
    // Calls orders 1 to 3, both ends included and sorted by order, not by registration. Order 3
    // runs at half speed: 3 + 0.5 * 0.5 = 3.25. Order 5 is left out.
    updates.Update(0.5f, 1, 3);
    EXPECT_THAT(lengths, ElementsAre(1.5f, 3.25f));
}

TEST_F(BehavioursTest, HandlersByPriority) {
    HandlerList<int> handlers;
    std::string asked;
    const auto handler = [&](char name, bool handles) {
        return [&asked, name, handles](int) {
            asked += name;
            return handles;
        };
    };
    handlers.Register(5, handler('a', false));
    const int second = handlers.Register(5, [](int) -> bool { throw std::runtime_error("busy"); });
    handlers.Register(5, handler('c', true));
    handlers.Register(5, handler('d', true));
    handlers.Register(1, handler('e', false));
    // Priority 5 was taken, so the second handler moved on to 6.
    EXPECT_EQ(second, 6);
    EXPECT_TRUE(handlers.TryHandle(0));
    // Lower numbers are asked first. The handler that throws counts as one that declined, and c
    // ends the search, so d is never asked.
    EXPECT_EQ(asked, "eac");

    const Ref<SceneObject> target = SceneObject::Create("panel");
    int calls = 0;
    const auto bound = CallbackWithTarget::Create<int>([&](int by) { calls += by; }, target);
    const auto wanted = CancellationTarget::Create(target);
    bound(1);
    target->Destroy();
    // No frame has passed since the target was destroyed, yet the callback must already be silent.
    bound(1);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(wanted.IsCancelled());
    EXPECT_FALSE(CancellationTarget::CreateEmpty().IsCancelled());
}

TEST_F(BehavioursTest, RetriesUntilItWorks) {
    RunTillSuccess_Routines jobs;
    int tries = 0, succeedsAt = 2;
    const auto start = [&](std::optional<TimeSpan> wait) {
        tries = 0;
        jobs.Register(
            "unmute", wait, TimeSpan::FromSeconds(5), [&] { ++tries; }, [&] { return tries >= succeedsAt; }, 3);
    };
    // Without a first wait the job makes no attempt of its own, even over ten seconds.
    start({});
    Frames(10, 1);
    EXPECT_EQ(tries, 0);
    jobs.RunFirstAttemptIf("unmute", [](const RunTillSuccessData& job) { return job.Attempts == 0; });
    // The attempt has been made by the line before, so this must not add another: one try in
    // total.
    jobs.RunFirstAttemptInstantly("unmute");
    EXPECT_EQ(tries, 1);
    // Six seconds, enough for one retry after the five second pause. That second try succeeds, so
    // the twelve seconds after it bring no third.
    Frames(20, 0.3f);
    EXPECT_EQ(tries, 2);
    Frames(40, 0.3f);
    EXPECT_EQ(tries, 2);

    succeedsAt = 99;
    start(TimeSpan::FromSeconds(1));
    // Tries fall at about 1, 6 and 11 seconds. A fourth would fit into these 18 seconds, but three
    // is the limit.
    Frames(60, 0.3f);
    EXPECT_EQ(tries, 3);
    EXPECT_THAT(log, HasSubstr("Reached max attempt. Wont retry."));
}

TEST_F(BehavioursTest, SpreadsWorkOverFrames) {
    const auto smoothouter = Make<OperationSmoothouter>();
    const Ref<SceneObject> target = SceneObject::Create("list");
    std::vector<std::size_t> counts;
    std::vector<int> done;
    IOperationSmoothouter& operations = *smoothouter;
    operations.RunOverTime(
        4, 10, [&](int i, const std::string&) { done.push_back(i); }, target, "rows");
    for (int i = 0; i < 4; ++i) {
        // Counted before each step, so the first batch of 3 already ran inside the call. Ten items
        // over four frames split into 3, 3, 2 and 2, the larger batches first.
        counts.push_back(done.size());
        Frames(1);
    }
    EXPECT_THAT(counts, ElementsAre(3, 6, 8, 10));
    EXPECT_TRUE(std::is_sorted(done.begin(), done.end()));

    Container container;
    const Ref<SceneObject> row = SceneObject::CreateDetached("row", false);
    const auto copies = Make<InstantiationSmoothouter>();
    copies->Inject(container);
    IInstantiationSmoothouter& rows = *copies;
    rows.StartInstantiating(5, 10, row, target, "rows");
    // Asking for the result early makes the missing copies at once instead of waiting for the five
    // frames.
    EXPECT_EQ(rows.FinalizeInstantiating("rows").size(), 10u);
    rows.StartInstantiating(1, 4, row, target, "at once");
    EXPECT_EQ(rows.FinalizeInstantiating("at once").size(), 4u);
    EXPECT_EQ(rows.FinalizeInstantiating("at once").size(), 4u) << "what is complete can be asked for again";
    Frames(5);
    // Three roots are the two helpers and the target; the rest are 10 + 4 copies. Frames passing
    // after the early finish must not add more, and the detached row is not counted.
    EXPECT_EQ(world.Roots().size(), 3u + 14u);
}

TEST_F(BehavioursTest, PoolReusesTheOldestThatLives) {
    int made = 0;
    SceneObjectPool pool([&] { return SceneObject::Create("text " + std::to_string(++made)); });
    const Ref<SceneObject> a = pool.Get(), b = pool.Get();
    pool.CleanUp(a);
    pool.CleanUp(a);
    pool.CleanUp(b);
    a->Destroy();
    // Though handed back first, and twice, the destroyed object is skipped.
    EXPECT_EQ(pool.Get(), b);
    EXPECT_EQ(pool.Get()->Name(), "text 3");
    pool.CleanupAll();
    // Also destroys what is still handed out: b was taken from the pool again above.
    EXPECT_FALSE(b);
}

}
}
