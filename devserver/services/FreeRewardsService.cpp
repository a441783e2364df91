/*
 * Shows the game at login a free reward that can be claimed at once, with fixed amounts for it and
 * for the next one.
 */
#include "protocol/server/FreeRewardsService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class FreeRewards : public Service<DevServer::MainServer::FreeRewardsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.FreeRewardsInfo.Edit();
        info.CanClaim = true;
        // Four hours from now, so each login moves it on.
        info.ResetTimeUTCTicks = World::UtcTicks(4 * 3600);
        info.CurrentCoins = 300;
        info.CurrentCharges = 2;
        info.NextCoins = 400;
        info.NextCharges = 3;
        info.NextWatchRewardedAdCoins = 200;
    }
};

const MainService<FreeRewards> freeRewards;

}

}
