/*
 * Checks how the connection to the main server picks an address, waits between attempts and
 * releases work after the log-in. Fail and Succeed change the fake socket's state,
 * SecondsUntilAttempt measures the pause that follows, and Announce delivers a restart notice from
 * the server. "At once" is written as 0.11, because the pause is measured in steps of 0.1. A call
 * counts as sent when it appears in the socket's `written`, which takes a Step.
 */
#include "game/localization/Translator.h"
#include "game/net/SetUserLanguageCodeToServer.h"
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
    // The second address is tried in the next step; the rest comes after both have failed.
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

// Of the ws addresses, the one on the local machine is taken; the last case just begins like it.
// Neither refused address holds a lower-case "ms", so finding that proves another one was used.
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
        // The child container replaces the arguments and takes the fakes from its parent. Each
        // round gets a new connection and so a new socket.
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
        // The floor sinks by 6, a fifth of the notice, per attempt. Above it there is room for the
        // usual 3 seconds and one step of measuring.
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
    // The wait is capped at 120 seconds, however long the notice.
    Announce(500);
    Fail();
    EXPECT_NEAR(SecondsUntilAttempt(), 120, 0.2);

    Succeed();
    Announce(30);
    // Moves the clock without running frames.
    Time::Advance(6 * 60);
    Fail();
    EXPECT_LE(SecondsUntilAttempt(), 0.11) << "an old notice counts no more";
}

TEST_F(MainServerConnectionTest, WorkWaitsForTheLogIn) {
    Open();
    std::vector<std::string> ran;
    connection->OnAuthenticated.Subscribe(&login, [&] { ran.push_back("authenticated"); });
    // Its exception is logged and must not keep the next action from running.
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
    // Two calls without a connection: the plain one fails in the next step, the delayed one is
    // kept and written after the log-in.
    ask();
    ask().DelayUntilAuthenticated().SetTimeout(60);
    Step();
    EXPECT_THAT(ran, ElementsAre("failed")) << "a call made without a connection doesn't wait for one";
    Succeed();
    Step();
    EXPECT_TRUE(Socket().written.empty());
    login.Succeed();
    // No Step comes in between: Succeed itself raises the event and then runs the queue, and an
    // action added from there finds the log-in done.
    EXPECT_THAT(ran, ElementsAre("failed", "authenticated", "queued", "at once"));
    Step();
    EXPECT_EQ(Socket().written.size(), 1u);
    EXPECT_THAT(log, HasSubstr("bad action"));
}

TEST_F(MainServerConnectionTest, TheServerHearsOfANewLanguageOnceThePlayerIsLoggedIn) {
    container.Bind<SetUserLanguageCodeToServer>().WithInterfaces().Eager();
    container.Complete();
    Open();
    // Returns the number of calls written so far, not those for this language.
    const auto speak = [&](const char* language) {
        Translator::Instance().SetLanguage(language, false);
        Step();
        return Socket().written.size();
    };
    EXPECT_EQ(speak("pl"), 0u);
    Succeed();
    EXPECT_EQ(speak("tr"), 0u);
    login.Succeed();
    // One call, and it is for "it": the languages set before the log-in are not sent afterwards.
    ASSERT_EQ(speak("it"), 1u);
    // Refers into `written`, which may move when it grows, so it must not be used after
    // speak("en").
    const auto& [id, request] = Socket().written[0];
    EXPECT_EQ(id, 317);
    EXPECT_THAT(std::string(request.begin(), request.end()), HasSubstr("it"));

    const DataMainServer::User::SetUserLanguageRes answer;
    speak("en");
    Socket().Answer(0, &answer);
    Socket().Answer(1, nullptr);
    EXPECT_THAT(log, HasSubstr("Set language code to server: it"));
    EXPECT_THAT(log, HasSubstr("Setting language code to server failed."));
}
