#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "protocol/records/SpinTheWheelService.h"

namespace kivo {

using DataMainServer::SpinTheWheelService::ClaimWheelRes;
using DataMainServer::SpinTheWheelService::UserWheelInfo;

class GameEventsManager;
class IAPStore;
class MainServerConnection;
class UserRepStorage;

// The wheels' prizes and tiers, and the player's tickets.
class SpinTheWheelRepresentation {
public:
    Shared<DataMainServer::SpinTheWheelService::WheelFullInfo> WheelFullInfo; // none before the first log-in
    Event<> OnInfoChanged;

    void SetFullInto(const Shared<DataMainServer::SpinTheWheelService::WheelFullInfo>& info);
    void SetUserInfo(const Shared<UserWheelInfo>& info); // none changes nothing

    // Empty records for what the server hasn't sent.
    const DataMainServer::SpinTheWheelService::WheelTiersInfo& Tiers() const;
    const UserWheelInfo& User() const;
    std::int64_t LastFreeClaimTicks() const;
    std::int64_t LastPaidClaimTicks() const;
};

class SpinTheWheelManager {
public:
    static constexpr float BLACK_FRIDAY_REWARDS_MULTIPLIER = 1.2f;
    void Inject(Container& c);

    // The tier that was spun last, if that was after the given time.
    std::optional<int> DidClaimFreeWheelRecently(DateTime since) const;
    std::optional<int> DidClaimPaidWheelRecently(DateTime since) const;

    std::optional<int> HasUnclaimedTicket() const; // its tier
    bool HasTicketsForTier(int tier) const;
    void ClaimPaidWheel(int tier, Callback<const ClaimWheelRes&> onSuccess, Callback<> onFail);

    std::vector<std::int64_t> GetFreePrizesList() const;
    std::vector<std::int64_t> GetPaidPrizesList(int tier) const;
    std::vector<std::int64_t> GetPaidPrizesWithSale(int tier) const; // what the tier's wheel pays now
    float GetEarningMultiplier(int tier) const;

    std::string GetLocalizedPriceOfPaidTier(int tier) const;
    void PurchaseTicket(int tier, const std::string& analyticsOrigin);

private:
    int ClampPaidWheelTier(int tier) const;
    static std::string MapToProductId(int tier);

    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
    SpinTheWheelRepresentation* wheels = nullptr;
    IAPStore* store = nullptr;
    UserRepStorage* user = nullptr;
};
using ISpinTheWheelManager = SpinTheWheelManager;

}
