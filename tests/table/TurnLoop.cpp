/*
 * Checks rules of a match that depend on time or order: whose turn comes next, how a player's time
 * runs out, which past games look lost on purpose, and when pop-outs are shown. The turn and clock
 * tests write each event as a word into a list, so that a missing, doubled or misplaced event
 * makes the comparison fail. Time moves only when a test steps it, by Frames or by World::Step
 * followed by Tick.
 */
#include "engine/core/Scenes.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/table/game/GameController.h"
#include "game/table/game/TableSpawnRoot.h"
#include "game/table/queues/ShowQueue.h"
#include "game/table/results/MatchHistory.h"
#include "game/table/timers/TimeoutMultiClock.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

using testing::ElementsAre;

// The using-declaration makes TurnDone public, so a test can end a player's turn by hand.
struct Thinker : ControllerBase {
    using ControllerBase::TurnDone;
};

// Builds a GameController with two local players and writes its events into told. The objects for
// the table and the game are created detached, because they must have their root or their injected
// services before Enter brings them to life.
struct TurnLoopTest : FoundationTest {
    TurnLoopTest() {
        Scenes::Project().Bind<GameAudioMixerGroupsData>().From(
            Asset::Load<GameAudioMixerGroupsData>("Audio/GameAudioMixerGroupsData")); // the menu's music ends
        settings.Player1 = {1, PlayerType::LOCAL, 0};
        settings.Player2 = {2, PlayerType::LOCAL, 1};
        for (Thinker*& player : players) {
            player = SceneObject::Create("player")->AddComponent<Thinker>().Get();
            // player refers to the slot in the array, which was filled just above, so the first
            // one gets id 1 and the second id 2, matching the launch settings.
            player->ControllerId = player == players[0] ? 1 : 2;
            container.Bind<ControllerBase>().From(player);
        }
        const auto room = SceneObject::Create("room");
        const auto place = SceneObject::CreateDetached("place", false);
        const Ref<TableSpawnRoot> table = place->AddComponent<TableSpawnRoot>();
        table->Root = &place->GetTransform();
        place->Enter(nullptr);
        container.BindInstance(table.Get(), "TableSpawnRoot");
        container.BindInstance(room->AddComponent<MeshRenderer>().Get(), "FloorRenderer");
        // The container gets the address of the fixture's own member, here and for settings, so
        // both must outlive the game.
        container.BindInstance(&setup);
        container.BindInstance(&settings);
        const auto object = SceneObject::CreateDetached("game", false);
        game = object->AddComponent<GameController>();
        object->InjectAll(container);
        object->Enter(nullptr);
        game->OnGamePreStarted.Subscribe(this, [this] { told.push_back("round"); });
        game->OnControllerTurnBefore.Subscribe(this, [this](int id, bool start) {
            told.push_back((start ? "first turn " : "turn ") + std::to_string(id));
        });
        game->OnControllerTurnDone.Subscribe(this, [this](int id) { told.push_back("done " + std::to_string(id)); });
        game->OnGameStarted.Subscribe(this,
                                      [this](int no, int, bool) { told.push_back("started " + std::to_string(no)); });
    }

    // A destructor's body runs before the members are destroyed, so the scenes are shut down while
    // container, setup and settings still exist.
    ~TurnLoopTest() override { Scenes::Shutdown(); }

    Container container;
    GameSceneSetup setup;
    GameLaunchSettings settings;
    Thinker* players[2] = {};
    Ref<GameController> game;
    std::vector<std::string> told;
};

TEST_F(TurnLoopTest, TurnsGoRoundUnlessSomebodyIsScheduled) {
    // The second argument is the id of the player who begins, the third the number that
    // OnGameStarted reports.
    game->StartGame(true, 1, 4);
    EXPECT_TRUE(told.empty()) << "it begins in the next frame";
    Frames(2);
    EXPECT_THAT(told, ElementsAre("round", "first turn 1", "started 4"));
    told.clear();
    players[0]->TurnDone();
    // Scheduling holds for one change of turn: player 2 follows himself once, and after his next
    // TurnDone it is player 1's turn as usual.
    game->ScheduleNextController(2);
    players[1]->TurnDone();
    players[1]->TurnDone();
    EXPECT_THAT(told, ElementsAre("done 1", "turn 2", "done 2", "turn 2", "done 2", "turn 1"));

    game->OnRoundEnded();
    // Starts a round with the same controllers again. If their events were now subscribed twice,
    // the single TurnDone below would be told as two.
    game->StartGame(true, 2, 5);
    Frames(2);
    told.clear();
    players[1]->TurnDone();
    EXPECT_THAT(told, ElementsAre("done 2", "turn 1")) << "a second round ends no turn twice";
    EXPECT_THROW(game->GetController(3), std::logic_error);
}

// --- the time that players have

