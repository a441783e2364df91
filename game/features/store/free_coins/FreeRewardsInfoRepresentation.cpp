#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/FreeRewardsService.h"

namespace kivo {

void FreeRewardsInfoRepresentation::SetFreeRewardsInfo(Info newInfo) {
    info = std::move(newInfo);
    OnInfoChanged.RaiseGuarded("another free reward");
}

TimeSpan FreeRewardsInfoRepresentation::GetTimeToReset() const {
    return info ? UtcMoment(info->ResetTimeUTCTicks) - TimeGetter::UtcNow() : TimeSpan();
}

void FreeRewardsInfoRepresentation::ClaimFreeReward(Callback<const ClaimFreeRewardRes&> onComplete, Callback<> onFail) {
    const auto claimed = [this, onComplete](const ClaimFreeRewardRes& answer) {
        if (const Info& now = answer.RewardsInfo)
            Analytics::Event("FreeStoreRewardClaimed",
                             {{"Coins", static_cast<std::int64_t>(now->CurrentCoins)},
                              {"Charges", static_cast<std::int64_t>(now->CurrentCharges)}});
        SetFreeRewardsInfo(answer.RewardsInfo);
        onComplete(answer);
    };
    const auto claim = [=, this] {
        project->Get<MainServerConnection>()
            ->FreeRewardsService->ClaimFreeReward(DataMainServer::FreeRewards::ClaimFreeRewardReq())
            .SetTarget(this)
            .OnComplete(claimed)
            .OnFailed(onFail);
    };
    // Free charges have a limit: the server must know how many are really left.
    project->Get<ChargesManager>()->RunAfterReportingConsumedCharges({this, claim}, onFail);
}

}
