/*
 * Passes events to the clients that watch a channel and keeps the latest of each channel for
 * latecomers. Broadcast packs an item once, adds it to the channel's history and pushes it to each
 * client whose service watches the channel. The history belongs to the world and is shared, while
 * the set of watched channels belongs to one client's service, so unsubscribing leaves the history
 * alone.
 */
#include "devserver/services/EventBroadcastService.h"

#include "devserver/Client.h"
#include "protocol/NetworkUtil.h"
#include "protocol/server/EventBroadcastService.h"

#include <set>

namespace kivo::devserver {

using namespace DataMainServer::EventBroadcast;

namespace {

constexpr std::size_t keptItems = 50;

struct Channels {
    std::unordered_map<std::string, std::vector<wire::Bytes>> items; // oldest first
};

class Broadcasts : public Service<DevServer::MainServer::EventBroadcastServiceHandler> {
public:
    std::set<std::string> watched;

private:
    SubscribeRes Subscribe(const SubscribeReq& request) override {
        watched.insert(request.Channel);
        SubscribeRes answer;
        answer.LastEvents = Newest(request.Channel, request.GetLastItemCount);
        return answer;
    }
    GetEventsRes GetEvents(const GetEventsReq& request) override {
        GetEventsRes answer;
        answer.LastEvents = Newest(request.Channel, request.GetLastItemCount);
        return answer;
    }
    UnsubscribeRes Unsubscribe(const UnsubscribeReq& request) override {
        watched.erase(request.Channel);
        return {};
    }
    UnsubscribeAllRes UnsubscribeAll(const UnsubscribeAllReq&) override {
        watched.clear();
        return {};
    }

    std::vector<wire::Bytes> Newest(const std::string& channel, int count) const {
        const auto& items = GetWorld().Get<Channels>().items[channel];
        // A count below 0 gives nothing and one beyond the history gives all of it. Of 7 items, a
        // count of 3 gives the last three, oldest first.
        return {items.end() - std::clamp<std::ptrdiff_t>(count, 0, std::ssize(items)), items.end()};
    }
};

const MainService<Broadcasts> broadcasts;

}

void Broadcast(World& world, const std::string& channel, const wire::Record& item) {
    BroadcastEventEvt event;
    event.Channel = channel;
    event.EventData = NetworkUtil::SerializeThrift(item);
    auto& items = world.Get<Channels>().items[channel];
    items.push_back(event.EventData);
    // One item came in, so dropping one is enough to stay at 50.
    if (items.size() > keptItems)
        items.erase(items.begin());
    for (Client* client : world.clients)
        if (Broadcasts* service = client->Find<Broadcasts>(); service && service->watched.contains(channel))
            service->PushBroadcastEvent(event);
}

}