TEST(TurnClock, TheReserveDrainsOnceTheTurnsTimeIsUsedUp) {
    World world;
    Time::UseManualClock();
    TimeoutMultiClock clock;
    std::vector<std::string> told;
    clock.SetTimeoutLimits(10, 30);
    clock.AddTimer(1);
    clock.AddTimer(2);
    clock.OnTimeout.Subscribe(
        &clock, [&](int id, bool hard) { told.push_back((hard ? "hard " : "soft ") + std::to_string(id)); });
    clock.OnTimerStop.Subscribe(&clock, [&](int id, float, float) { told.push_back("stop " + std::to_string(id)); });
    // Steps of a quarter second keep the clock's error small, which is why the reserve is compared
    // with a tolerance of 0.3.
    const auto pass = [&](int seconds) {
        for (int i = 0; i < seconds * 4; ++i) {
            world.Step(0.25f);
            clock.Tick();
        }
    };
    Time::SetScale(0.1f); // the clock is real
    clock.StartTimer(1);
    // The turn's 10 seconds are used up first, and the other 2 come out of the reserve of 30,
    // which leaves 28.
    pass(12);
    EXPECT_THAT(told, ElementsAre("soft 1"));
    EXPECT_NEAR(clock.GetTimer(1).HardTimeLeft, 28, 0.3f);
    clock.StopTimer();
    // Gives back the turn's time but not the reserve, so player 1 now has 10 + 28 = 38 seconds.
    clock.ResetSoftTimeout(1);
    clock.StartTimer(1);
    // One second more than he has left. With a full reserve he would have 40, and the hard timeout
    // wouldn't come yet.
    pass(39);
    EXPECT_THAT(told, ElementsAre("soft 1", "stop 1", "soft 1", "stop 1", "hard 1"));
    // Only the running timer loses time; player 2 still has his full turn.
    EXPECT_FLOAT_EQ(clock.GetTimer(2).SoftTimeLeft, 10);
    EXPECT_THROW(clock.AddTimer(1), std::logic_error);
    EXPECT_THROW(clock.StartTimer(3), std::logic_error);
    // Scale and clock are set through static calls, so they are put back for the tests that
    // follow.
    Time::SetScale(1);
    Time::UseRealClock();
}

// --- games that are lost on purpose

struct LostOnPurpose : FoundationTest {};

TEST_F(LostOnPurpose, OnlyWholeGamesOfOneOpponentCount) {
    const MatchEntry brief{.opponentUserId = "them", .gameDuration = 12, .turnCount = 10};
    // Copies the brief game and changes a single field, so that each case differs from a
    // suspicious game in one respect only.
    const auto with = [&](auto change) {
        MatchEntry entry = brief;
        change(entry);
        return entry;
    };
    const MatchEntry longer = with([](MatchEntry& e) { e.gameDuration = 60; });
    const MatchEntry invited = with([](MatchEntry& e) { e.wasFromInvite = true; });
    const MatchEntry rejoined = with([](MatchEntry& e) { e.wasSeenWhole = false; });
    const MatchEntry other = with([](MatchEntry& e) { e.opponentUserId = "somebody"; });
    const struct {
        const char* what;
        std::vector<MatchEntry> history;
        // Whether "them" is expected to be judged as losing on purpose.
        bool suspicious;
    } cases[] = {
        {"two of three", {brief, longer, brief}, true},
        {"one of three", {brief, longer, longer, longer, longer}, false},
        {"invitations", {invited, invited, invited}, false},
        {"after reconnections", {rejoined, rejoined, brief}, false},
        {"other opponents", {other, other, brief}, false},
    };
    for (const auto& [what, history, suspicious] : cases) {
        // A new container for each case gives it a history of its own. Two brief games of three
        // are enough, one of five is not. In the last three cases the games that don't count would
        // tip the balance if they were counted.
        Container container;
        container.Bind<MatchHistory>();
        container.Bind<SuspiciousUserBehaviour>();
        for (const MatchEntry& entry : history)
            container.Get<MatchHistory>()->AddEntry(entry);
        EXPECT_EQ(container.Get<SuspiciousUserBehaviour>()->IsLosingOnPurpose("them"), suspicious) << what;
    }
}

// --- pop-outs

struct PopOut : Component, IShowable, IHideable {
    float height = 300;
    bool able = true, visible = false;
    float GetHeightForDisplay(const std::any&) const override { return height; }
    void Show(const std::any&) override { visible = true; }
    bool IsAbleToShow() const override { return able; }
    void Hide() override { visible = false; }
};

TEST(ShowQueue, ShowsWhatFitsAndThenTheRest) {
    World world;
    Container container;
    container.Bind<ShowQueue_MultipleItems_FitHeight>();
    auto& queue = *container.Get<ShowQueue_MultipleItems_FitHeight>();
    std::vector<Ref<PopOut>> popOuts;
    for (int i = 0; i < 4; ++i) {
        popOuts.push_back(SceneObject::Create("pop-out")->AddComponent<PopOut>());
        queue.RequestShowAsap(popOuts.back(), popOuts.back(), 3, {});
    }
    // Changed after the request but before the first Tick: whether a pop-out can be shown is asked
    // when its turn comes, not when it is requested.
    popOuts[1]->able = false;
    const auto shownAfter = [&](float seconds) {
        // Returns one sign for each pop-out in the order of the requests. Time adds up over the
        // calls, so the checks below lie at about 1.8, 2.3, 5.9 and 6.5 seconds.
        for (float gone = 0; gone < seconds; gone += 0.1f) {
            world.Step(0.1f);
            queue.Tick();
        }
        std::string shown;
        for (const Ref<PopOut>& popOut : popOuts)
            shown += popOut->visible ? "x" : "-";
        return shown;
    };
    EXPECT_EQ(shownAfter(1.8f), "----") << "the first ones wait";
    // The first and third take 600 of the height together, and the fourth would make it 900, so it
    // waits. The second can't be shown and doesn't hold up those behind it.
    EXPECT_EQ(shownAfter(0.5f), "x-x-");
    EXPECT_EQ(shownAfter(3.6f), "----");
    // The fourth gets its place only after the others have gone.
    EXPECT_EQ(shownAfter(0.6f), "---x");
}

}
