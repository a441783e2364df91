/*
 * Keeps the latest record of the free reward and claims the reward from the server. A claim starts
 * by having consumed charges reported; then the request goes out, and take stores the record that
 * comes back. Storing goes through SetFreeRewardsInfo, whose event lets the store's views refresh.
 * The countdown is worked out from the same record.
 */
#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/FreeRewardsService.h"

namespace kivo {

void FreeRewardsInfoRepresentation::SetFreeRewardsInfo(Info newInfo) {
    info = std::move(newInfo);
    OnInfoChanged.RaiseGuarded("another free reward");
}

TimeSpan FreeRewardsInfoRepresentation::GetTimeToReset() const {
    // Without a record this is zero, which IsOutDated doesn't count as past; once the reset moment
    // is behind, it is negative.
    return info ? UtcMoment(info->ResetTimeUTCTicks) - TimeGetter::UtcNow() : TimeSpan();
}

void FreeRewardsInfoRepresentation::ClaimFreeReward(Callback<const ClaimFreeRewardRes&> onComplete, Callback<> onFail) {
    const auto take = [this](const ClaimFreeRewardRes& answer) {
        if (const Info& now = answer.RewardsInfo)
            Analytics::Event("FreeStoreRewardClaimed",
                             {{"Coins", static_cast<std::int64_t>(now->CurrentCoins)},
                              {"Charges", static_cast<std::int64_t>(now->CurrentCharges)}});
        SetFreeRewardsInfo(answer.RewardsInfo);
    };
    const auto claim = [=, this] {
        auto* charges = project->Get<ChargesManager>();
        // The charge balance and the coins are noted before the request goes, so that recall can
        // build an answer from local state. It gives none while there is no record or the reward
        // can still be claimed. A balance of 40 before and 45 now gives 5 charges after the limit;
        // a fall gives 0.
        const auto recall = [this, charges, balance = charges->TotalCharges(),
                             coins = CoinsGained(*project->Get<UserRepStorage>())] {
            if (!info || info->CanClaim)
                return Shared<ClaimFreeRewardRes>();
            ClaimFreeRewardRes answer;
            answer.RewardsInfo = info;
            answer.EarnedCoins = coins.Count();
            answer.EarnedCharges = info->CurrentCharges;
            answer.ClaimedDiceChargesAfterFreeLimit = std::max(0, charges->TotalCharges() - balance);
            return Shared<ClaimFreeRewardRes>(answer);
        };
        auto* server = project->Get<MainServerConnection>();
        server->SendChange(
            server->FreeRewardsService->ClaimFreeReward(DataMainServer::FreeRewards::ClaimFreeRewardReq()),
            {take, recall, onComplete, onFail});
    };
    // Free charges have a limit: the server must know how many are really left.
    project->Get<ChargesManager>()->RunAfterReportingConsumedCharges({this, claim}, onFail);
}

}
