/*
 * Stores the piggy bank state that the server pushes and announces it; a pushed event and a direct
 * call both end in SetPiggyBankInfo.
 */
#include "game/player/inventory/PiggyBankInfoRepresentation.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/PiggyBankService.h"

namespace kivo {

void PiggyBankInfoRepresentation::Inject(Container& c) {
    c(mainServer);
}

void PiggyBankInfoRepresentation::Initialize() {
    mainServer->PiggyBankService->OnPiggyBankInfoChanged.Subscribe(
        this, [this](const DataMainServer::PiggyBank::PiggyBankInfoChangedEvt& event) {
            LogUtil::Log("PiggyBankService_OnPiggyBankInfoChanged");
            // The event is read for its info alone, so the limit known so far is passed on
            // unchanged.
            SetPiggyBankInfo(event.Info, PiggyCoinLimit);
        });
}

void PiggyBankInfoRepresentation::SetPiggyBankInfo(const Shared<DataMainServer::PiggyBank::PiggyBankInfo>& info,
                                                   std::int64_t piggyCoinLimit) {
    PiggyBankInfo = info;
    PiggyCoinLimit = piggyCoinLimit;
    // Raised after both fields are set, so that listeners find a matching pair.
    OnInfoChanged.RaiseGuarded("change of the piggy bank");
}

}
