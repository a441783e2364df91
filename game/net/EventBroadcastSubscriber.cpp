/*
 * Shares one server subscription per channel among all its observers. Adding or removing an
 * observer only edits the channel's entry in _subs; LateTick then compares the observers with the
 * channel's state and sends the subscribe or unsubscribe call that is needed. Answers and
 * broadcast events arrive in HandleSubscribed and HandleItem, which update the kept items first
 * and call the observers afterwards. When authentication is lost, each channel falls back to
 * Unsubscribed but keeps its observers, so a later tick subscribes it again.
 */
#include "game/net/EventBroadcastSubscriber.h"

#include "engine/core/Format.h"
#include "protocol/clients/EventBroadcastService.h"

namespace kivo {

using namespace DataMainServer::EventBroadcast;

namespace {

constexpr double retryDelay = 2;

// Copies the last count items in their order: of 8 items, a count of 6 gives the third to the
// eighth. The clamp keeps the start inside the list, so a count above the size gives everything
// and a negative one nothing.
BroadcastItems Newest(const BroadcastItems& items, int count) {
    return {items.end() - std::clamp<std::ptrdiff_t>(count, 0, std::ssize(items)), items.end()};
}

}

std::map<std::string, int> EventBroadcastSubscriber::_maxLastItemCount;

// emplace never overwrites, and AddObserver fills the same static map. A call after the channel's
// first observer therefore throws, even with an equal count.
void EventBroadcastSubscriber::SetMaxLastItemCount(const std::string& channel, int itemCount) {
    if (!_maxLastItemCount.emplace(channel, itemCount).second)
        throw std::logic_error("MaxLastItemCount was already set for channel: " + channel);
}

// Uses both injected members at once, so Inject has to come first.
void EventBroadcastSubscriber::Initialize() {
    _mainServerConnection->EventBroadcastService->OnBroadcastEvent.Subscribe(
        this, [this](const BroadcastEventEvt& event) { HandleItem(event.Channel, event.EventData); });
    _authenticationManager->OnAuthenticationStateChanged.Subscribe(
        this, [this](AuthenticationState newState, AuthenticationState) {
            // LateTick only sees the authentication as it is at that moment. This handler also
            // catches a loss that is made good again before the next tick.
            if (newState == AuthenticationState::NOT_AUTHENTICATED)
                for (auto& [name, channel] : _subs)
                    Reset(channel);
        });
}

// The server has forgotten the subscription. An answer, or a repeated call, of the time before would only do harm.
void EventBroadcastSubscriber::Reset(ActiveChannel& channel) {
    // The field is emptied before the call, so a cancellation that leads back here finds nothing
    // to cancel twice. Observers and kept items are left alone.
    if (const auto cancel = std::exchange(channel.cancelCall, nullptr))
        cancel();
    channel.state = State::Unsubscribed;
}

BroadcastSubscription EventBroadcastSubscriber::AddObserver(const std::string& name, int lastItemCount, InitFunc init,
                                                            DataFunc data, CancellationTarget target) {
    // The first observer fixes the limit, unless SetMaxLastItemCount did so before. After a first
    // count of 6, a later 4 is accepted and a later 10 throws, before any observer has been added.
    const int limit = _maxLastItemCount.emplace(name, lastItemCount).first->second;
    if (limit < lastItemCount)
        throw std::logic_error(
            Format("Use SetMaxLastItemCount({0}, {1}) before trying to sub with an amount that high. "
                   "Subcribed/Set amount was {2}",
                   name, lastItemCount, limit));
    BroadcastSubscription subscription;
    subscription.subscriber = this;
    subscription.channel = name;
    subscription.observerId = ++lastObserverId;
    ActiveChannel& channel = _subs[name];
    // init is copied rather than moved because it may still be called below.
    channel.observers.push_back({lastObserverId, lastItemCount, init, std::move(data), std::move(target)});
    // On a channel that is already subscribed, init runs before this method returns, so the caller
    // doesn't hold its handle yet. In other states HandleSubscribed delivers the first items.
    if (channel.state == State::Subscribed)
        Guard("AddObserverOnInit", [&] { init(Newest(channel.lastEvents, lastItemCount)); });
    return subscription;
}

// Sends nothing itself: LateTick finds the channel without observers and unsubscribes. If another
// observer joins before that tick, the server hears nothing of the change.
void EventBroadcastSubscriber::RemoveObserver(const std::string& channel, int observerId) {
    std::erase_if(_subs[channel].observers, [=](const Observer& observer) { return observer.id == observerId; });
}

// Leaves _subs and the kept items untouched, so it works for watched and unwatched channels alike.
// The callbacks hold copies of onFetched and not this object.
void EventBroadcastSubscriber::Fetch(const std::string& channel, int count, InitFunc onFetched) {
    GetEventsReq request;
    request.Channel = channel;
    request.GetLastItemCount = count;
    _mainServerConnection->EventBroadcastService->GetEvents(request)
        .OnComplete([onFetched](const GetEventsRes& answer) { onFetched(answer.LastEvents); })
        .OnFailed([onFetched] { onFetched({}); })
        .DelayUntilAuthenticated()
        .RetryUponFailure(retryDelay)
        .NotSettingTargetOnPurpose();
}

// Channels that are Subscribing or Subscribed and still have observers match no branch and are
// left as they are. Cancelled targets are removed first, so a channel whose last observer was
// cancelled is unsubscribed in the same tick.
void EventBroadcastSubscriber::LateTick() {
    const bool isAuthenticated = _mainServerConnection && _mainServerConnection->IsAuthenticated();
    for (auto& [name, channel] : _subs) {
        std::erase_if(channel.observers, [](const Observer& observer) { return observer.target.IsCancelled(); });
        if (!isAuthenticated)
            Reset(channel);
        else if (channel.observers.empty())
            InternalUnsubscribe(name, channel);
        else if (channel.state == State::Unsubscribed || channel.state == State::Unsubscribing) {
            Reset(channel); // a farewell that is sent again would silence the new screen
            InternalSubscribe(name, channel);
        }
    }
}

void EventBroadcastSubscriber::InternalSubscribe(const std::string& name, ActiveChannel& channel) {
    channel.state = State::Subscribing;
    SubscribeReq request;
    request.Channel = name;
    // Asks for the channel's limit and not for one observer's count, because the kept items serve
    // all observers; each is later given its own share by Newest.
    request.GetLastItemCount = _maxLastItemCount[name];
    // The failure handler may hold a reference to the channel because std::map never moves its
    // elements and nothing here erases them from _subs.
    const auto call =
        _mainServerConnection->EventBroadcastService->Subscribe(request)
            .OnComplete([this, name](const SubscribeRes& answer) { HandleSubscribed(name, answer.LastEvents); })
            .OnFailed([&channel] { Reset(channel); }) // the next tick tries again
            .DelayUntilAuthenticated()
            .RetryUponFailure(retryDelay)
            .NotSettingTargetOnPurpose();
    channel.cancelCall = [call] { call.Cancel(); };
}

void EventBroadcastSubscriber::InternalUnsubscribe(const std::string& name, ActiveChannel& channel) {
    if (channel.state == State::Unsubscribed || channel.state == State::Unsubscribing)
        return;
    Reset(channel); // a subscription that isn't answered yet
    // Has to follow Reset, which leaves the state at Unsubscribed.
    channel.state = State::Unsubscribing;
    UnsubscribeReq request;
    request.Channel = name;
    const auto call = _mainServerConnection->EventBroadcastService->Unsubscribe(request)
                          .OnComplete([&channel] { Reset(channel); })
                          .OnFailed([&channel] { Reset(channel); })
                          .RetryUponFailure(retryDelay)
                          .NotSettingTargetOnPurpose();
    channel.cancelCall = [call] { call.Cancel(); };
}

// Also runs after a lost connection was made good. The server's list then replaces the kept one,
// and init is called again for each observer whose target is still valid, so an init has to
// replace what it showed before and not append to it.
void EventBroadcastSubscriber::HandleSubscribed(const std::string& name, const BroadcastItems& items) {
    ActiveChannel& channel = _subs[name];
    channel.cancelCall = nullptr;
    channel.state = State::Subscribed;
    channel.lastEvents = items;
    // A callback may add or remove observers, which would invalidate a loop over the live vector.
    // An observer added by a callback isn't in this copy, but as the state is already Subscribed,
    // AddObserver has served it.
    const auto observers = channel.observers;
    for (const Observer& observer : observers)
        if (observer.target.IsValid())
            Guard("HandleSubscribtionComplete(" + name + ")",
                  [&] { observer.init(Newest(items, observer.lastItemCount)); });
}

void EventBroadcastSubscriber::HandleItem(const std::string& name, const Bytes& item) {
    const auto found = _subs.find(name);
    if (found == _subs.end())
        return; // nobody has ever watched it
    ActiveChannel& channel = found->second;
    channel.lastEvents.push_back(item);
    // Append, then trim: with a limit of 6 the seventh item pushes out the oldest. An observer
    // added later thus starts with the current items.
    channel.lastEvents = Newest(channel.lastEvents, _maxLastItemCount[name]);
    const auto observers = channel.observers;
    for (const Observer& observer : observers)
        if (observer.target.IsValid())
            Guard("HandleData(" + name + ")", [&] { observer.data(item); });
}

}
