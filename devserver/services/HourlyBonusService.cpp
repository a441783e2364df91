/*
 * Shows the game at login an hourly bonus in stage 0 of 4 that can be claimed at once.
 */
#include "protocol/server/HourlyBonusService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class HourlyBonus : public Service<DevServer::MainServer::HourlyBonusServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.HourlyBonusInfo.Edit();
        info.CanClaimNow = true;
        info.CurrentStage = 0;
        // The present moment, to agree with CanClaimNow above.
        info.ClaimTimeUTCTicks = World::UtcTicks();
        info.ClaimRewardCoins = 250;
        info.ClaimRewardDiceCharges = 0;
        info.CurrentStageTotalTimeSeconds = 60;
        info.FinalStageId = 4;
    }
};

const MainService<HourlyBonus> hourlyBonus;

}

}
