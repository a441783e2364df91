#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "protocol/records/FreeRewardsService.h"

namespace kivo {

// The store's gift of coins and charges, once in each period that the server sets.
class FreeRewardsInfoRepresentation : public Mortal {
public:
    using Info = Shared<DataMainServer::FreeRewards::FreeRewardsInfo>;
    using ClaimFreeRewardRes = DataMainServer::FreeRewards::ClaimFreeRewardRes;

    void Inject(Container& c) { project = &c; }

    const Info& FreeRewardsInfo() const { return info; } // none before the first log-in
    void SetFreeRewardsInfo(Info newInfo);
    Event<> OnInfoChanged;

    bool CanClaim() const { return info && (info->CanClaim || IsOutDated()); }
    bool IsOutDated() const { return GetTimeToReset() < TimeSpan(); } // the next period has begun
    TimeSpan GetTimeToReset() const;

    void ClaimFreeReward(Callback<const ClaimFreeRewardRes&> onComplete, Callback<> onFail);

private:
    Container* project = nullptr;
    Info info;
};

}
