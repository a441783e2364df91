/*
 * Declares the common part of the free wheels and its two concrete kinds. The base class decides
 * when to spin; a subclass names its source of double tickets, its advert location and its way to
 * claim.
 */
#pragma once
#include "game/features/rewards/wheels/GenericRewardWheel.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"

namespace kivo {

class WaitForAdManager;

// A wheel that costs nothing, and pays twice for an advert.
class FreeRewardWheel : public GenericRewardWheel, public IDoubleSpinRewardTicketHandler {
public:
    static constexpr const char* PREFIX_2X_REWARD = "<color=#FFC200>2x</color>  ";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    bool LoadPrizes() override;
    // Returns true if the ticket was used for a spin here, and false if the wheel was already
    // spinning.
    bool OnTicketEarned() override;

protected:
    // Used from Start to OnDestroy, so a subclass must have its claim object injected before
    // Start.
    virtual DoubleSpinTickets& Doubling() = 0;
    virtual const char* AdvertLocation() const = 0;
    // Zero means that the fields carry no frenzy points, as on a wheel that doesn't override this.
    virtual int PointsOf(int /*slot*/) const { return 0; }
    // Called once the spin has begun; each outcome must lead to SpinTo or Fail.
    virtual void Claim() = 0;

private:
    void OnShown() override;
    void Spin();
    void WatchAdvert();
    void EnableButtons(bool enabled);

    WaitForAdManager* waitForAdManager = nullptr;
    Ref<Button> normalSpinButton, doubleSpinButton;
};

// The last stage of the hourly bonus.
class BasicRewardWheel : public FreeRewardWheel {
public:
    void Inject(Container& c) override;

private:
    DoubleSpinTickets& Doubling() override { return *claim; }
    const char* AdvertLocation() const override { return "WatchAdDoubleSpinButton"; }
    int PointsOf(int slot) const override;
    void Claim() override;

    SpinTheWheelClaim* claim = nullptr;
};

// Spends a spin that was won elsewhere.
class BasicNonHourlyRewardWheel : public FreeRewardWheel {
public:
    void Inject(Container& c) override;

private:
    DoubleSpinTickets& Doubling() override { return *claim; }
    const char* AdvertLocation() const override { return "WatchAdDoubleSpinNonHourlyButton"; }
    void Claim() override;

    SpinTheWheelBasicNonHourlyClaim* claim = nullptr;
};

}
