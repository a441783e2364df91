/*
 * Claims the spins that cost nothing, once for the hourly bonus and once for spins won elsewhere,
 * and doubles them with tickets earned by adverts. Both claims give SendChange the same set of
 * steps: take stores an answer, recall rebuilds one from the player's state if the claim turns out
 * to have counted, and the callbacks report the end. What recall compares against is captured
 * before the request goes out.
 */
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "engine/core/Input.h"
#include "engine/phone/Device.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "protocol/clients/HourlyBonusService.h"
#include "protocol/clients/SpinTheWheelService.h"

namespace kivo {

void DoubleSpinTickets::Inject(Container& c) {
    c(mainServer, wheels, bonus, manager, user);
}

// The ticket is added first so that a handler already finds it in the count.
void DoubleSpinTickets::IncrementDoubleRewardTickets() {
    tickets.Add();
    NotifyPurchaseHandler();
}

void SpinTheWheelClaim::ClaimSpin(bool doubleReward, Callback<const Answer&> onComplete, Callback<> onFail) {
    const auto take = [this, doubleReward](const Answer& answer) {
        // The advert ticket is used up only by a successful claim, so a refused one leaves it for
        // another try.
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
        take(answer);
        return onComplete(answer);
    }
    const int multiplier = doubleReward ? 2 : 1;
    DataMainServer::HourlyBonus::ClaimFinalSpinTheWheelReq request;
    request.RewardMultiplier = multiplier;
    // An unchanged claim time means the claim didn't count, and nothing is returned. Otherwise the
    // prize is found by matching the coins gained since the snapshot with the free prizes: a base
    // prize of 500 at multiplier 2 is reported as 500 chosen and 1000 claimed.
    const auto recall = [this, multiplier, due = bonus->HourlyBonusInfo, gained = CoinsGained(*user)] {
        if (bonus->HourlyBonusInfo->ClaimTimeUTCTicks == due->ClaimTimeUTCTicks)
            return Shared<Answer>();
        Answer answer;
        answer.BonusInfo = bonus->HourlyBonusInfo;
        const auto prize = gained.AsOneOf(manager->GetFreePrizesList(), multiplier);
        if (prize) {
            answer.ChosenBaseRewardCoins = *prize;
            answer.ClaimedRewardCoins = *prize * multiplier;
        }
        return Shared<Answer>(answer);
    };
    mainServer->SendChange(mainServer->HourlyBonusService->ClaimFinalSpinTheWheel(request).RetryUponFailure(1),
                           {take, recall, std::move(onComplete), [onFail] {
                                onFail();
                                Log::Info("Failed to claim the reward");
                            }});
}

void SpinTheWheelBasicNonHourlyClaim::ClaimSpin(Callback<const ClaimWheelRes&> onComplete, Callback<> onFail) {
    // Claims can overlap, so tickets already promised to earlier ones are left out. With one
    // ticket and three claims sent at once, the first is doubled (1 > 0) and the others are not (1
    // > 1 fails).
    const bool doubled = tickets.Count() > doubledUnderWay;
    const int multiplier = doubled ? 2 : 1;
    doubledUnderWay += doubled;
    DataMainServer::SpinTheWheelService::ClaimFreeWheelReq request;
    request.EarningsMultiplier = multiplier;
    const auto take = [this, doubled](const ClaimWheelRes& answer) {
        if (doubled)
            tickets.Take();
        spins = std::max(0, spins - 1);
        wheels->SetUserInfo(answer.UserWheelInfo);
    };
    const auto recall = [this, multiplier, last = wheels->LastFreeClaimTicks(), gained = CoinsGained(*user)] {
        if (wheels->LastFreeClaimTicks() == last)
            return Shared<ClaimWheelRes>();
        // Makes up for the subtraction in take: 2 spins left become 3 here and 2 again there.
        ++spins; // the log-in has counted it already
        ClaimWheelRes answer;
        if (const auto prize = gained.AsOneOf(manager->GetFreePrizesList(), multiplier)) {
            answer.ChosedBaseReward.Edit().Coins = *prize;
            answer.ClaimedReward.Edit().Coins = *prize * multiplier;
        }
        return Shared<ClaimWheelRes>(answer);
    };
    const auto completed = [this, doubled, onComplete](const ClaimWheelRes& answer) {
        doubledUnderWay -= doubled;
        onComplete(answer);
    };
    // Only the reservation is given back; the spin and the advert ticket stay, so both can be used
    // again.
    const auto failed = [this, doubled, onFail] {
        doubledUnderWay -= doubled;
        onFail();
        Log::Info("Failed to claim the free reward. Maybe the player had no tickets?");
    };
    mainServer->SendChange(mainServer->SpinTheWheelService->ClaimFreeWheel(request).RetryUponFailure(1),
                           {take, recall, completed, failed});
}

void SpinTheWheelBasicNonHourlyClaim::TryToClaim(int count) {
    for (int i = 0; i < count; ++i)
        ClaimSpin();
}

}
