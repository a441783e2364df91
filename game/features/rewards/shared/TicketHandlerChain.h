#pragma once
#include <algorithm>
#include <vector>

namespace kivo {

// Who shows a ticket that has just arrived: the highest priority is asked first, until one takes it. A ticket that
// nobody takes waits for the next screen of its game. A handler removes itself before it goes.
template <class Handler, bool (Handler::*take)()> class TicketHandlerChain {
public:
    void AddHandler(Handler* handler, int priority) {
        handlers.insert(std::ranges::find_if(handlers, [&](const Entry& e) { return e.priority < priority; }),
                        {priority, handler});
    }
    void RemoveHandler(const Handler* handler) {
        std::erase_if(handlers, [&](const Entry& e) { return e.handler == handler; });
    }
    void NotifyPurchaseHandler() {
        for (const Entry& entry : std::vector(handlers))
            if ((entry.handler->*take)())
                return;
    }

private:
    struct Entry {
        int priority;
        Handler* handler;
    };
    std::vector<Entry> handlers;
};

}
