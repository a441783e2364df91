#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/features/rewards/shared/ClaimCall.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/HourlyBonusService.h"

namespace kivo {

void BonusInfoRepresentation::SetHourlyBonusInfo(const Shared<Info>& info) {
    HourlyBonusInfo = info;
    OnInfoChanged.RaiseGuarded("change of the hourly bonus");
}

double BonusInfoRepresentation::BonusMultiplier() {
    return std::clamp(
        FirebaseRemote::Double(FirebaseRemoteKeys::HourlyBonusVideoBonusMultiplier, DEFAULT_BONUS_MULTIPLIER_AD), 1.0,
        10.0);
}

TimeSpan BonusInfoRepresentation::TimeUntilReward() const {
    if (HourlyBonusInfo->CanClaimNow)
        return {};
    return std::max(UtcMoment(HourlyBonusInfo->ClaimTimeUTCTicks) - DateTime::UtcNow(), TimeSpan());
}

void HourlyBonusClaim::Inject(Container& c) {
    c(mainServer, bonus);
}

void HourlyBonusClaim::ClaimBonus(bool multiplyReward, Callback<const Answer&> onComplete, Callback<> onFail) {
    DataMainServer::HourlyBonus::ClaimBonusReq request;
    request.BonusMultiplier = multiplyReward ? BonusInfoRepresentation::BonusMultiplier() : 1.0;
    const auto store = [this, multiplyReward](const Answer& answer) {
        if (multiplyReward && answer.Result == DataMainServer::HourlyBonus::ClaimBonusResult::SUCCESS)
            Tickets.Take();
        if (answer.BonusInfo)
            bonus->SetHourlyBonusInfo(answer.BonusInfo);
    };
    SendClaim(mainServer->HourlyBonusService->ClaimBonus(request).SetTimeout(20), "Failed to claim bonus", store,
              std::move(onComplete), std::move(onFail));
}

}
