/*
 * Adds three fixed lucky box tiers and the player's tickets to the log-in answer. Nothing is
 * stored, so each log-in shows the same.
 */
#include "protocol/server/LuckyBoxService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class LuckyBox : public Service<DevServer::MainServer::LuckyBoxServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::LuckyBoxService;
        auto& info = answer.LuckyBoxInfo.Edit();
        auto& user = info.UserInfo.Edit();
        const std::pair<int, int> steps[] = {{1, 1}, {3, 2}, {10, 5}}; // multiplier, price
        for (const auto& [multiplier, price] : steps) {
            // Runs before the push, so the size is the index of the coming tier: 0, 1, 2. Only the
            // first gets a ticket.
            user.TiersToTicketCountMap[static_cast<int>(info.TiersInfo.size())] = multiplier == 1;
            LuckyBoxTier tier;
            // Multiplier 3 gives 3,000 to 30,000 coins.
            tier.MinCoins = 1'000 * multiplier;
            tier.MaxCoins = 10'000 * multiplier;
            tier.JackpotCoins = 100'000 * multiplier;
            tier.ProductId = "pelrando.personalized.tier" + std::to_string(price);
            info.TiersInfo.push_back(tier);
        }
        user.DidEverOpenedBox = false;
    }
};

const MainService<LuckyBox> luckyBox;

}

}
