/*
 * Follows a subscriber to server broadcasts from its watchers down to the calls on a fake socket.
 * Watch registers a watcher, Tick lets the subscriber send what has become due, AnswerLast brings
 * the recent items and Send a new one. What the watchers got collects in lists of strings, and
 * Calls gives the message ids written so far. A test has to Tick before AnswerLast, since an
 * answer needs a written call.
 */
#include "game/net/EventBroadcastSubscriber.h"
#include "protocol/records/EventBroadcastService.h"
#include "protocol/records/shared/User.h"
#include "tests/net/Fakes.h"

using namespace kivo;
using namespace DataMainServer::EventBroadcast;
using DataMainServer::UserRep;
using testing::ElementsAre;

namespace {

constexpr int subscribe = 1700, unsubscribe = 1702, itemCame = 1704;

Bytes Item(const std::string& name) {
    UserRep rep;
    rep.Name = name;
    return NetworkUtil::SerializeThrift(rep);
}

struct BroadcastTest : ConnectionFixture {
    BroadcastTest() {
        Open();
        container.InjectInto(subscriber);
        subscriber.Initialize();
        LogIn();
    }
    void LogIn() {
        Socket().Set(KivoRpcSocketState::CONNECTED);
        login.Succeed();
    }
    // In this order the calls made by LateTick are written within the same Tick.
    void Tick() {
        subscriber.LateTick();
        Step();
    }
    std::vector<int> Calls() {
        std::vector<int> ids;
        for (const auto& [id, request] : Socket().written)
            ids.push_back(id);
        return ids;
    }
    void AnswerLast(std::vector<Bytes> items = {}) {
        SubscribeRes answer;
        answer.LastEvents = items;
        Socket().Answer(Socket().written.size() - 1, &answer);
    }
    // An event has no call header, so its body is the bare record; the step then delivers it.
    void Send(const std::string& channel, const Bytes& item) {
        BroadcastEventEvt event;
        event.Channel = channel;
        event.EventData = item;
        Socket().manager.ProcessMessage(itemCame, NetworkUtil::SerializeThrift(event));
        Step();
    }
    // Both callbacks keep a reference to `seen`, which must outlive the last Tick or Send.
    BroadcastSubscription Watch(const std::string& channel, int count, std::vector<std::string>& seen) {
        return subscriber.Subscribe<UserRep>(
            channel, count,
            [&seen](const auto& items) {
                std::string names = "recent:";
                for (const auto& item : items)
                    names += " " + std::string(item->Name);
                seen.push_back(names);
            },
            [&seen](const UserRep& item) { seen.push_back(item.Name); });
    }
    EventBroadcastSubscriber subscriber;
};

}

TEST_F(BroadcastTest, OneSubscriptionServesAllWatchers) {
    std::vector<std::string> first, second;
    const auto watching = Watch("shared", 3, first);
    Tick();
    Tick();
    AnswerLast({Item("a"), Bytes{0xFF}, Item("b")});
    // The late watcher is served from the items already held, here just b, without a second call.
    const auto late = Watch("shared", 1, second);
    EXPECT_THROW(Watch("shared", 4, second), std::logic_error);
    Send("shared", Item("c"));
    Send("shared", {0xFF}); // unreadable: costs nobody more than a line in the log
    Send("unwatched", Item("d"));
    EXPECT_THAT(first, ElementsAre("recent: a b", "c"));
    EXPECT_THAT(second, ElementsAre("recent: b", "c"));
    watching.Unsubscribe();
    // One watcher is left, so the server hears nothing yet.
    Tick();
    EXPECT_THAT(Calls(), ElementsAre(subscribe));
    late.Unsubscribe();
    Tick();
    EXPECT_THAT(Calls(), ElementsAre(subscribe, unsubscribe));
}

TEST_F(BroadcastTest, AScreenOpenedAgainIsNotSilencedByItsOldFarewell) {
    std::vector<std::string> seen;
    // Opened and given up before a Tick, so it causes no call of its own.
    Watch("again", 1, seen).Unsubscribe();
    const auto old = Watch("again", 1, seen);
    Tick();
    AnswerLast();
    old.Unsubscribe();
    Tick();
    Watch("again", 1, seen);
    Tick();
    EXPECT_THAT(Calls(), ElementsAre(subscribe, unsubscribe, subscribe)) << "without waiting for the farewell's answer";
}

TEST_F(BroadcastTest, ANewLogInSubscribesAgain) {
    std::vector<std::string> seen;
    // Dropping the returned subscription doesn't end it, as the second answer shows.
    Watch("lasting", 2, seen);
    Tick();
    AnswerLast({Item("a")});
    Socket().Set(KivoRpcSocketState::DISCONNECTED);
    login.Set(AuthenticationState::NOT_AUTHENTICATED);
    Tick();
    LogIn();
    Tick();
    // The new answer is told as a whole, with a once more, and not as the difference.
    AnswerLast({Item("a"), Item("b")});
    EXPECT_THAT(Calls(), ElementsAre(subscribe, subscribe));
    EXPECT_THAT(seen, ElementsAre("recent: a", "recent: a b"));
}
