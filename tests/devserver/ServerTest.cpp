/*
 * Runs a development server and talks to it as game clients do, over real connections.
 * PlayerServices is a player's connection to the main server; TableTest adds a search for a match
 * and the separate connection to the game server that the match names. Nothing moves by itself:
 * calls only send, and live.StepUntil drives the exchange until a condition holds, so tests
 * subscribe first, then send, then wait. The cases cover logins, silent servers, faults switched
 * on by web pages, joining with a token and losing a game.
 */
#include "devserver/services/EventBroadcastService.h"
#include "devserver/tables/Tables.h"
#include "engine/core/Time.h"
#include "engine/net/Http.h"
#include "game/net/GameServerConnection.h"
#include "protocol/clients/GameService.h"
#include "protocol/clients/JoinService.h"
#include "protocol/clients/MatchmakingService.h"
#include "protocol/clients/UserService.h"
#include "protocol/wire/Access.h"
#include "tests/devserver/LiveServer.h"

using namespace kivo;
using namespace DataGameServer;
using namespace DataMainServer::Matchmaking;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct ServerTest : testing::Test {
    explicit ServerTest(devserver::Options options = {})
        : live(std::move(options)) {}

    // Sends nothing itself: it steps until the connection that PlayerServices set up is
    // authenticated, and returns whether that happened.
    bool LogIn(PlayerServices& services) {
        return live.StepUntil([&] { return services.connection->IsAuthenticated(); });
    }
    LiveServer live;
};

// Makes the table's clock a thousand times faster so that a game's time limits pass within a test.
devserver::Options QuickTable() {
    devserver::Options options;
    // Replaces the whole timing, so the two exceptions have to be set after it.
    options.timing = devserver::Timing().FasterBy(1000);
    options.timing.waitForPlayers = 60; // a busy machine takes its time to sit down
    options.timing.reserve = 2;
    return options;
}

// A player with the computer at the other seat.
struct TableTest : ServerTest {
    TableTest()
        : ServerTest(QuickTable()) {
        container.Bind<KivoRpcSocketConnectionFactory>();
        container.Bind<GameServerConnectionManager>().OnNewObject();
        // Collects the log's lines from here on, so that a test can search them for what must or
        // mustn't be there.
        log = Log::Subscribe([this](const LogLine& line) { lines += line.text + "\n"; });
    }

    // Leaves the match's address, game, seat and token in joinData. The wait ends as soon as
    // joinData is set, so whoever searches a second time has to clear it first.
    void FindMatch() {
        services.connection->MatchmakingService->OnMatchFound.Subscribe(
            &services.login, [this](const MatchFoundEvt& found) { joinData = found.StartData; });
        StartMatchmakingAIReq request;
        request.RoomId = "room0-1";
        request.MatchDelaySecs = 0.01;
        services.connection->MatchmakingService->StartMatchmakingAI(request).NotSettingTargetOnPurpose();
        ASSERT_TRUE(live.StepUntil([&] { return static_cast<bool>(joinData); }));
    }

    // Opens a new connection on each call, so calling it again is a player coming back. The token
    // is a parameter so that a wrong one can be tried. The result is empty if the server didn't
    // answer.
    std::optional<JoinGameRes> Join(const std::string& token) {
        game = container.Get<GameServerConnectionManager>()->CreateConnection();
        std::optional<JoinGameRes> answer;
        game->Connect(joinData->GameServerURL, [&](bool connected) {
            // The request can only be sent once the connection stands, hence from within its
            // callback.
            ASSERT_TRUE(connected);
            JoinGameReq request;
            request.GameId = joinData->GameId;
            request.SeatId = joinData->SeatId;
            request.ConnectionToken = token;
            game->JoinService->JoinGame(request).NotSettingTargetOnPurpose().OnComplete(
                [&](const JoinGameRes& result) { answer = result; });
        });
        EXPECT_TRUE(live.StepUntil([&] { return answer.has_value(); }));
        return answer;
    }

    // Declared before log so that it is destroyed after it: the subscription writes into this
    // string.
    std::string lines;
    std::shared_ptr<void> log;
    PlayerServices services{live.server.Address()};
    Container container;
    Shared<GameJoinData> joinData;
    Ref<GameServerConnection> game;
};

}

