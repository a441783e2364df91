/*
 * Sets the welcome bonus in the login answer to tier 0, with the present time as the moment of the
 * next bonus.
 */
#include "protocol/server/WelcomeBonusService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class WelcomeBonus : public Service<DevServer::MainServer::WelcomeBonusServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.WelcomeBonusInfo.Edit();
        info.NextClaimedTier = 0;
        info.NextBonusTimestampUTC = World::UtcTicks();
    }
};

const MainService<WelcomeBonus> welcomeBonus;

}

}
