#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <vector>

namespace kivo {

enum class AmongEquals { EarliestFirst, LatestFirst };

// Who shows something that has just arrived: the highest priority is asked first, until one takes it. A handler that is
// destroyed drops out by itself, and one that throws has not taken it.
template <class Handler, AmongEquals order = AmongEquals::EarliestFirst> class HandlerChain {
public:
    void AddHandler(Handler* handler, int priority) {
        std::erase_if(handlers, std::mem_fn(&Entry::IsGone));
        const auto comesLater = [priority](const Entry& other) {
            return other.priority < priority || (other.priority == priority && order == AmongEquals::LatestFirst);
        };
        handlers.insert(std::ranges::find_if(handlers, comesLater),
                        {priority, handler, LifeOf(handler), IsMortal(handler)});
    }

    void RemoveHandler(const Handler* handler) {
        std::erase_if(handlers, [handler](const Entry& entry) { return entry.handler == handler; });
    }

    template <class Take, class... Args> void Offer(const char* what, Take take, const Args&... args) {
        for (const Entry& entry : std::vector(handlers)) { // they open and close each other
            if (entry.IsGone() || std::ranges::find(handlers, entry.handler, &Entry::handler) == handlers.end())
                continue;
            bool taken = false;
            Guard(what, [&] { taken = std::invoke(take, *entry.handler, args...); });
            if (taken)
                return;
        }
    }

private:
    struct Entry {
        int priority;
        Handler* handler;
        std::weak_ptr<void> life;
        bool isMortal;
        bool IsGone() const { return isMortal && life.expired(); }
    };
    std::vector<Entry> handlers; // in the order of asking
};

}
