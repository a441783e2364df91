/*
 * Fills the login answer with a fixed state of dice charges, the same for each player.
 */
#include "protocol/server/ChargesService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Charges : public Service<DevServer::MainServer::ChargesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.ChargesInfo.Edit();
        info.CurrentChargeAmount = 120;
        info.FreeChargeLimit = 100;
        // Die 1 gets its cards here because ActiveDiceId below names it.
        info.OwnedDicesState.Edit().DiceIdToOwnedCardCount[1] = 4;
        info.ActiveDiceId = 1;
    }
};

const MainService<Charges> charges;

}

}
