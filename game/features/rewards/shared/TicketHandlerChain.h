#pragma once
#include "game/foundation/helpers/HandlerChain.h"

namespace kivo {

// A ticket that nobody takes waits for the next screen of its game.
template <class Handler, bool (Handler::*take)()> class TicketHandlerChain : public HandlerChain<Handler> {
public:
    void NotifyPurchaseHandler() { this->Offer("a new ticket", take); }
};

}