TEST_F(ServerTest, LogInGivesEveryFeatureItsShare) {
    PlayerServices services(live.server.Address());
    ASSERT_TRUE(LogIn(services));
    const auto& answer = *services.login.answer;
    // Goes through the answer's schema and collects the fields that the server left unwritten. The
    // exact list is expected, so the test fails both when a feature loses its data and when one of
    // the three gets some.
    std::vector<std::string> missing;
    for (const wire::FieldInfo& field : answer.GetSchema().fields)
        if (!wire::IsWritten(field, reinterpret_cast<const std::uint8_t*>(&answer)))
            missing.emplace_back(field.name);
    // Absent for somebody without a club, or read by nobody.
    EXPECT_THAT(missing,
                ElementsAre("FacebookLoginBonusCoins", "FullClubInfoForMembers", "RequestedUserDataStorageValues"));
    EXPECT_EQ(std::string(answer.AuthTokenUsed), services.login.token);

    // The same account from elsewhere, and a stranger who asks without logging in.
    bool wasToldOff = false;
    // Subscribed before the second login, since that login triggers the event.
    services.connection->AuthService->OnAuthenticatedFromAnotherDevice.Subscribe(&services.login,
                                                                                 [&] { wasToldOff = true; });
    PlayerServices elsewhere(live.server.Address());
    // Set before the first step, so the login that follows uses the first player's token and
    // reaches the same account.
    elsewhere.login.token = services.login.token;
    ASSERT_TRUE(LogIn(elsewhere));
    EXPECT_TRUE(live.StepUntil([&] { return wasToldOff; }));
    EXPECT_EQ(std::string(elsewhere.login.answer->UserRep->UserId), std::string(answer.UserRep->UserId));

    PlayerServices stranger(live.server.Address());
    std::string outcome;
    // Waits for the connection alone and not, as LogIn does, for authentication, so the request
    // goes out without a login.
    ASSERT_TRUE(live.StepUntil([&] { return stranger.connection->IsConnected(); }));
    stranger.connection->UserService->GetSelfUserRep(DataMainServer::User::GetSelfUserRepReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([&] { outcome = "answered"; })
        .OnFailed([&] { outcome = "refused"; });
    EXPECT_TRUE(live.StepUntil([&] { return !outcome.empty(); }));
    EXPECT_EQ(outcome, "refused");
}

TEST_F(ServerTest, AServerThatAnswersNoPingsIsLeft) {
    PlayerServices services(live.server.Address());
    ASSERT_TRUE(LogIn(services));
    // The clock is stopped only after the login, which runs in real time.
    Time::UseManualClock();
    int drops = 0;
    services.connection->OnUnexpectedDisconnection.Subscribe(&services.login, [&] { ++drops; });
    // Moves the manual clock in steps of 3 seconds and gives the sockets 150 real milliseconds
    // after each, so that pings can be sent and answered. A single leap of 40 seconds would look
    // like a silent server. After a drop the remaining steps no longer wait.
    const auto pass = [&](double seconds) {
        const auto begin = std::chrono::steady_clock::now();
        for (double passed = 0; passed < seconds; passed += 3) {
            Time::Advance(3);
            const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(150);
            live.StepUntil([&] { return std::chrono::steady_clock::now() > end || drops > 0; });
        }
        return std::chrono::steady_clock::now() - begin;
    };
    // Fourteen steps, 42 seconds in all: a server that answers is kept however long it takes.
    pass(40);
    EXPECT_EQ(drops, 0);
    live.Ask([](devserver::World& world) {
        for (devserver::Client* client : world.clients)
            client->Stall();
        return true;
    });
    // Nine quiet seconds are still forgiven; by 24, after the next call, the connection must have
    // been given up, and just once.
    pass(9);
    EXPECT_EQ(drops, 0);
    pass(15);
    EXPECT_EQ(drops, 1);
    // Logging in again needs a clock that runs by itself.
    Time::UseRealClock();
    EXPECT_TRUE(LogIn(services)) << "and comes back";
}

TEST_F(ServerTest, PagesSteerTheFaults) {
    PlayerServices services(live.server.Address());
    ASSERT_TRUE(LogIn(services));
    const std::string pages = "http" + live.server.Address().substr(2);
    // Returns the status and the body as one text, such as "200 1.0.0" and a line break.
    const auto get = [&](const std::string& page) {
        const HttpCall call = Http::Get(pages + page);
        EXPECT_TRUE(live.StepUntil([&] { return call.IsDone(); }));
        return std::to_string(call.Answer().status) + " " + call.Answer().bytes;
    };
    EXPECT_EQ(get("/minversion.txt"), "200 1.0.0\n");
    EXPECT_THAT(get("/nothing"), HasSubstr("404"));
    // The debug page must not show the token of a player who is logged in.
    EXPECT_THAT(get("/debug"), testing::Not(HasSubstr(services.login.token)));

    int failed = 0;
    const auto ask = [&] {
        services.connection->UserService->GetSelfUserRep(DataMainServer::User::GetSelfUserRepReq())
            .NotSettingTargetOnPurpose()
            .OnFailed([&] { ++failed; });
    };
    get("/debug/faults?errors=1");
    // After errors=1 this single request has to fail.
    ask();
    EXPECT_TRUE(live.StepUntil([&] { return failed == 1; }));
    get("/debug/faults?errors=0&drop=0.01");
    // Errors are switched off again, so what is seen here is the connection being closed and not a
    // request failing.
    EXPECT_TRUE(live.StepUntil([&] { return !services.connection->IsConnected(); }));
}

TEST_F(TableTest, ATokenAdmitsAgainAndAgainAndStandsInNoLog) {
    ASSERT_TRUE(LogIn(services));
    // Both connections log their requests in full, since otherwise the token's absence from the
    // log would prove nothing.
    services.connection->SetLogMode(RpcLogMode::LOG_RPC_AND_EVENTS);
    container.Get<GameServerConnectionManager>()->LogMode = RpcLogMode::LOG_RPC_AND_EVENTS;
    FindMatch();
    // A refused attempt mustn't use up the match: the proper token is still accepted afterwards.
    EXPECT_FALSE(Join("guessed")->Success);
    const std::string token = joinData->GameConnectToken;
    const auto fresh = Join(token);
    ASSERT_TRUE(fresh->Success);
    // The game waits in this state because the player hasn't reported ready yet.
    EXPECT_EQ(fresh->GameState->CurrentGameState, GameRunningState::CREATED);

    bool hasStarted = false;
    game->GameService->OnRoundStarted.Subscribe(game.Get(), [&] { hasStarted = true; });
    game->GameService->ReadyForGame(ReadyForGameMsg());
    ASSERT_TRUE(live.StepUntil([&] { return hasStarted; }));
    // The same token is used a second time, now in the middle of a round, and the answer must hold
    // enough to continue: the running state and the player's own cards.
    const auto again = Join(token);
    ASSERT_TRUE(again->Success);
    EXPECT_EQ(again->GameState->CurrentGameState, GameRunningState::RUNNING);
    // Ten cards, or eleven between a draw and a discard.
    EXPECT_GE(again->GamePrivateSeatState->HandCards.size(), 10u);
    // Shows that the join was logged at all, which gives the two checks below their weight.
    EXPECT_THAT(lines, HasSubstr("JoinGameReq"));
    EXPECT_THAT(lines, testing::Not(HasSubstr(token)));
    EXPECT_THAT(lines, testing::Not(HasSubstr(services.login.token)));
}

TEST_F(TableTest, WhoLeavesOrWastesTimeLoses) {
    ASSERT_TRUE(LogIn(services));
    std::vector<std::int64_t> coins;
    services.connection->UserService->OnCoinsChanged.Subscribe(
        &services.login, [&](const DataMainServer::User::CoinsChangedEvt& event) { coins.push_back(event.CoinsDiff); });
    // The first game is resigned as soon as its round starts. In the second the player reports
    // ready and then does nothing, until the table's time limits decide.
    for (const bool isLeaving : {true, false}) {
        // Otherwise FindMatch would return at once with the previous game's data.
        joinData = nullptr;
        FindMatch();
        ASSERT_TRUE(Join(joinData->GameConnectToken)->Success);
        std::optional<GameWonEvt> won;
        game->GameService->OnGameWon.Subscribe(game.Get(), [&](const GameWonEvt& event) { won = event; });
        if (isLeaving)
            game->GameService->OnRoundStarted.Subscribe(game.Get(), [&] {
                LeaveGameReq request;
                request.Reason = LeaveGameReason::RESIGN;
                game->GameService->LeaveGame(request).NotSettingTargetOnPurpose();
            });
        game->GameService->ReadyForGame(ReadyForGameMsg());
        ASSERT_TRUE(live.StepUntil([&] { return won.has_value(); }));
        // Seats are 0 and 1, so this is the other one.
        EXPECT_EQ(won->WinnerSeatId, 1 - joinData->SeatId);
        EXPECT_EQ(won->GameWinReason, GameWinReason::OPPONENT_RESIGN);
    }
    // One loss of 250 for each game, and no other change of coins in between.
    EXPECT_THAT(coins, ElementsAre(-250, -250));
}
