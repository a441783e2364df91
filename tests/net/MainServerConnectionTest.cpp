#include "protocol/clients/SystemService.h"
#include "protocol/clients/UserService.h"
#include "tests/net/Fakes.h"

using namespace kivo;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct MainServerConnectionTest : ConnectionFixture {
    void Fail() { Socket().Set(KivoRpcSocketState::DISCONNECTED); }
    void Succeed() { Socket().Set(KivoRpcSocketState::CONNECTED); }
    void Announce(double seconds) {
        DataMainServer::System::ServerUpcomingRestartEvt notice;
        notice.WaitDelay = seconds;
        Socket().manager.ProcessMessage(2500, NetworkUtil::SerializeThrift(notice));
        Step();
    }
};

}

TEST_F(MainServerConnectionTest, GoesRoundTheEndpointsAndRestsAfterEachPass) {
    Open();
    ASSERT_EQ(Socket().urls.size(), 1u);
    Fail();
    EXPECT_LE(SecondsUntilAttempt(), 0.11);
    EXPECT_FALSE(connection->HasTriedToConnectToEachEndPoint());
    Fail();
    EXPECT_TRUE(connection->HasTriedToConnectToEachEndPoint());
    const double rest = SecondsUntilAttempt();
    EXPECT_GE(rest, 1.5);
    EXPECT_LE(rest, 3.11);
    const auto& urls = Socket().urls;
    EXPECT_NE(urls[0], urls[1]);
    EXPECT_EQ(urls[0], urls[2]);

    std::vector<std::string> told;
    connection->OnUnexpectedDisconnection.Subscribe(&login, [&] { told.push_back("unexpected"); });
    connection->OnConnectionStateChanged.Subscribe(&login, [&](bool is) { told.push_back(is ? "on" : "off"); });
    Succeed();
    Fail();
    EXPECT_THAT(told, ElementsAre("on", "unexpected", "off"));
    EXPECT_LE(SecondsUntilAttempt(), 0.11);
    EXPECT_EQ(urls[2], urls[3]) << "a dropped connection comes back where it was";
}

TEST_F(MainServerConnectionTest, TheServerSettingGoesFirstWhenItIsSafe) {
    const std::pair<const char*, const char*> cases[] = {
        {"ws://127.0.0.1:5123/websocket", "ws://127.0.0.1:5123/websocket"},
        {"wss://test.kivo.example/websocketMS", "wss://test.kivo.example/websocketMS"},
        {"ws://test.kivo.example/websocketMS", "ms"},
        {"ws://127.0.0.1.kivo.example/websocket", "ms"},
    };
    for (const auto& [wanted, first] : cases) {
        const char* words[] = {"game", "--server", wanted};
        Arguments arguments(3, words);
        Container own(&container);
        own.BindInstance(&arguments);
        own.Bind<MainServerConnection>().OnNewObject();
        own.Get<MainServerConnection>();
        Step();
        EXPECT_THAT(Socket().urls.front(), HasSubstr(first)) << wanted;
        EXPECT_TRUE(Endpoints::IsSafe(Socket().urls.front()));
    }
}

TEST_F(MainServerConnectionTest, ARestartNoticeSpreadsTheReturn) {
    Open();
    Succeed();
    Announce(30);
    Fail();
    // The first attempt waits as asked, the others come closer to the usual delay, which is 0 or 1.5 to 3 seconds.
    for (const double least : {30.0, 24.0, 18.0, 12.0, 6.0, 1.0, 1.0}) {
        const double waited = SecondsUntilAttempt();
        EXPECT_GE(waited, least - 0.11);
        EXPECT_LE(waited, least + 3.11);
        Fail();
    }
    SecondsUntilAttempt();
    Succeed();
    Fail();
    EXPECT_LE(SecondsUntilAttempt(), 0.11) << "a connect forgets the notice";

    Succeed();
    Announce(500);
    Fail();
    EXPECT_NEAR(SecondsUntilAttempt(), 120, 0.2);

    Succeed();
    Announce(30);
    Time::Advance(6 * 60);
    Fail();
    EXPECT_LE(SecondsUntilAttempt(), 0.11) << "an old notice counts no more";
}

TEST_F(MainServerConnectionTest, WorkWaitsForTheLogIn) {
    Open();
    std::vector<std::string> ran;
    connection->OnAuthenticated.Subscribe(&login, [&] { ran.push_back("authenticated"); });
    connection->RunAfterAuthentication([] { throw std::runtime_error("bad action"); });
    connection->RunAfterAuthentication([&] {
        ran.push_back("queued");
        connection->RunAfterAuthentication([&] { ran.push_back("at once"); });
    });
    const auto ask = [&] {
        return connection->UserService->GetSelfUserRep(DataMainServer::User::GetSelfUserRepReq())
            .NotSettingTargetOnPurpose()
            .OnFailed([&] { ran.push_back("failed"); });
    };
    ask();
    ask().DelayUntilAuthenticated().SetTimeout(60);
    Step();
    EXPECT_THAT(ran, ElementsAre("failed")) << "a call made without a connection doesn't wait for one";
    Succeed();
    Step();
    EXPECT_TRUE(Socket().written.empty());
    login.Succeed();
    EXPECT_THAT(ran, ElementsAre("failed", "authenticated", "queued", "at once"));
    Step();
    EXPECT_EQ(Socket().written.size(), 1u);
    EXPECT_THAT(log, HasSubstr("bad action"));
}
