#pragma once
#include "game/services/calendar/GameEventsManager.h"

namespace kivo {

// An offer that was bought isn't offered again.
class IAPStore_OfferParticipationTracker : public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

    // The buy button of this event's offer was pressed.
    void TrackOfferPurchase(const std::string& productId, const Shared<GameEvent>& gameEvent);

private:
    struct TrackedPurchase {
        std::string ProductId, GameEventGUID;
    };
    void Purchased(const std::string& productId);

    IAPStore* store = nullptr;
    GameEventsManager* calendar = nullptr;
    std::optional<TrackedPurchase> tracked;
};

}
