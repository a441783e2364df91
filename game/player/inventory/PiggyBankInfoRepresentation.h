/*
 * Holds the piggy bank's contents with their coin limit and answers whether it is full.
 */
#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/PiggyBank.h"

namespace kivo {

class MainServerConnection;

// What the player's piggy bank holds.
class PiggyBankInfoRepresentation : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    void SetPiggyBankInfo(const Shared<DataMainServer::PiggyBank::PiggyBankInfo>& info, std::int64_t piggyCoinLimit);
    // Without info it is not full. Reaching the limit is enough: at a limit of 500, 500 coins are
    // full and 499 are not.
    bool IsPiggyFull() const { return PiggyBankInfo && PiggyBankInfo->PiggyBankTotalCoins >= PiggyCoinLimit; }

    Shared<DataMainServer::PiggyBank::PiggyBankInfo> PiggyBankInfo; // none before the log-in
    std::int64_t PiggyCoinLimit = 0;
    Event<> OnInfoChanged;

private:
    MainServerConnection* mainServer = nullptr;
};

}
