// A connection without a socket: the client's call engine talks to a server session in the same program.
#include "engine/core/Enum.h"
#include "game/net/rpc/RpcCallManager.h"
#include "odd/clients/OddService.h"
#include "odd/server/OddService.h"
#include "protocol/NetworkUtil.h"

#include <gmock/gmock.h>
#include <random>

using namespace kivo;
using namespace Odd::Service;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Gives the client several kinds of outcome: Draw doubles a positive number, throws for 0, and for
// a negative one returns an answer that fails while it is written. Fold isn't overridden, so a
// call to it fails.
struct Server : DevServer::MainServer::OddServiceHandler {
    Everything Draw(const Little& request) override {
        if (request.Int == 0)
            throw std::runtime_error("no");
        Everything answer;
        answer.Int = static_cast<int>(request.Int) * 2;
        if (request.Int < 0)
            answer.Cards.push_back(nullptr); // which can't be written
        return answer;
    }
    Empty Pass(const Empty&) override { return {}; }
    void Say(const Everything& message) override { said = message.Text; }
    std::string said;
};

// A frame starts with the message id in two bytes, low byte first: 300 becomes 0x2C, 0x01.
Bytes Frame(int id, ByteView header, ByteView body) {
    const std::uint8_t message[] = {static_cast<std::uint8_t>(id), static_cast<std::uint8_t>(id >> 8)};
    wire::CompactWriter frame;
    for (const ByteView part : {ByteView(message), header, body})
        frame.Append(part);
    return frame.Finish();
}

// Both ends in one object. The manager puts due calls into `written`, Step hands them to the
// session, and the session's callback gives the answers straight back to the manager.
struct Connection : IServiceWriter {
    void Write(int id, ByteView data) override { written.push_back(Frame(id, {}, data)); }
    bool CanWrite() const override { return isOpen; }

    // A frame of the game, and then the server's answers.
    void Step(double seconds = 0.1) {
        manager.Update(seconds);
        // `handled` stays where it is while isAnswering is false, so frames held back are answered
        // in a later Step, as late answers.
        for (; isAnswering && handled < written.size(); ++handled)
            session.Receive(written[handled]);
    }

    bool isOpen = true, isAnswering = true;
    std::vector<Bytes> written;
    std::size_t handled = 0;
    // Calls time out after 10 seconds unless they set their own limit.
    RpcCallManager manager{10};
    NetworkClient::MainServer::ServiceOddService client{manager};
    Server server;
    // Declared after the manager and the server it works with, so it is destroyed before them. The
    // callback takes the id off the frame again, as ProcessMessage wants it apart.
    ServerSession session{
        [this](Bytes frame) { manager.ProcessMessage(frame[0] | frame[1] << 8, ByteView(frame).subspan(2)); }};

    Connection() {
        session.Add(server);
        manager.SetWriter(this);
    }
};

struct RpcTest : testing::Test, Connection {
    std::vector<std::string> outcomes, log;

    RpcTest() {
        Log::SetFilter([this](LogLine& line) {
            log.push_back(line.text);
            return false;
        });
    }
    // The filter writes to `log`, so it must go before the members do.
    ~RpcTest() override { Log::SetFilter(nullptr); }

    // The call is returned so that a test can go on to delay, cancel or retry it; its end adds one
    // entry to `outcomes`.
    RpcCall<Everything> Draw(int number) {
        Little request;
        request.Int = number;
        return client.Draw(request)
            .NotSettingTargetOnPurpose()
            .OnComplete([this](const Everything& answer) { outcomes.push_back(std::to_string(answer.Int)); })
            .OnFailed([this] { outcomes.push_back("failed"); });
    }
};

// A target that can go away while a call is under way, which Close brings about.
struct Screen : Mortal {
    void Close() { EndLife(); }
    void Show(const Everything& answer) { shown = answer.Int; }
    int shown = 0;
};

}

