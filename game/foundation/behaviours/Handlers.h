#pragma once
#include "engine/core/Callback.h"

#include <map>

namespace kivo {

// Tells several parties that one thing has happened. One that throws is logged, and the next is told.
template <class... Args> class EventDistributor {
public:
    void AddSubscriber(Callback<Args...> subscriber) {
        if (subscriber)
            subscribers->Add(std::move(subscriber));
    }
    void Trigger(Args... args) const { subscribers->RaiseGuarded("event subscriber", args...); }
    // For code that expects a plain callback; it may outlive this.
    Callback<Args...> TriggerFunc() const {
        return [list = subscribers](Args... args) { list->RaiseGuarded("event subscriber", args...); };
    }

private:
    std::shared_ptr<Event<Args...>> subscribers = std::make_shared<Event<Args...>>();
};

// Handlers by priority, the lowest number first; the first that answers true has handled the request.
template <class... Args> class HandlerList {
public:
    using HandlerDelegate = std::function<bool(Args...)>;

    // Where the priority is taken, the next free one counts. Answers it, for Unregister.
    int Register(int priority, HandlerDelegate handler) {
        while (handlers.contains(priority))
            ++priority;
        handlers.emplace(priority, std::move(handler));
        return priority;
    }
    void Unregister(int priority) { handlers.erase(priority); }

    bool TryHandle(Args... args) const {
        const auto asked = handlers; // a handler may come or go meanwhile
        for (const auto& [priority, handler] : asked) {
            bool handled = false;
            Guard("request handler", [&] { handled = handler(args...); });
            if (handled)
                return true;
        }
        return false;
    }

private:
    std::map<int, HandlerDelegate> handlers;
};

// A callback that does nothing once its target is gone. Without a living target from the start it always runs.
class CallbackWithTarget {
public:
    template <class... Args, class T, class Action> static Callback<Args...> Create(Action action, const Ref<T>& target) {
        return target ? Callback<Args...>(target.Get(), std::move(action)) : Callback<Args...>(std::move(action));
    }
};

// Whether somebody still wants the answer: asked by who delivers it.
class CancellationTarget {
public:
    static CancellationTarget CreateEmpty() { return {}; } // never cancelled
    static CancellationTarget Create(Ref<Object> object) {
        CancellationTarget target;
        target.isSet = true;
        target.object = std::move(object);
        return target;
    }
    bool IsCancelled() const { return isSet && !object; }
    bool IsValid() const { return !IsCancelled(); }
    const Ref<Object>& Obj() const { return object; }

private:
    bool isSet = false;
    Ref<Object> object;
};

}
