/*
 * Puts fixed piggy bank amounts into the log-in answer, the same for every player.
 */
#include "protocol/server/PiggyBankService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class PiggyBank : public Service<DevServer::MainServer::PiggyBankServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.PiggyBankInfo.Edit();
        info.PiggyBankUserEarnedCoins = 1'200;
        info.PiggyBankBaseCoins = 5'000;
        // The sum of the two above, 1,200 and 5,000; change them together.
        info.PiggyBankTotalCoins = 6'200;
        answer.PiggyCoinLimit = 50'000; // with 0 every piggy would count as full
    }
};

const MainService<PiggyBank> piggyBank;

}

}
