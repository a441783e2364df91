/*
 * Holds the current state of the hourly bonus and sends claims for it. An answer can bring the
 * next state, which is stored and announced to listeners. From the states before and after a
 * claim, recall can rebuild its answer.
 */
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/HourlyBonusService.h"

namespace kivo {

void BonusInfoRepresentation::SetHourlyBonusInfo(const Shared<Info>& info) {
    HourlyBonusInfo = info;
    OnInfoChanged.RaiseGuarded("change of the hourly bonus");
}

// The remote value is kept between 1 and 10: 0.5 becomes 1 and 25 becomes 10, so an advert never
// lowers the bonus.
double BonusInfoRepresentation::BonusMultiplier() {
    return std::clamp(
        FirebaseRemote::Double(FirebaseRemoteKeys::HourlyBonusVideoBonusMultiplier, DEFAULT_BONUS_MULTIPLIER_AD), 1.0,
        10.0);
}

// Needs HourlyBonusInfo, which IsReady checks first. A claim time in the past gives zero, not a
// negative span.
TimeSpan BonusInfoRepresentation::TimeUntilReward() const {
    if (HourlyBonusInfo->CanClaimNow)
        return {};
    return std::max(UtcMoment(HourlyBonusInfo->ClaimTimeUTCTicks) - DateTime::UtcNow(), TimeSpan());
}

void HourlyBonusClaim::Inject(Container& c) {
    c(mainServer, bonus, charges);
}

void HourlyBonusClaim::ClaimBonus(bool multiplyReward, Callback<const Answer&> onComplete, Callback<> onFail) {
    const double multiplier = multiplyReward ? BonusInfoRepresentation::BonusMultiplier() : 1.0;
    DataMainServer::HourlyBonus::ClaimBonusReq request;
    request.BonusMultiplier = multiplier;
    const auto take = [this, multiplyReward](const Answer& answer) {
        // The ticket is spent only on a multiplied success, and before listeners hear of the new
        // state.
        if (multiplyReward && answer.Result == DataMainServer::HourlyBonus::ClaimBonusResult::SUCCESS)
            Tickets.Take();
        if (answer.BonusInfo)
            bonus->SetHourlyBonusInfo(answer.BonusInfo);
    };
    const auto recall = [this, multiplier, due = bonus->HourlyBonusInfo, balance = charges->TotalCharges()] {
        const Shared<BonusInfoRepresentation::Info> now = bonus->HourlyBonusInfo;
        // An unchanged claim time means that no claim is visible, so there is no answer to
        // rebuild.
        if (now->ClaimTimeUTCTicks == due->ClaimTimeUTCTicks)
            return Shared<Answer>();
        Answer answer;
        answer.BonusInfo = now;
        // 500 coins at a multiplier of 2 give 1000. Fractions are cut off: 5 charges at 1.5 give
        // 7.
        answer.ClaimedRewardCoins = static_cast<std::int64_t>(due->ClaimRewardCoins * multiplier);
        answer.ClaimedDiceCharges = static_cast<int>(due->ClaimRewardDiceCharges * multiplier);
        // A balance that went from 40 to 46 counts as 6 added, and one that fell as 0.
        answer.ClaimedDiceChargesAfterFreeLimit = std::max(0, charges->TotalCharges() - balance);
        return Shared<Answer>(answer);
    };
    mainServer->SendChange(mainServer->HourlyBonusService->ClaimBonus(request).SetTimeout(20).RetryUponFailure(1),
                           {take, recall, std::move(onComplete), [onFail] {
                                Log::Error("Failed to claim bonus");
                                onFail();
                            }});
}

}
