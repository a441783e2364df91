#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/Handlers.h"
#include "game/net/MainServerConnection.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

class EventBroadcastSubscriber;

using BroadcastItems = std::vector<Bytes>; // oldest first

// A watcher's handle; dropping it changes nothing.
class BroadcastSubscription {
public:
    void Unsubscribe() const;

private:
    friend class EventBroadcastSubscriber;
    EventBroadcastSubscriber* subscriber = nullptr;
    std::string channel;
    int observerId = 0;
};

// The news channels of the main server. However many screens watch a channel, the server is asked once; after a lost
// connection the channel is subscribed again by itself.
//
//     subscriber->Subscribe<BroadcastQuestClaimedEvt>("questsClaimed", 6, [this](const auto& recent) { … },
//                                                     [this](const auto& item) { … },
//                                                     CancellationTarget::Create(this));
class EventBroadcastSubscriber : public Initializable, public LateTickable {
public:
    template <class T> using Items = std::vector<Shared<T>>;

    // First the newest items that are known already, then each new one. The first watcher's count is the most that the
    // channel keeps; asking for more throws.
    template <class T>
    BroadcastSubscription Subscribe(const std::string& channel, int recentItemCount,
                                    std::function<void(const Items<T>&)> onInit, std::function<void(const T&)> onEvent,
                                    CancellationTarget target = CancellationTarget::CreateEmpty()) {
        return AddObserver(
            channel, recentItemCount, [onInit](const BroadcastItems& items) { onInit(Decoded<T>(items)); },
            [onEvent](const Bytes& item) { onEvent(*NetworkUtil::DeserializeThrift<T>(item)); }, std::move(target));
    }

    // Once, without watching. A failure gives an empty list.
    template <class T>
    void GetRecentEvents(const std::string& channel, int recentItemCount,
                         std::function<void(const Items<T>&)> onFetched) {
        Fetch(channel, recentItemCount, [onFetched](const BroadcastItems& items) { onFetched(Decoded<T>(items)); });
    }

    // Before the channel's first watcher comes.
    static void SetMaxLastItemCount(const std::string& channel, int itemCount);

    void Inject(Container& c) { c(_mainServerConnection, _authenticationManager); }
    void Initialize() override;
    void LateTick() override;

private:
    friend class BroadcastSubscription;
    using InitFunc = std::function<void(const BroadcastItems&)>;
    using DataFunc = std::function<void(const Bytes&)>;
    enum class State { Unsubscribed, Subscribing, Subscribed, Unsubscribing };

    struct Observer {
        int id;
        int lastItemCount;
        InitFunc init;
        DataFunc data;
        CancellationTarget target;
    };
    struct ActiveChannel {
        State state = State::Unsubscribed;
        BroadcastItems lastEvents;
        std::vector<Observer> observers;
        std::function<void()> cancelCall; // the call under way
    };

    template <class T> static Items<T> Decoded(const BroadcastItems& items) {
        Items<T> decoded;
        for (const Bytes& item : items)
            if (const auto record = NetworkUtil::TryDeserializeThrift<T>(item))
                decoded.push_back(record);
        return decoded;
    }

    BroadcastSubscription AddObserver(const std::string& channel, int lastItemCount, InitFunc init, DataFunc data,
                                      CancellationTarget target);
    void RemoveObserver(const std::string& channel, int observerId);
    void Fetch(const std::string& channel, int count, InitFunc onFetched);
    void InternalSubscribe(const std::string& name, ActiveChannel& channel);
    void InternalUnsubscribe(const std::string& name, ActiveChannel& channel);
    void HandleSubscribed(const std::string& name, const BroadcastItems& items);
    void HandleItem(const std::string& name, const Bytes& item);
    static void Reset(ActiveChannel& channel);

    Ref<MainServerConnection> _mainServerConnection;
    IAuthenticationManager* _authenticationManager = nullptr;
    std::map<std::string, ActiveChannel> _subs;
    int lastObserverId = 0;

    static std::map<std::string, int> _maxLastItemCount; // by channel
};

inline void BroadcastSubscription::Unsubscribe() const {
    if (subscriber)
        subscriber->RemoveObserver(channel, observerId);
}

}
