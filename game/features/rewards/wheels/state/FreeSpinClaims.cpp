#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "engine/core/Input.h"
#include "engine/phone/Device.h"
#include "game/features/rewards/shared/ClaimCall.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/HourlyBonusService.h"
#include "protocol/clients/SpinTheWheelService.h"

namespace kivo {

void DoubleSpinTickets::Inject(Container& c) {
    c(mainServer, wheels, bonus);
}

void DoubleSpinTickets::IncrementDoubleRewardTickets() {
    tickets.Add();
    NotifyPurchaseHandler();
}

void SpinTheWheelClaim::ClaimSpin(bool doubleReward, Callback<const Answer&> onComplete, Callback<> onFail) {
    const auto store = [this, doubleReward](const Answer& answer) {
        if (doubleReward && answer.Result == DataMainServer::HourlyBonus::ClaimBonusResult::SUCCESS)
            tickets.Take();
        wheels->SetUserInfo(answer.SpinTheWheelUserInfo);
        if (answer.BonusInfo)
            bonus->SetHourlyBonusInfo(answer.BonusInfo);
    };
    if (Device::Current().isDebugBuild &&
        Input::IsKeyDown(Key::LeftControl)) { // testers watch the wheel without using up the bonus
        Answer answer;
        answer.ChosenBaseRewardCoins = 1000;
        answer.ClaimedRewardCoins = doubleReward ? 2000 : 1000;
        store(answer);
        return onComplete(answer);
    }
    DataMainServer::HourlyBonus::ClaimFinalSpinTheWheelReq request;
    request.RewardMultiplier = doubleReward ? 2 : 1;
    SendClaim(mainServer->HourlyBonusService->ClaimFinalSpinTheWheel(request), "Failed to claim the reward", store,
              std::move(onComplete), std::move(onFail));
}

void SpinTheWheelBasicNonHourlyClaim::ClaimSpin(Callback<const ClaimWheelRes&> onComplete, Callback<> onFail) {
    const bool doubled = tickets.Count() > doubledUnderWay;
    doubledUnderWay += doubled;
    DataMainServer::SpinTheWheelService::ClaimFreeWheelReq request;
    request.EarningsMultiplier = doubled ? 2 : 1;
    const auto store = [this, doubled](const ClaimWheelRes& answer) {
        doubledUnderWay -= doubled;
        if (doubled)
            tickets.Take();
        spins = std::max(0, spins - 1);
        wheels->SetUserInfo(answer.UserWheelInfo);
    };
    const auto failed = [this, doubled, onFail] {
        doubledUnderWay -= doubled;
        onFail();
    };
    SendClaim(mainServer->SpinTheWheelService->ClaimFreeWheel(request),
              "Failed to claim the free reward. Maybe the player had no tickets?", store, std::move(onComplete), failed,
              [this] { return wheels->LastFreeClaimTicks(); });
}

void SpinTheWheelBasicNonHourlyClaim::TryToClaim(int count) {
    for (int i = 0; i < count; ++i)
        ClaimSpin();
}

}