TEST_F(RpcTest, CallsAreAnsweredInFramesOfTheRightForm) {
    client.Pass(Empty()).NotSettingTargetOnPurpose();
    Draw(21);
    Draw(0);
    Draw(-1);
    client.Fold(Empty()).NotSettingTargetOnPurpose().OnFailed([this] { outcomes.push_back("not answered"); });
    Step();
    EXPECT_THAT(outcomes, ElementsAre("42", "failed", "failed", "not answered"));
    EXPECT_EQ(written[0], (Bytes{0x2C, 0x01, 0, 0, 0, 0, 0})) << "message id, call id, type, the record's end, a zero";
    EXPECT_EQ(written[1][2], 1);
    Everything message;
    message.Text = "hello";
    client.Say(message);
    Step();
    EXPECT_EQ(server.said, "hello");
}

// The clock goes to 1, 1.5, 10 and 10.1 seconds. The limits are 1 and 10, and the held call's time
// runs too, although it is never sent.
TEST_F(RpcTest, TimeOutsCountFromTheCall) {
    isAnswering = false;
    Draw(1);
    Draw(2).SetTimeout(1);
    const auto held = Draw(3).DelayUntil([] { return false; });
    Step(1);
    EXPECT_THAT(outcomes, ElementsAre()) << "exactly at its time-out a call isn't late yet";
    Step(0.5);
    EXPECT_THAT(outcomes, ElementsAre("failed"));
    Step(8.5);
    EXPECT_EQ(outcomes.size(), 1u);
    Step(0.1);
    EXPECT_EQ(outcomes.size(), 3u);
    EXPECT_EQ(written.size(), 2u) << "the third was never sent";
    EXPECT_TRUE(held.IsDone());
    // Now the two frames held back are answered, and the answers find no call waiting.
    isAnswering = true;
    Step();
    EXPECT_THAT(log, testing::Contains(HasSubstr("Unknown callId: 0 - callType: 1 - RPC TIMEOUT?")));
    EXPECT_EQ(outcomes.size(), 3u);
}

