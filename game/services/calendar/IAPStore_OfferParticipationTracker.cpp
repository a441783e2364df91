/*
 * Turns successful purchases into participation marks. The buy button leaves a product and an
 * event's GUID in tracked, and the store's success event later compares them with what was sold.
 */
#include "game/services/calendar/IAPStore_OfferParticipationTracker.h"
#include "game/services/purchases/IAPProductIds.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

void IAPStore_OfferParticipationTracker::Inject(Container& c) {
    c(store, calendar);
}

void IAPStore_OfferParticipationTracker::Initialize() {
    store->OnPurchaseSuccess.Subscribe(this,
                                       [this](const std::string& productId, const auto&) { Purchased(productId); });
}

void IAPStore_OfferParticipationTracker::TrackOfferPurchase(const std::string& productId,
                                                            const Shared<GameEvent>& gameEvent) {
    tracked = TrackedPurchase{productId, gameEvent->Guid};
}

void IAPStore_OfferParticipationTracker::Purchased(const std::string& productId) {
    // Any successful purchase uses up the tracked one, even of another product, so an old press
    // can't be matched to a later sale.
    const auto offer = std::exchange(tracked, std::nullopt);
    if (!IAPProductIdPrefixes::IsOfferPack(productId))
        return;
    // An exact match marks only the event whose button was pressed and skips the wider marking
    // below.
    if (offer && offer->ProductId == productId)
        return calendar->MarkAsParticipated(offer->GameEventGUID);
    // Delivered in a later run: any of them may have sold it.
    for (const Shared<GameEvent>& event : calendar->GetNotParticipatedActiveEvents())
        if (EnumName<GameEventId>(event->EventId).starts_with("IAPOFFER"))
            calendar->MarkAsParticipated(event->Guid);
}

}
