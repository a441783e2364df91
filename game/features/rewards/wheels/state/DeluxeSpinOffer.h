#pragma once
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/features/rewards/shared/TicketHandlerChain.h"
#include "game/features/rewards/wheels/state/SpinTheWheelManager.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/records/InAppPurchaseService.h"
#include "protocol/records/shared/PricingSegment.h"

namespace kivo {

// Which paid wheel is offered, and for how long. Every paid spin lifts the offer by a tier: for a quarter of an hour,
// or for as long as an event of the wheels runs, a spinomania.
class SpinTheWheelDeluxeManager {
public:
    using PriceStep = DataMainServer::PricingSegment::DeluxeSpinTheWheelPriceStep;
    static constexpr int DEFAULT_MINUTES_TO_EXPIRE = 15;
    static constexpr const char* LAST_SPIN_REFILL_KEY = "LAST_SPIN_REFILL_KEY";
    void Inject(Container& c);

    int CurrentWheelTier() const;
    int ClampWheelTier(int tier) const;
    std::vector<PriceStep> PriceStepList() const;
    PriceStep GetPriceStep(int tier) const; // throws where the server sells none
    float GetWheelMultiplier(int tier) const { return static_cast<float>(GetPriceStep(tier).EarningsMultiplier); }
    std::string CurrentProductId() const { return GetPriceStep(CurrentWheelTier()).ProductId; }

    Shared<GameEvent> TryGetSpinomania() const;
    bool IsSpinomania() const { return static_cast<bool>(TryGetSpinomania()); }
    bool IsBlackFridaySpinomania() const { return calendar->IsEventActive(GameEventId::SPINOMANIA_BLACK_FRIDAY); }
    static bool IsEventSpinomania(GameEventId kind);

    static TimeSpan TimeToExpire();
    DateTime SpinOfferEndTime() const;
    TimeSpan RemainingOfferTime() const { return SpinOfferEndTime() - DateTime::UtcNow(); }
    bool CanShow() const { return RemainingOfferTime() > TimeSpan(); }
    void RefillRemainingOfferTime();

private:
    SpinTheWheelManager* manager = nullptr;
    SpinTheWheelRepresentation* wheels = nullptr;
    GameEventsManager* calendar = nullptr;
};

class ITicketPurchaseHandler {
public:
    virtual ~ITicketPurchaseHandler() = default;
    virtual bool OnTicketPurchased() = 0;
};

// Takes bought spins from the store and finds somebody to show them.
class SpinTheWheelDeluxeClaim
    : public TicketHandlerChain<ITicketPurchaseHandler, &ITicketPurchaseHandler::OnTicketPurchased>,
      public RemembersOrigin,
      public Initializable,
      public Mortal {
public:
    SpinTheWheelDeluxeClaim()
        : RemembersOrigin("WHEEL_ORIGIN") {}
    void Inject(Container& c);
    void Initialize() override;

    void ClaimDeluxeSpin(int tier, Callback<const ClaimWheelRes&> onComplete = {}, Callback<> onFail = {});
    void ClaimAll(); // and show nothing

private:
    void Purchased(const DataMainServer::InAppPurchase::ProcessPurchaseRes& answer);

    IAPStore* store = nullptr;
    SpinTheWheelManager* manager = nullptr;
    SpinTheWheelRepresentation* wheels = nullptr;
};

}