TEST_F(RpcTest, CancelledCallsAndClosedScreensHearNothing) {
    Screen screen;
    Draw(1).Cancel();
    isAnswering = false;
    Little request;
    client.Draw(request).SetTarget(&screen).OnComplete(&screen, &Screen::Show);
    Step();
    EXPECT_EQ(written.size(), 1u);
    screen.Close();
    isAnswering = true;
    Step();
    // Longer than the time-out: a call whose target is gone doesn't log a failure either.
    Step(20);
    EXPECT_THAT(outcomes, ElementsAre());
    EXPECT_EQ(screen.shown, 0);
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(RpcTest, RetriesWithANewIdUntilTheTimeIsUp) {
    // The server refuses 0 each time. Tries come about a second apart, and one limit of 10 seconds
    // covers them all: after 9.8 nothing is told, and later a single failure.
    Draw(0).RetryUponFailure(1);
    for (int i = 0; i < 98; ++i)
        Step(0.1);
    EXPECT_THAT(outcomes, ElementsAre());
    EXPECT_GE(written.size(), 8u);
    EXPECT_EQ(written[1][2], 1);
    for (int i = 0; i < 20; ++i)
        Step(0.1);
    EXPECT_THAT(outcomes, ElementsAre("failed"));
}

TEST_F(RpcTest, ALostSocketFailsSentCallsAndDropsEvents) {
    int events = 0;
    Screen screen;
    client.OnDealt.Subscribe(&screen, [&] { ++events; });
    isAnswering = false;
    Draw(1);
    // A retrying call outlives the lost socket and is sent again once there is a writer.
    Draw(2).RetryUponFailure(0.5);
    Step();
    // Received but not yet delivered, as events wait for Update; the loss discards it.
    server.PushDealt({});
    manager.SetWriter(nullptr);
    EXPECT_THAT(outcomes, ElementsAre("failed"));
    Draw(3);
    Step();
    EXPECT_THAT(outcomes, ElementsAre("failed", "failed")) << "no writer when its turn comes";
    isAnswering = true;
    // Skips the old frames, as a server behind a new socket wouldn't answer them.
    handled = written.size();
    manager.SetWriter(this);
    Step(0.5);
    EXPECT_THAT(outcomes, ElementsAre("failed", "failed", "4"));
    EXPECT_EQ(events, 0);
}

TEST_F(RpcTest, PausedEventsWaitInTheirOrder) {
    std::vector<int> seen;
    Screen screen;
    client.OnDealt.Subscribe(&screen, [&](const Shuffled& event) {
        seen.push_back(event.Last);
        // Takes effect at once: 2 and 3 stay queued, though they came before this Step.
        if (event.Last == 1)
            manager.PauseEventCallbacks();
        if (event.Last == 2)
            throw std::runtime_error("bad handler");
    });
    for (const int number : {1, 2, 3}) {
        Shuffled event;
        event.Last = number;
        server.PushDealt(event);
    }
    Step();
    Step();
    EXPECT_THAT(seen, ElementsAre(1));
    // Dealt is 110, so naming 301 leaves it paused.
    manager.PauseEventCallbacks({301});
    Step();
    EXPECT_THAT(seen, ElementsAre(1));
    manager.ResumeEventCallbacks();
    Step();
    EXPECT_THAT(seen, ElementsAre(1, 2, 3));
    EXPECT_THAT(
        log,
        ElementsAre(HasSubstr("Exception occured when handling event callback of OddService.Dealt (id 110) event")));
}

TEST_F(RpcTest, DamagedAnswersFailTheCall) {
    isAnswering = false;
    // These get the call ids 0 to 3, which the answers below use.
    for (int i = 0; i < 4; ++i)
        Draw(i);
    Step();
    const auto answer = [this](int messageId, Bytes body) { manager.ProcessMessage(messageId, body); };
    answer(317, {0, 0, 1, 0x75}); // ends early
    answer(317, {1, 0, 9});       // no such kind of answer
    EXPECT_THAT(outcomes, ElementsAre("failed", "failed"));
    // The call id fits but the message id doesn't, so call 2 stays open.
    answer(300, {2, 0, 1, 0}); // another call's answer
    // Shorter than the three bytes of call id and type, this throws and fails no call.
    EXPECT_THROW(answer(317, {2, 0}), wire::ProtocolError);
    EXPECT_EQ(outcomes.size(), 2u);
    // The number is 14 on the wire because zigzag coding doubles positive ones; the server's
    // doubling has no part in it.
    answer(317, {2, 0, 1, 0x45, 14, 0, 99, 99});
    EXPECT_EQ(outcomes.back(), "7") << "bytes behind the record are ignored";
}

TEST_F(RpcTest, MistakesInCallbacksAreLoggedWithTheirPlace) {
    // Little() holds the schema's default, which must be above 0, or the call would fail and
    // OnComplete wouldn't run.
    client.Draw(Little()).NotSettingTargetOnPurpose().OnComplete([] { throw std::runtime_error("oh"); });
    Step();
    client.Draw(Little());
    manager.SetWriter(nullptr);
    Step();
    EXPECT_THAT(log,
                ElementsAre(testing::AllOf(HasSubstr("Exception occured when handling OnComplete callback. "
                                                     "OddService.Draw (id 317) event. Caller TestBody - "),
                                           HasSubstr("RpcTest.cpp at line ")),
                            "RpcCall OddService.Draw failed"));
}

TEST_F(RpcTest, NoSecretReachesTheLog) {
    manager.LogMode = RpcLogMode::LOG_RPC_AND_EVENTS;
    Everything message;
    message.Token = "hidden";
    client.Say(message);
    Draw(4);
    Step();
    EXPECT_THAT(log,
                ElementsAre(HasSubstr("ONEWAY OddService.Say - Everything(Suit: HEARTS"),
                            "CALL OddService.Draw - Little(Int: 4)", HasSubstr("RESP OddService.Draw Everything(")));
    EXPECT_THAT(log[0], testing::Not(HasSubstr("hidden")));
}

TEST_F(RpcTest, MockCallsComeOutAsTold) {
    Empty response;
    manager.MockRpcCallSuccess<Empty>(response, 0.5).OnComplete([this] { outcomes.push_back("done"); });
    manager.MockRpcCallFail<Empty>(0.5).OnFailed([this] { outcomes.push_back("failed"); });
    manager.MockRpcCallFail<Empty>(0.5).OnFailed([this] { outcomes.push_back("cancelled"); }).Cancel();
    Step(0.4);
    EXPECT_EQ(outcomes.size(), 0u);
    Step(0.2);
    EXPECT_THAT(outcomes, ElementsAre("done", "failed"));
}

TEST_F(RpcTest, SlowDebugModesDelaySends) {
    manager.DebugMode = RpcDebugMode::DELAY_SENDS_BY_1SEC;
    Draw(1);
    // Eight eighths make exactly 1 without rounding, so the delayed call is due in the last step.
    for (int i = 0; i < 8; ++i)
        Step(0.125);
    EXPECT_EQ(written.size(), 1u);
    manager.DebugMode = RpcDebugMode::PROCESS_EVERY_4SECS;
    Draw(2);
    Step(4);
    EXPECT_EQ(written.size(), 1u);
    Step(0.1);
    EXPECT_EQ(written.size(), 2u);
}

TEST_F(RpcTest, CallIdsWrapAround) {
    std::size_t done = 0;
    // Ids start at 0, so the last call has 32768, one more than a signed 16-bit number holds; on
    // the wire it is 0x8000, low byte first.
    for (int i = 0; i < 32769; ++i)
        client.Pass(Empty()).NotSettingTargetOnPurpose().OnComplete([&] { ++done; });
    Step();
    EXPECT_EQ(done, 32769u);
    EXPECT_EQ(written.back()[2], 0x00);
    EXPECT_EQ(written.back()[3], 0x80);
}

TEST_F(RpcTest, EnumerationsOfTheSchemaAreNamedLikeTheEngines) {
    EXPECT_EQ(EnumName(Odd::Low::Suit::HEARTS), "HEARTS");
    EXPECT_EQ(EnumFromName<Odd::Low::Suit>("CLUBS"), Odd::Low::Suit::CLUBS);
    EXPECT_EQ(EnumValues<Odd::Low::Suit>().size(), 2u);
}

TEST_F(RpcTest, ClientsKnowTheirCallsByName) {
    EXPECT_EQ(client.GetNameForMessageId(317), "OddService.Draw");
    EXPECT_THROW(client.GetNameForMessageId(110), std::invalid_argument);
    // The fixture's own client has already taken the events of this manager.
    EXPECT_THROW(NetworkClient::MainServer::ServiceOddService{manager}, std::logic_error) << "one handler per event";
}

// Both sides get damaged frames, always the same ones; KIVO_FUZZ_FRAMES sets how many.
TEST_F(RpcTest, DamagedFramesHarmNobody) {
    const char* const wanted = std::getenv("KIVO_FUZZ_FRAMES");
    const int frames = wanted ? std::atoi(wanted) : 5000;
    manager.LogMode = RpcLogMode::LOG_RPC_AND_EVENTS;
    isAnswering = false;
    Everything secret;
    secret.Token = "hidden";
    const Bytes record = NetworkUtil::SerializeThrift(secret);
    std::minstd_rand random(3);
    for (int i = 0; i < frames; ++i) {
        const int id = std::array{110, 317, 300, 5, 7}[random() % 5];
        // Keeps a call open for the damaged answer to hit.
        if (id == 317)
            Draw(1);
        Step(0.001);
        const std::uint8_t callId = written.empty() ? 0 : written.back()[2];
        // About one frame in four goes without a header; the others get a type of 0, 1 or 2.
        const Bytes header(random() % 4 ? Bytes{callId, 0, static_cast<std::uint8_t>(random() % 3)} : Bytes());
        Bytes frame = Frame(id, header, record);
        // Up to two bytes are overwritten, and then about a third of the frames are cut, possibly
        // to nothing.
        for (int changes = random() % 3; changes; --changes)
            frame[random() % frame.size()] = random();
        if (random() % 3 == 0)
            frame.resize(random() % frame.size());
        // A ProtocolError is the one exception allowed here; another one would fail the test.
        try {
            session.Receive(frame);
            if (frame.size() >= 2)
                manager.ProcessMessage(id, ByteView(frame).subspan(2));
        } catch (const wire::ProtocolError&) {
        }
        for (const std::string& line : log)
            ASSERT_THAT(line, testing::Not(HasSubstr("hidden")));
        log.clear();
        written.clear();
        outcomes.clear();
    }
    // Lets the draws left open time out, so that their failures don't mix with the last check,
    // which shows that both sides still work.
    Step(20);
    outcomes.clear();
    isAnswering = true;
    handled = written.size();
    Draw(21);
    Step();
    EXPECT_THAT(outcomes, ElementsAre("42"));
}
