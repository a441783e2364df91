/*
 * Declares the two kinds of free spin claims on top of a shared base that counts advert tickets
 * and tells a handler when one is earned. The hourly claim is told by its caller whether to
 * double, while the other decides from its own tickets and keeps its own count of spins.
 */
#pragma once
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/features/rewards/shared/TicketHandlerChain.h"
#include "game/features/rewards/wheels/state/SpinTheWheelManager.h"

namespace kivo {

class IDoubleSpinRewardTicketHandler {
public:
    virtual ~IDoubleSpinRewardTicketHandler() = default;
    virtual bool OnTicketEarned() = 0;
};

// A spin that costs nothing counts twice after an advert.
class DoubleSpinTickets
    : public TicketHandlerChain<IDoubleSpinRewardTicketHandler, &IDoubleSpinRewardTicketHandler::OnTicketEarned> {
public:
    // Each subclass passes its own key, which keeps the doubles of the two kinds apart.
    explicit DoubleSpinTickets(const char* key)
        : tickets(key) {}
    void Inject(Container& c);

    int DoubleRewardTickets() const { return tickets.Count(); }
    void IncrementDoubleRewardTickets();

protected:
    AdvertTickets tickets;
    MainServerConnection* mainServer = nullptr;
    SpinTheWheelRepresentation* wheels = nullptr;
    SpinTheWheelManager* manager = nullptr;
    BonusInfoRepresentation* bonus = nullptr;
    UserRepStorage* user = nullptr;
};

// The last stage of the hourly bonus.
class SpinTheWheelClaim : public DoubleSpinTickets {
public:
    using Answer = DataMainServer::HourlyBonus::ClaimFinalSpinTheWheelRes;
    SpinTheWheelClaim()
        : DoubleSpinTickets("DOUBLE_SPIN_REWARD_TICKETS_KEY") {}

    void ClaimSpin(bool doubleReward, Callback<const Answer&> onComplete, Callback<> onFail);
};

// Spins that were won elsewhere.
class SpinTheWheelBasicNonHourlyClaim : public DoubleSpinTickets {
public:
    SpinTheWheelBasicNonHourlyClaim()
        : DoubleSpinTickets("WHEEL_BASIC_NON_HOURLY_DOUBLE_FOR_AD") {}

    int Tickets() const { return spins; }
    void SetTickets(int count) { spins = count; }

    void ClaimSpin(Callback<const ClaimWheelRes&> onComplete = {}, Callback<> onFail = {});
    void TryToClaim(int count); // and show nothing
    // The count is passed by value, so answers that lower spins don't shorten the loop.
    void ClaimAll() { TryToClaim(spins); }

private:
    // doubledUnderWay counts doubled claims that have neither completed nor failed; their tickets
    // must not be promised twice.
    int spins = 0, doubledUnderWay = 0;
};

}
