#pragma once
#include "game/player/inventory/giftboxes/GiftboxManager.h"

namespace kivo {

// In the menu every ticket becomes an opening, one after the other and before whatever else waits.
class MainMenuGiftboxTicketHandler : public IGiftboxTicketHandler, public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    bool OnTicketReceived() override { return ShowGiftboxOpeningForTicket(); }

    // False without a ticket. Only one opening waits at a time; at the head only the last has the offers after it.
    bool ShowGiftboxOpeningForTicket(bool allowPostOpeningDialogs = true, bool atHead = true);

private:
    Container* scene = nullptr;
    GiftboxManager* giftboxManager = nullptr;
    std::weak_ptr<bool> waiting; // true until its turn has come; gone if the queue was emptied
};

}
