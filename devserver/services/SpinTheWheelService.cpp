/*
 * Fills the wheel part of the login answer: rewards for the free and the paid wheel, price steps,
 * and tickets. All of it is constant, and no state of the player is involved.
 */
#include "protocol/server/SpinTheWheelService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class SpinTheWheel : public Service<DevServer::MainServer::SpinTheWheelServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::SpinTheWheelService;
        answer.SpinTheWheelBaseSpinTickets = 1;
        auto& tiers = answer.SpinTheWheelFullInfo.Edit().TiersInfo.Edit();
        for (const std::int64_t coins : {500, 750, 1'000, 1'500, 2'000, 3'000, 5'000, 10'000}) {
            WheelReward reward;
            reward.Coins = coins;
            tiers.BaseFreeRewardsList.push_back(reward);
            // The same record is reused for the paid wheel at ten times the coins, so 500 on the
            // free wheel faces 5'000 at the same place on the paid one. The free value must be
            // pushed before this changes it.
            reward.Coins = 10 * coins;
            tiers.BasePaidWheelRewardsList.push_back(reward);
        }
        const std::pair<int, int> steps[] = {{1, 1}, {3, 2}, {10, 5}, {25, 10}}; // multiplier, price
        for (const auto& [multiplier, price] : steps) {
            PriceStep step;
            step.Multiplier = multiplier;
            step.ProductId = "pelrando.personalized.tier" + std::to_string(price);
            tiers.PaidWheelPriceStepsForTiers.push_back(step);
            tiers.PaidWheelPersonalizedPriceStepsForTiers.push_back(step);
        }
        auto& user = answer.SpinTheWheelFullInfo->UserWheelInfo.Edit();
        // These are the indexes of the four price steps above; a step added there needs its tier
        // here too.
        for (const int tier : {0, 1, 2, 3}) {
            // The comparison yields the number of tickets: 1 for tier 0 and 0 for the others.
            user.TiersToTicketCountMap[tier] = tier == 0;
            user.PaidWheelState.Edit().TiersToTicketCountMap[tier] = tier == 0; // both maps say the same
        }
        user.PaidWheelState->DidEverClaim = false;
        user.FreeWheelState.Edit().DidEverClaim = false;
        // Tiers count from 0, so -1 lies below the first one and stands for no claim.
        user.SpinsanityState.Edit().HighestClaimedPaidTier = -1;
    }
};

const MainService<SpinTheWheel> spinTheWheel;

}

}
