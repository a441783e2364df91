/*
 * Fills the scratch card part of the login answer with the base rewards, the price steps and the
 * player's tickets. The values are the same for every player, as nothing is read from or written
 * to the player's state.
 */
#include "protocol/server/ScratchCardService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class ScratchCard : public Service<DevServer::MainServer::ScratchCardServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::ScratchCardService;
        auto& tiers = answer.ScratchCardInfo.Edit().TiersInfo.Edit();
        for (const std::int64_t coins : {1'000, 2'000, 4'000, 8'000, 20'000, 50'000}) {
            ScratchCardReward reward;
            reward.Coins = coins;
            tiers.BaseRewardsList.push_back(reward);
        }
        auto& user = answer.ScratchCardInfo->UserScratchCardInfo.Edit();
        const std::pair<int, int> steps[] = {{1, 1}, {3, 2}, {10, 5}}; // multiplier, price
        for (const auto& [multiplier, price] : steps) {
            // The size before the push is the index of the step about to be added, so the map gets
            // keys 0, 1 and 2 in line with the list.
            user.TiersToTicketCountMap[static_cast<int>(tiers.PriceStepsForTiers.size())] = 0;
            PriceStep step;
            step.Multiplier = multiplier;
            step.ProductId = "pelrando.personalized.tier" + std::to_string(price);
            tiers.PriceStepsForTiers.push_back(step);
        }
        // Must follow the loop, which sets every tier to 0: one ticket for the first tier.
        user.TiersToTicketCountMap[0] = 1;
        user.DidEverScratchCard = false;
    }
};

const MainService<ScratchCard> scratchCard;

}

}
