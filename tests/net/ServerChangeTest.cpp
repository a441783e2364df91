/*
 * Exercises SendChange, which sends a request that changes something on the server and follows it
 * even over a lost connection. In Claim, take feeds the store, onComplete and onFail tell the
 * screen, onUnseen tells of a result that came after a failure was told, and recall says after a
 * new log-in whether the change was made. `heard` keeps who was told what, in order. Answer gives
 * a prize of 5 and recall one of 7, which shows where a result came from.
 */
#include "protocol/clients/SpinTheWheelService.h"
#include "tests/net/Fakes.h"

using namespace kivo;
using namespace DataMainServer::SpinTheWheelService;
using testing::ElementsAre;

namespace {

struct ServerChangeTest : ConnectionFixture {
    ServerChangeTest() {
        Open();
        LogIn();
    }
    void LogIn() {
        if (!Socket().IsConnected())
            Socket().Set(KivoRpcSocketState::CONNECTED);
        login.Succeed();
    }
    void Pass(int seconds) {
        // Ten frames a second, so time limits pass as in play and not in one leap.
        for (int i = 0; i < seconds * 10; ++i)
            Step(0.1f);
    }
    void LoseConnection() {
        Socket().Set(KivoRpcSocketState::DISCONNECTED);
        login.Set(AuthenticationState::NOT_AUTHENTICATED);
        Step();
    }
    static ClaimWheelRes Prize(int coins) {
        ClaimWheelRes answer;
        answer.ClaimedReward.Edit().Coins = coins;
        return answer;
    }
    void Claim() {
        const auto hear = [this](const char* who) {
            return [this, who](const ClaimWheelRes& answer) {
                heard.push_back(who + std::to_string(+answer.ClaimedReward->Coins));
            };
        };
        connection->SendChange(connection->SpinTheWheelService->ClaimPaidWheel(ClaimPaidWheelReq()),
                               {.take = hear("store "),
                                .recall = [this] { return isDone ? Shared(Prize(7)) : nullptr; },
                                .onComplete = hear("screen "),
                                .onFail = [this] { heard.push_back("failed"); },
                                .onUnseen = hear("unseen ")});
        Step();
    }
    void Answer() {
        const ClaimWheelRes prize = Prize(5);
        Socket().Answer(Socket().written.size() - 1, &prize);
    }
    bool isDone = false;
    std::vector<std::string> heard;
};

}

TEST_F(ServerChangeTest, AnAnswerReachesTheStoreHoweverLate) {
    Claim();
    Answer();
    EXPECT_THAT(heard, ElementsAre("store 5", "screen 5"));
    heard.clear();
    Claim();
    // An error answer settles the matter: the failure is told at once, and the store gets nothing.
    Socket().Answer(1, nullptr);
    EXPECT_THAT(heard, ElementsAre("failed"));
    heard.clear();
    Claim();
    Pass(19);
    Answer();
    EXPECT_THAT(heard, ElementsAre("store 5", "screen 5"));
    heard.clear();
    Claim();
    // Somewhere between 19 and 21 seconds the screen is told of a failure; the prize that comes
    // later still reaches the store.
    Pass(21);
    EXPECT_THAT(heard, ElementsAre("failed"));
    Answer();
    EXPECT_THAT(heard, ElementsAre("failed", "store 5", "unseen 5"));
}

TEST_F(ServerChangeTest, AfterALostConnectionTheLogInTellsWhatWasDone) {
    for (const bool wasDone : {false, true}) {
        heard.clear();
        Claim();
        const std::size_t sent = Socket().written.size();
        LoseConnection();
        EXPECT_THAT(heard, ElementsAre()) << "nobody knows yet";
        isDone = wasDone;
        LogIn();
        Step();
        // The bool counts as 0 or 1: a change the server didn't make is sent once more.
        EXPECT_EQ(Socket().written.size(), sent + !wasDone);
        if (!wasDone)
            Answer();
        EXPECT_THAT(heard, wasDone ? ElementsAre("store 7", "screen 7") : ElementsAre("store 5", "screen 5"));
    }
}

// Its connection has died, which is noticed late.
TEST_F(ServerChangeTest, NoFailureIsToldBeforeTheLogInUnlessThatDoesNotCome) {
    for (const bool wasDone : {true, false}) {
        heard.clear();
        isDone = false;
        Claim();
        Pass(15);
        LoseConnection();
        // This is 24 seconds after the claim but 9 after the loss: the wait for the log-in holds
        // the failure back.
        Pass(9);
        EXPECT_THAT(heard, ElementsAre());
        isDone = wasDone;
        LogIn();
        EXPECT_EQ(heard.front(), wasDone ? "store 7" : "failed");
        EXPECT_EQ(heard.size(), wasDone ? 2u : 1u);
    }
    heard.clear();
    Claim();
    LoseConnection();
    // The wait for a log-in ends between 9 and 11 seconds after the loss.
    Pass(11);
    EXPECT_THAT(heard, ElementsAre("failed"));
}

TEST_F(ServerChangeTest, AConnectionThatSwallowsAnswersIsOpenedAnew) {
    Claim();
    Pass(29);
    EXPECT_TRUE(Socket().IsConnected());
    // After some 30 seconds without the answer the socket is given up and an address is tried
    // again.
    Pass(2);
    Step();
    EXPECT_EQ(Socket().urls.size(), 2u);
    isDone = true;
    LogIn();
    // The failure was told earlier, so the recalled prize goes to onUnseen and not to the screen.
    EXPECT_THAT(heard, ElementsAre("failed", "store 7", "unseen 7"));
}

TEST_F(ServerChangeTest, AnotherPlayerGetsNoneOfIt) {
    Claim();
    LoseConnection();
    isDone = true;
    // A change of account ends the matter: nothing is recalled or sent again, though the server
    // did it.
    login.OnAccountChanging.Raise();
    LogIn();
    Pass(2);
    EXPECT_THAT(heard, ElementsAre("failed"));
    EXPECT_EQ(Socket().written.size(), 1u);
}
